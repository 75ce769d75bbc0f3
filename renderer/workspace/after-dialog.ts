import { isForText, PAGE } from './keys-for-text'
import { holdTypingInPopup, type Typed, takeTyping } from './typed-ahead'

const DIALOG = '.dialog'

const isOpen = (dialog: Element) => dialog.isConnected && !dialog.matches('[data-closed]')

/** Also when it is still on its way: all that is typed from the press on stays together. */
export const isDialogOpen = () =>
  [...document.querySelectorAll(`${DIALOG}, [data-dialog-to-come]`)].some(isOpen)

type Answer = {
  readonly dialog: HTMLElement
  /** Was answered with Enter, with this text around the caret. What comes between is typed later. */
  readonly field?: HTMLInputElement | undefined
  readonly before: string
  readonly after: string
  /** Gives back what was typed since, where no field has the focus. */
  giveBackHeld?: () => void
}

function answerFrom(dialog: HTMLElement, target: Element): Answer {
  const field = target instanceof HTMLInputElement ? target : undefined
  const value = field?.value ?? ''
  const caret = field?.selectionEnd ?? value.length
  return { dialog, field, before: value.slice(0, caret), after: value.slice(caret) }
}

function wordsSince({ field, before, after }: Answer): string {
  const value = field?.value ?? ''
  const isLonger = value.length > before.length + after.length
  const isKept = value.startsWith(before) && value.endsWith(after)
  return isLonger && isKept ? value.slice(before.length, value.length - after.length) : ''
}

/**
 * A dialog has the focus while it stores what was asked for, and until it has faded. Calls back with what was
 * typed by then, and again for a key that follows. Returns a function that ends this.
 */
export function followAnsweredDialogs(goOn: (typed: Typed) => void): () => void {
  let answer: Answer | null = null
  let words = ''

  const forget = () => {
    answer?.giveBackHeld?.()
    answer = null
    words = ''
    closing.disconnect()
  }
  const takeWords = () => {
    if (!answer || isOpen(answer.dialog)) return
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
    answer = answerFrom(dialog, event instanceof KeyboardEvent ? target : dialog)
    const changes = { childList: true, subtree: true, attributeFilter: ['data-closed'] }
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
    const isNowhere = target.matches(`${PAGE}, :disabled`)
    if (isOpen(answer.dialog)) {
      // a button that is disabled while it works loses the focus
      if (isNowhere) answer.giveBackHeld ??= holdTypingInPopup(answer.dialog)
    } else if (isNowhere || answer.dialog.contains(target)) {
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
