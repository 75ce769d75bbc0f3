import { type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { dropTyping, giveBack, lineOf, type Typed, takeTyping, typeOn } from './typed-ahead'

const isInOtherField = () =>
  document.activeElement?.matches('input, textarea:not([data-typed-ahead]), [contenteditable]')

/**
 * For the name of something that was just added: it has a name already, and the writer types over it.
 * `onMissed` is called in place of taking the focus from another field.
 */
export function useNewNameField(
  isNew: boolean,
  onMissed?: () => void,
): RefObject<HTMLInputElement | null> {
  const field = useRef<HTMLInputElement>(null)
  const takeFocus = useEffectEvent(() => {
    // by now the writer may be in another field
    if (isInOtherField()) {
      dropTyping()
      onMissed?.()
      return
    }
    // Selected first: what was typed ahead comes with the focus, and its Enter may lead on from here. `select()`
    // takes the focus by itself, and the next line would take it back.
    field.current?.setSelectionRange(0, field.current.value.length)
    field.current?.focus()
  })
  useEffect(() => {
    if (!isNew) return
    if (document.activeElement !== document.body) return takeFocus()
    // a menu that was removed in the same render gives the focus back to its button just after it
    const timer = setTimeout(takeFocus)
    return () => clearTimeout(timer)
  }, [isNew])
  return field
}

/** Puts what was typed before the field was there in place of its text, or of a part of that. */
export const takeTypedName = (field: HTMLInputElement, from = 0) =>
  takeTyping(typed => typed.length > 0 && typeInto(field, typed, from))

function typeInto(field: HTMLInputElement, typed: Typed, from: number): void {
  const enter = typed.indexOf('\n')
  const name = lineOf(enter < 0 ? typed : typed.slice(0, enter))
  // Enter alone takes the name that was offered
  if (name) {
    field.setRangeText(name, from, field.value.length, 'end')
    field.dispatchEvent(new Event('input', { bubbles: true }))
  }
  if (enter < 0) return
  // a search has found nothing yet that could be chosen
  const isChoosable = field.role !== 'combobox'
  if (isChoosable) pressEnter(field)
  const rest = typed.slice(enter + 1)
  if (isChoosable) typeOn(rest)
  else giveBack(rest)
}

/** Submits the form of the field, as the browser does it for a key that was really pressed. */
function pressEnter(field: HTMLInputElement): void {
  const press = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true })
  if (field.dispatchEvent(press)) field.form?.requestSubmit()
}
