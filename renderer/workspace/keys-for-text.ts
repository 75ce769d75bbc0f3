import { isMac } from '@pages/foundation/format/shortcuts'

type Keys = Pick<
  KeyboardEvent,
  'key' | 'ctrlKey' | 'altKey' | 'metaKey' | 'shiftKey' | 'getModifierState' | 'target'
>

/** One of these has the focus when nothing on the page has it. */
export const PAGE = 'body, main, .pane'

/** A click on an empty place of the window leaves the focus there, or nowhere. */
export const EMPTY_PLACE = `${PAGE}, :is(div, h2)[tabindex="-1"]:not([role])`

/** Whether the keys write something, where a text has the focus. */
export const isForText = (keys: Keys): boolean => isLetter(keys) || isPaste(keys)

function isLetter(keys: Keys): boolean {
  const { key, ctrlKey, altKey, metaKey, target } = keys
  // a space presses the button that has the focus
  const isPress = key === ' ' && !(target instanceof Element && target.matches(PAGE))
  const isWritten = key === 'Dead' || (!isPress && [...key].length === 1)
  const isShortcut = ctrlKey || metaKey || (altKey && !isMac())
  return isWritten && (!isShortcut || keys.getModifierState('AltGraph'))
}

const isPaste = ({ key, ctrlKey, metaKey, shiftKey }: Keys) =>
  key.toLowerCase() === 'v' ? (isMac() ? metaKey : ctrlKey) : key === 'Insert' && shiftKey
