/** A page without the bridge, such as the gallery, counts as neither. */
const platform = () => (window as { api?: { platform?: string } }).api?.platform

export const isMac = () => platform() === 'darwin'
/** The label of a shortcut on this system: "⌘K" or "Ctrl+K". */
export function formatShortcut(key: string, { includePlusOnMac = false } = {}): string {
  if (isMac()) return includePlusOnMac ? `⌘+${key}` : `⌘${key}`
  return `Ctrl+${key}`
}

export const formatShiftShortcut = (key: string) => (isMac() ? `⇧⌘${key}` : `Shift+Ctrl+${key}`)
