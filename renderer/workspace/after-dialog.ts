import { isForText, PAGE } from './keys-for-text'
import { holdTypingInPopup, type Typed, takeTyping } from './typed-ahead'

const DIALOG = '.dialog'

const isOpen = (dialog: Element) => dialog.isConnected && !dialog.matches('[data-closed]')

/** Also when it is still on its way: all that is typed from the press on stays together. */
export const isDialogOpen = () =>
  [...document.querySelectorAll(`${DIALOG}, [data-dialog-to-come]`)].some(isOpen)

/** A dialog may close a little later than its controls are ready again. Then it has not failed. */
const FAILURE_MS = 300

type Answer = {
  readonly dialog: HTMLElement
  /** Is disabled while the dialog stores. */
  readonly control: Element | null
  /** Was answered with Enter, with this text around the caret. What comes between is typed later. */
  readonly field?: HTMLInputElement | undefined
  readonly before: string
  readonly after: string
  /** Gives back what was typed since, where no field has the focus. */
  giveBackHeld?: () => void
}

function answerFrom(dialog: HTMLElement, target: Element, isByKey: boolean): Answer {
  const field = isByKey && target instanceof HTMLInputElement ? target : undefined
  const control = target.closest('button, input')
  const value = field?.value ?? ''
  const caret = field?.selectionEnd ?? value.length
  return { dialog, control, field, before: value.slice(0, caret), after: value.slice(caret) }
}

function wordsSince({ field, before, after }: Answer): string {
  const value = field?.value ?? ''
  const isLonger = value.length > before.length + after.length
  const isKept = value.startsWith(before) && value.endsWith(after)
  return isLonger && isKept ? value.slice(before.length, value.length - after.length) : ''
}

/** A button that is disabled while it works leaves the focus to its dialog. */
const isNowhere = (target: Element, { dialog, control }: Answer) =>
  target.matches(`${PAGE}, :disabled`) || (target === dialog && control?.matches(':disabled'))

/**
 * A dialog has the focus while it stores what was asked for, and until it has faded. Calls back with what was
 * typed by then, and again for a key that follows. Returns a function that ends this.
 */
export function followAnsweredDialogs(goOn: (typed: Typed) => void): () => void {
  let answer: Answer | null = null
  let words = ''
  let failure: ReturnType<typeof setTimeout> | undefined

  const forget = () => {
    clearTimeout(failure)
    answer?.giveBackHeld?.()
    answer = null
    words = ''
    closing.disconnect()
  }
  const giveBackAfterFailure = () => {
    if (!answer?.giveBackHeld || !isOpen(answer.dialog)) return
    const { control } = answer
    if (control?.isConnected && !control.matches(':disabled')) forget()
  }
  const takeWords = () => {
    clearTimeout(failure)
    if (!answer) return
    if (isOpen(answer.dialog)) {
      failure = setTimeout(giveBackAfterFailure, FAILURE_MS)
      return
    }
    const typed = words
    const isHeld = answer.giveBackHeld !== undefined
    answer.giveBackHeld = undefined
    if (isHeld) takeTyping(held => held.length > 0 && goOn(held))
    if (!typed) return
    forget()
    goOn([typed])
  }
  const closing = new MutationObserver(takeWords)

  const onPress = (event: Event) => {
    const { target } = event
    if (!(target instanceof Element) || target.matches('[data-typed-ahead]')) return
    const dialog = target.closest<HTMLElement>(DIALOG)
    forget()
    if (!dialog || !isOpen(dialog)) return
    answer = answerFrom(dialog, target, event instanceof KeyboardEvent)
    const changes = { childList: true, subtree: true, attributeFilter: ['data-closed', 'disabled'] }
    closing.observe(document.body, changes)
  }
  const onControlKey = (event: KeyboardEvent) => {
    const isBlank = event.key === ' ' && event.target instanceof HTMLButtonElement
    const isPress = isBlank && !isForText(event)
    if (event.key === 'Enter' || isPress) onPress(event)
    else if (['Escape', 'Tab'].includes(event.key)) forget()
  }
  const onInput = ({ target }: Event) => {
    // read now: a dialog may empty its fields when it closes
    if (answer && target === answer.field) words = wordsSince(answer)
    takeWords()
  }
  const onLetter = (event: KeyboardEvent) => {
    const { target, key, defaultPrevented } = event
    const isWritten = isForText(event) || key === ' '
    if (!answer || defaultPrevented || !isWritten || !(target instanceof Element)) return
    if (isOpen(answer.dialog)) {
      if (isNowhere(target, answer)) answer.giveBackHeld ??= holdTypingInPopup(answer.dialog)
    } else if (isNowhere(target, answer) || answer.dialog.contains(target)) {
      forget()
      goOn([])
    }
  }

  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  window.addEventListener('mousedown', onPress, options)
  window.addEventListener('keydown', onControlKey, options)
  window.addEventListener('input', onInput, options)
  // not for letters that are kept for something on its way
  window.addEventListener('keydown', onLetter, { signal: listeners.signal })
  return () => {
    forget()
    listeners.abort()
  }
}
