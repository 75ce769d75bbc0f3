/** Scroll margin in pixels, so that the caret never sits at the edge of the window. */
export const ROOM_AROUND_CARET = { top: 24, right: 0, bottom: 72, left: 0 }

/** The element that scrolls a document's text, if its screen marks it. */
export const pageOf = (element: HTMLElement) =>
  element.closest<HTMLElement>('[data-typewriter-scroll-container]')

/** The editor's scroll container: the one its screen marks, else the nearest scrollable ancestor. */
export function scrollerOf(element: HTMLElement): HTMLElement | null {
  const named = pageOf(element)
  if (named) return named
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(parent).overflowY)) return parent
  }
  return null
}
