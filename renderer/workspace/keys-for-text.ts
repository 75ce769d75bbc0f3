import { isMac } from '@pages/foundation/format/shortcuts'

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

/** Whether the writer came to where the focus is with the pointer, and not with Tab, an arrow or a shortcut. */
let isLedByPointer = false

const isWriting = ({ key, ctrlKey, metaKey }: KeyboardEvent) =>
  key.length === 1 && !ctrlKey && !metaKey

window.addEventListener('pointerdown', () => (isLedByPointer = true), true)
window.addEventListener('keydown', event => (isLedByPointer &&= isWriting(event)), true)

/** A space presses the button that has the focus, and picks up the row of a tree, unless that was only clicked. */
const writesSpace = (target: EventTarget | null) =>
  target instanceof Element &&
  (target.matches(NO_PRESS) ||
    (isLedByPointer && target.matches(`${EMPTY_PLACE}, [role="treeitem"]`)))

/** Whoever has clicked what leads to a text goes on with that, and does not press the same place again. */
export const isSpaceAfterClick = ({ key }: Keys) => key === ' ' && isLedByPointer

/** Whether the keys write something, where a text has the focus. */
export const isForText = (keys: Keys): boolean => isLetter(keys) || isPaste(keys)

export function isLetter(keys: Keys): boolean {
  const { key, ctrlKey, altKey, metaKey, target } = keys
  const isPress = key === ' ' && !writesSpace(target)
  const isWritten = key === 'Dead' || (!isPress && [...key].length === 1)
  const isShortcut = ctrlKey || metaKey || (altKey && !isMac())
  return isWritten && (!isShortcut || keys.getModifierState('AltGraph'))
}

const isPaste = ({ key, ctrlKey, metaKey, shiftKey }: Keys) =>
  key.toLowerCase() === 'v' ? (isMac() ? metaKey : ctrlKey) : key === 'Insert' && shiftKey
