/** A page without the bridge, such as the gallery, counts as neither. */
const platform = () => (window as { api?: { platform?: string } }).api?.platform

export const isMac = () => platform() === 'darwin'

type Key = Pick<KeyboardEvent, 'key' | 'keyCode'>
type Keys = Key & Pick<KeyboardEvent, 'altKey' | 'ctrlKey' | 'metaKey' | 'shiftKey'>

/** The letter or digit of a shortcut: for Ctrl+Z a Greek keyboard writes "ζ", and for Ctrl+1 a French one "&". */
export const shortcutKey = ({ key, keyCode }: Key) =>
  (keyCode >= 48 && keyCode <= 90 ? String.fromCharCode(keyCode) : key).toLowerCase()

/** Ctrl+Z, or ⌘Z. */
export const isUndoKey = (event: Keys) =>
  shortcutKey(event) === 'z' &&
  (isMac() ? event.metaKey : event.ctrlKey) &&
  !event.altKey &&
  !event.shiftKey

/** The label of a shortcut on this system: "⌘K" or "Ctrl+K". */
export const formatShortcut = (key: string) => (isMac() ? `⌘${key}` : `Ctrl+${key}`)

export const formatShiftShortcut = (key: string) => (isMac() ? `⇧⌘${key}` : `Ctrl+Shift+${key}`)
