/** Copied from notices, and not pasted since. */
let copied = ''

/** Also for a text that pastes by itself, without an event. */
export const forgetCopiedWords = () => {
  copied = ''
}

const FIELD = 'input, textarea, [contenteditable="true"]'

window.addEventListener('copy', forgetCopiedWords, true)
window.addEventListener('cut', forgetCopiedWords, true)
window.addEventListener(
  'paste',
  // on a button, or in a dialog without a field, the words come nowhere
  ({ target }) => target instanceof Element && target.closest(FIELD) && forgetCopiedWords(),
  true,
)

/**
 * Copies the words of a notice, which closes with that. Words of an earlier one that were not pasted yet stay in
 * front of them: they are nowhere else.
 */
export async function copyWords(words: string): Promise<void> {
  const all = copied ? `${copied}\n${words}` : words
  await navigator.clipboard.writeText(all)
  copied = all
}
