const isMac = navigator.platform.startsWith('Mac')

export const isCommandKeyDown = (event: KeyboardEvent | WheelEvent) =>
  isMac ? event.metaKey : event.ctrlKey

const browserKeys = /^(f[13567]|f1[02]|browser\w+)$/
const caretKeys = ['arrowleft', 'arrowright', 'arrowup', 'arrowdown', 'home', 'end']
const editingKeysWithShift = new Set([...caretKeys, 'v', 'z', 'backspace', 'insert', 'enter', ' '])
const editingKeys = new Set([...editingKeysWithShift, 'a', 'c', 'x', 'y', 'delete'])

/** In a Cyrillic or Greek layout the browser goes by the Latin letter on the same key. */
function shortcutKeyOf({ key, code }: KeyboardEvent): string {
  const isNonLatin = /^[^ -~]$/u.test(key)
  const latin = isNonLatin ? /^Key([A-Z])$/.exec(code)?.[1] : undefined
  return (latin ?? key).toLowerCase()
}

/** With the command key down, a browser keeps whatever doesn't edit text for itself. */
function isBrowserCommand(event: KeyboardEvent): boolean {
  if (event.isComposing || event.getModifierState('AltGraph')) return false
  const key = shortcutKeyOf(event)
  // opens the menu of what has the focus, as the menu key does that many keyboards lack
  if (event.shiftKey && key === 'f10') return false
  if (browserKeys.test(key) || (event.shiftKey && key === 'escape')) return true
  if (event.altKey) return isAltCommand(event, key)
  return isCommandKeyDown(event) && !(event.shiftKey ? editingKeysWithShift : editingKeys).has(key)
}

/** Option on a Mac and Ctrl+Alt on Windows type characters; Alt with digits does so on Windows. */
function isAltCommand(event: KeyboardEvent, key: string): boolean {
  if (isMac) return event.metaKey && /^[a-z]$/.test(key)
  return !event.ctrlKey && /^([a-z]|home)$/.test(key)
}

/**
 * For the capture phase on `window`. The page's own listeners must see the key untouched, so the
 * default is prevented where the event ends: back at `window`, or where a listener stops it.
 */
export function keepBrowserCommandAway(event: KeyboardEvent): void {
  if (!isBrowserCommand(event)) return
  addEventListener('keydown', last => last === event && last.preventDefault(), { once: true })
  for (const stop of ['stopPropagation', 'stopImmediatePropagation'] as const) {
    event[stop] = () => {
      event.preventDefault()
      Event.prototype[stop].call(event)
    }
  }
}

/**
 * For the capture phase on `window`. The browser keeps one undo list for the whole page: with the focus
 * anywhere else, its undo would take words out of the text that was typed in last.
 */
export function keepUndoInFocusedText(event: InputEvent): void {
  const isUndo = event.inputType === 'historyUndo' || event.inputType === 'historyRedo'
  if (!isUndo || event.target === document.activeElement) return
  event.preventDefault()
  event.stopImmediatePropagation()
}
