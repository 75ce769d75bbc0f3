import { isForText } from '@pages/workspace/typed-ahead'
import { Extension } from '@tiptap/core'
import { Plugin } from '@tiptap/pm/state'
import type { EditorView } from '@tiptap/pm/view'

/**
 * A writer presses a button beside the text, closes what it has opened, and types on. The focus is on the
 * button by then: the letters would be lost, and a space would press it again.
 */
export const BackToText = Extension.create({
  name: 'backToText',
  addProseMirrorPlugins: () => [new Plugin({ view: leadBack })],
})

const POPUP = '.popup, .dialog, .command-dialog'

const isIn = (place: string, target: EventTarget | null) =>
  target instanceof Element && target.closest(place) !== null

/** A popup has the focus until it has faded, and would choose among its entries by what is typed. */
const isInClosedPopup = ({ target }: Event, { ariaExpanded }: HTMLButtonElement) =>
  isIn('[data-closed]', target) || (target === document.body && ariaExpanded === 'false')

function leadBack(view: EditorView) {
  let pressed: HTMLButtonElement | null = null
  let isEscape = false
  /** Whoever chose something in a popup may type for what it leads to. */
  let hasChosen = false

  const goBack = () => {
    pressed = null
    view.focus()
  }
  const onMouseDown = ({ target }: MouseEvent) => {
    isEscape = false
    hasChosen = isIn(POPUP, target)
    if (view.hasFocus()) pressed = target instanceof Element ? target.closest('button') : null
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (pressed && !hasChosen && isInClosedPopup(event, pressed) && event.key !== 'Tab') {
      goBack()
      event.stopPropagation()
      return
    }
    isEscape = event.key === 'Escape'
    hasChosen = !isEscape && (hasChosen || ['Enter', ' '].includes(event.key))
    // who goes on with the button by keyboard wants to stay there
    if (event.target === pressed && ['Enter', 'Tab'].includes(event.key)) pressed = null
    // The menu gives the focus back once it has faded, when the next words are on their way.
    if (isEscape && pressed?.ariaExpanded === 'true')
      setTimeout(() => pressed?.ariaExpanded === 'false' && goBack())
  }
  /** The letter itself then goes into the text, unless it was kept for a field on its way. */
  const onLetter = (event: KeyboardEvent) => {
    if (event.target === pressed && (event.key === ' ' || isForText(event))) goBack()
  }
  const onFocusIn = ({ target }: FocusEvent) => {
    // the writer goes on in this text or in another
    if (target instanceof HTMLElement && target.isContentEditable && !isIn(POPUP, target))
      pressed = null
    if (isEscape && target === pressed) goBack()
  }

  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  window.addEventListener('mousedown', onMouseDown, options)
  window.addEventListener('keydown', onKeyDown, options)
  window.addEventListener('keydown', onLetter, { signal: listeners.signal })
  window.addEventListener('focusin', onFocusIn, options)
  return { destroy: () => listeners.abort() }
}
