/** A page without the bridge, such as the gallery, counts as neither. */
const platform = () => (window as { api?: { platform?: string } }).api?.platform

export const isMac = () => platform() === 'darwin'

type Keys = Pick<KeyboardEvent, 'key' | 'altKey' | 'ctrlKey' | 'metaKey' | 'shiftKey'>

/** Ctrl+Z, or ⌘Z; on a Russian keyboard the same key writes "я". */
export const isUndoKey = ({ key, altKey, ctrlKey, metaKey, shiftKey }: Keys) =>
  /^[zя]$/i.test(key) && (isMac() ? metaKey : ctrlKey) && !altKey && !shiftKey

/** The label of a shortcut on this system: "⌘K" or "Ctrl+K". */
export const formatShortcut = (key: string) => (isMac() ? `⌘${key}` : `Ctrl+${key}`)

export const formatShiftShortcut = (key: string) => (isMac() ? `⇧⌘${key}` : `Ctrl+Shift+${key}`)
