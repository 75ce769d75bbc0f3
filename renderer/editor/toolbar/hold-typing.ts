const LONGEST_HOLD_MS = 3000

/** Keys that would put something in the place of the selected words, or take them away. */
const changesText = ({ key, ctrlKey, metaKey }: KeyboardEvent) =>
  ['Enter', 'Backspace', 'Delete'].includes(key) || (key.length === 1 && !ctrlKey && !metaKey)

/**
 * Keeps typed keys out of a text until the focus has left it. A menu gives the focus back to the text
 * before the field that it opens can take it; a writer who types the name at once would write it over the
 * selected words. With `keep`, the keys are handed over in place of being lost, those in the menu too.
 */
export function holdTypingUntilLeft(text: HTMLElement, keep?: (key: string) => void): void {
  const over = new AbortController()
  const refuse = (event: Event, keys: Iterable<string>) => {
    const target = event.target as Element
    if (!text.contains(target) && !(keep && target.closest('.menu'))) return
    event.preventDefault()
    event.stopPropagation()
    for (const key of keys) keep?.(key)
  }
  const onKeyDown = (event: KeyboardEvent) => changesText(event) && refuse(event, [event.key])
  const onPaste = (event: ClipboardEvent) =>
    refuse(event, event.clipboardData?.getData('text/plain').replace(/\s+/g, ' ') ?? '')
  const options = { capture: true, signal: over.signal }
  text.ownerDocument.addEventListener('keydown', onKeyDown, options)
  text.ownerDocument.addEventListener('paste', onPaste, options)
  text.addEventListener('focusout', () => over.abort(), options)
  setTimeout(() => over.abort(), LONGEST_HOLD_MS)
}
