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
  const refuse = (event: KeyboardEvent) => {
    const target = event.target as Element
    const isHeld = text.contains(target) || (keep && target.closest('.menu'))
    if (!isHeld || !changesText(event)) return
    event.preventDefault()
    event.stopPropagation()
    keep?.(event.key)
  }
  const { signal } = over
  text.ownerDocument.addEventListener('keydown', refuse, { capture: true, signal })
  text.addEventListener('focusout', () => over.abort(), { signal })
  setTimeout(() => over.abort(), LONGEST_HOLD_MS)
}
