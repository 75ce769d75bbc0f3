import { isMac } from '@pages/foundation/format/shortcuts'

type Keys = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'altKey' | 'metaKey' | 'getModifierState'>

/** Whether a key writes something where a text has the focus. Space presses buttons, and is none of these. */
export const isLetter = (keys: Keys): boolean => {
  const { key, ctrlKey, altKey, metaKey } = keys
  const isShortcut = ctrlKey || metaKey || (altKey && !isMac())
  const isWritten = key === 'Dead' || (key !== ' ' && [...key].length === 1)
  return isWritten && (!isShortcut || keys.getModifierState('AltGraph'))
}
