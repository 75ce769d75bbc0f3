/** Writes `valueAt(elapsed)` to a style variable for `duration` ms. Returns a function that ends it early. */
export function animateVariable(
  element: HTMLElement,
  name: string,
  duration: number,
  valueAt: (elapsedMs: number) => string,
): () => void {
  const start = performance.now()
  const end = () => {
    cancelAnimationFrame(request)
    element.style.removeProperty(name)
  }
  const write = (time: number) => {
    if (time - start >= duration) return end()
    element.style.setProperty(name, valueAt(Math.max(0, time - start)))
    request = requestAnimationFrame(write)
  }
  let request = requestAnimationFrame(write)
  return end
}
