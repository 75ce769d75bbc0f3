/** Calls back whenever the window changes its size. Returns a function that ends it. */
export function followWindowSize(onResize: () => void) {
  window.addEventListener('resize', onResize)
  return () => window.removeEventListener('resize', onResize)
}
