/** The editor's scroll container: the one its screen marks, else the nearest scrollable ancestor. */
export function scrollerOf(element: HTMLElement): HTMLElement | null {
  const named = element.closest<HTMLElement>('[data-typewriter-scroll-container]')
  if (named) return named
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return null
}
