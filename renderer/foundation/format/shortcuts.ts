/** A page without the bridge, such as the gallery, counts as neither. */
const platform = () => (window as { api?: { platform?: string } }).api?.platform

export const isMac = () => platform() === 'darwin'
/** The label of a shortcut on this system: "⌘K" or "Ctrl+K". */
export const formatShortcut = (key: string) => (isMac() ? `⌘${key}` : `Ctrl+${key}`)

export const formatShiftShortcut = (key: string) => (isMac() ? `⇧⌘${key}` : `Ctrl+Shift+${key}`)
