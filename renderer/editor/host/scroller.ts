/** What scrolls the text: the part its screen names, else the next one around it that scrolls. */
export function scrollerOf(element: HTMLElement): HTMLElement | null {
  const named = element.closest<HTMLElement>('[data-typewriter-scroll-container]')
  if (named) return named
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return null
}
