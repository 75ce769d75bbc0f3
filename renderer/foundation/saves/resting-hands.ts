const STEP_MS = 50

let lastKeyAt = Number.NEGATIVE_INFINITY
window.addEventListener('keydown', () => (lastKeyAt = performance.now()), true)

type Rest = { readonly restMs?: number; readonly longestWaitMs?: number }

/** A page that is loaded anew hears no keys for a moment. Resolves between two words, or after a while. */
export async function whenHandsRest({
  restMs = 400,
  longestWaitMs = 8000,
}: Rest = {}): Promise<void> {
  const latest = performance.now() + longestWaitMs
  const isTyping = () => performance.now() - lastKeyAt < restMs
  while (isTyping() && performance.now() < latest)
    await new Promise(resolve => setTimeout(resolve, STEP_MS))
}
