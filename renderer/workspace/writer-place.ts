import { isTypingHeld } from './typed-ahead'

let hasLeftPage = false

/** What had the focus when the page was opened. */
let openedFrom: Element | null = null

const isInPage = (element: Element | null) =>
  element === document.body || element?.closest('main, [data-typed-ahead]') != null

const MODIFIERS = ['Shift', 'Control', 'Alt', 'AltGraph', 'Meta']

/** Letters and shortcuts don't count: they are meant for the text that is about to appear. */
const isTyping = (event: Event) =>
  event instanceof KeyboardEvent &&
  (event.key.length === 1 || MODIFIERS.includes(event.key) || event.repeat)

function noteLeaving({ target }: Event) {
  if (target instanceof Element && !isInPage(target)) hasLeftPage = true
}

for (const type of ['keydown', 'pointerdown'])
  window.addEventListener(type, event => !isTyping(event) && noteLeaving(event), true)

/** A shortcut may lead there, such as that of the search. */
const FIELD = 'input, textarea, [contenteditable]'

let lastFocused: Element | null = null

window.addEventListener('focusin', event => {
  if (!(event.target instanceof Element)) return
  lastFocused = event.target
  if (lastFocused.matches(FIELD)) noteLeaving(event)
})

/** Whether what had the focus has gone from the window, and nothing has taken it since. */
export const isFocusLost = () =>
  document.activeElement === document.body && lastFocused?.isConnected === false

/** Those that still close are none. */
export const OPEN_POPUP =
  ':is([role="dialog"], [role="alertdialog"], [role="menu"])[data-open]:not(.toast)'

/** What the writer pressed until now led to this page, unless they write in a dialog by now, such as the search. */
export function notePageOpened(): void {
  const { activeElement } = document
  hasLeftPage = Boolean(activeElement?.matches(FIELD) && activeElement.closest(OPEN_POPUP))
  openedFrom = activeElement
}

/**
 * Whether something outside of the page has taken the focus since it was opened, also without a key or a press,
 * as a screen reader moves it.
 */
export const hasFocusMovedOn = () =>
  !isInPage(document.activeElement) && document.activeElement !== openedFrom

/**
 * Whether the writer has gone to the tree, a menu or a dialog while the page was still loading, or to one that
 * is still on its way.
 */
export const isWriterElsewhere = () =>
  isTypingHeld() || (hasLeftPage && !isInPage(document.activeElement))
