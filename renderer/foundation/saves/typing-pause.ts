const STEP_MS = 50

let lastKeyAt = Number.NEGATIVE_INFINITY
window.addEventListener('keydown', () => (lastKeyAt = performance.now()), true)

type Wait = { readonly pauseMs?: number; readonly longestWaitMs?: number }

/** Resolves when nobody has typed for `pauseMs`, or after `longestWaitMs`. A page that reloads loses keys meanwhile. */
export async function whenTypingPauses({
  pauseMs = 400,
  longestWaitMs = 8000,
}: Wait = {}): Promise<void> {
  const latest = performance.now() + longestWaitMs
  const isTyping = () => performance.now() - lastKeyAt < pauseMs
  while (isTyping() && performance.now() < latest)
    await new Promise(resolve => setTimeout(resolve, STEP_MS))
}
