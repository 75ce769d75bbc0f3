/**
 * Subscribes to window resizes and returns the function that unsubscribes.
 */
export function followWindowSize(onResize: () => void) {
  window.addEventListener('resize', onResize)
  return () => window.removeEventListener('resize', onResize)
}
