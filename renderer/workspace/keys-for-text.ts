import { isMac } from '@pages/foundation/format/shortcuts'
import { markOfKeys } from './caret-keys'

type Keys = Pick<
  KeyboardEvent,
  'key' | 'ctrlKey' | 'altKey' | 'metaKey' | 'shiftKey' | 'getModifierState' | 'target'
>

/** One of these has the focus when nothing on the page has it. */
export const PAGE = 'body, main, .pane'

/** Where a space presses nothing: also in a popup that fades, and on a button that is busy. */
const NO_PRESS = `${PAGE}, [data-closed] *, [aria-disabled="true"]`

/** A click on an empty place of the window leaves the focus there, or nowhere. */
export const EMPTY_PLACE = `${PAGE}, :is(div, h2)[tabindex="-1"]:not([role]), [role="tabpanel"]`

/** Tab, the arrows, and in a tree also Home and End. With Ctrl or Cmd they lead through the text instead. */
export function movesFocus({ key, ctrlKey, metaKey, target }: KeyboardEvent): boolean {
  if (ctrlKey || metaKey) return false
  const isInTree = target instanceof Element && target.matches('[role="treeitem"]')
  return /^(Tab|Arrow.*)$/.test(key) || (isInTree && ['Home', 'End'].includes(key))
}

/**
 * Whether the focus is where a press of the pointer has left it, whatever has come and gone since: a menu, a dialog
 * with its fields, or a text that a closing menu took it from. Some keys move it on purpose, and whoever writes in
 * the text has gone on; only a screen reader then moves it without a key.
 */
let isLedByPointer = false

export const wasLedByPointer = () => isLedByPointer

const isInText = ({ target }: Event) => target instanceof HTMLElement && target.isContentEditable

window.addEventListener('pointerdown', event => (isLedByPointer = !isInText(event)), true)
window.addEventListener(
  'keydown',
  event => (isLedByPointer &&= !isInText(event) && !movesFocus(event)),
  true,
)

/** A space presses the button that has the focus, and picks up the row of a tree, unless that was only clicked. */
const writesSpace = (target: EventTarget | null) =>
  target instanceof Element &&
  (target.matches(NO_PRESS) ||
    (isLedByPointer && target.matches(`${EMPTY_PLACE}, [role="treeitem"]`)))

/** Whether the keys write something, where a text has the focus. */
export const isForText = (keys: Keys): boolean => isLetter(keys) || isPaste(keys)

/**
 * The same for whoever goes on with a text: they don't press what they have just clicked again with a space, nor
 * the row of a tree with Enter. On an empty place neither presses anything.
 */
export const isForTextAfterClick = (keys: Keys): boolean =>
  isForText(keys) || (isLedByPointer && (keys.key === ' ' || isEnterForText(keys)))

const isEnterForText = ({ key, target }: Keys) =>
  key === 'Enter' &&
  target instanceof Element &&
  target.matches(`${EMPTY_PLACE}, [role="treeitem"], [data-branch-link]`)

export function isLetter(keys: Keys): boolean {
  const { key, ctrlKey, altKey, metaKey, target } = keys
  const isPress = key === ' ' && !writesSpace(target)
  const isWritten = key === 'Dead' || (!isPress && [...key].length === 1)
  const isShortcut = ctrlKey || metaKey || (altKey && !isMac())
  return isWritten && (!isShortcut || keys.getModifierState('AltGraph'))
}

const isPaste = ({ key, ctrlKey, metaKey, shiftKey }: Keys) =>
  key.toLowerCase() === 'v' ? (isMac() ? metaKey : ctrlKey) : key === 'Insert' && shiftKey

/**
 * Whether the keys lead through a text that does not have the focus. Without Ctrl or Cmd they lead through a tree, or
 * whatever else has it.
 */
export const leadsThroughText = ({ key, ctrlKey, altKey, metaKey, target }: Keys): boolean =>
  /^(Arrow.*|Home|End|Page.*)$/.test(key) &&
  !altKey &&
  (ctrlKey || metaKey || (target instanceof Element && target.matches(PAGE)))

/** The same for all keys that write no letter. Where only the page has the focus, nothing else answers them. */
export const actsInText = (event: KeyboardEvent): boolean =>
  leadsThroughText(event) ||
  (event.target instanceof Element &&
    event.target.matches(PAGE) &&
    (event.key === 'Enter' || markOfKeys(event) !== undefined))
