const REST_MS = 400
const LONGEST_WAIT_MS = 8000
const STEP_MS = 50

let lastKeyAt = -REST_MS
window.addEventListener('keydown', () => (lastKeyAt = performance.now()), true)

/** A page that is loaded anew hears no keys for a moment. Resolves between two words, or after a while. */
export async function whenHandsRest(): Promise<void> {
  const latest = performance.now() + LONGEST_WAIT_MS
  const isTyping = () => performance.now() - lastKeyAt < REST_MS
  while (isTyping() && performance.now() < latest)
    await new Promise(resolve => setTimeout(resolve, STEP_MS))
}
