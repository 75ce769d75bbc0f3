/** Text that was copied from notices and not pasted yet. */
let copied = ''

/** Also called by an editor that reads the clipboard itself, without a paste event. */
export const forgetCopiedWords = () => {
  copied = ''
}

const FIELD = 'input, textarea, [contenteditable="true"]'

window.addEventListener('copy', forgetCopiedWords, true)
window.addEventListener('cut', forgetCopiedWords, true)
window.addEventListener(
  'paste',
  // only a paste into a field counts
  ({ target }) => target instanceof Element && target.closest(FIELD) && forgetCopiedWords(),
  true,
)

/**
 * Copies the text of a notice, which then closes. Text of earlier notices that was not pasted yet is put before it:
 * it exists nowhere else.
 */
export async function copyWords(words: string): Promise<void> {
  const all = copied ? `${copied}\n${words}` : words
  await navigator.clipboard.writeText(all)
  copied = all
}
