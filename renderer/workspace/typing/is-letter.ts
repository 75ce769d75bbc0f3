import { isMac } from '@pages/foundation/format/shortcuts'

type Keys = Pick<KeyboardEvent, 'key' | 'ctrlKey' | 'altKey' | 'metaKey' | 'getModifierState'>

/** Whether a key types a character into a text. Space doesn't count, because it presses buttons. */
export const isLetter = (keys: Keys): boolean => {
  const { key, ctrlKey, altKey, metaKey } = keys
  const isShortcut = ctrlKey || metaKey || (altKey && !isMac())
  const isWritten = key === 'Dead' || (key !== ' ' && [...key].length === 1)
  return isWritten && (!isShortcut || keys.getModifierState('AltGraph'))
}
