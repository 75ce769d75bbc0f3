const OWN = '.waymark-overlay, .waymark-popover, .waymark-layer, .waymark-live-region'

const isOwn = ({ target }: MutationRecord) =>
  target instanceof Element && target.closest(OWN) !== null

/** Runs `look` after changes of the page that are not the tour's, at most once a frame. */
export function onPageChange(
  look: () => void,
  signal: AbortSignal,
  options: MutationObserverInit = { childList: true, subtree: true, attributes: true },
): void {
  if (signal.aborted) return
  let frame = 0
  const observer = new MutationObserver(changes => {
    if (frame || changes.every(isOwn)) return
    frame = requestAnimationFrame(() => {
      frame = 0
      look()
    })
  })
  observer.observe(document, options)
  signal.addEventListener('abort', () => {
    observer.disconnect()
    cancelAnimationFrame(frame)
  })
}

/** Browsers fire timers with a longer delay at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1

/** A timer that ends with its step. Too long a delay means that it never fires. */
export function startTimer(run: () => void, delay: number, signal: AbortSignal): () => void {
  if (delay > LONGEST_TIMER_MS || signal.aborted) return () => {}
  const timer = setTimeout(run, delay)
  const stop = () => clearTimeout(timer)
  signal.addEventListener('abort', stop)
  return stop
}
