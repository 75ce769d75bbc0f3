const PIXELS_PER_SECOND = 35
const SHORTEST_REVEAL_S = 2
const LONGEST_REVEAL_S = 12

/** How long a name takes to slide into view. */
export const revealSeconds = (overflow: number) =>
  Math.max(SHORTEST_REVEAL_S, Math.min(LONGEST_REVEAL_S, overflow / PIXELS_PER_SECOND))

// The text may be sliding just now, and a moved text still has its own width.
const overflowOf = (box: HTMLElement) =>
  (box.firstElementChild as HTMLElement).offsetWidth - box.clientWidth

function showOverflow(box: HTMLElement, overflow: number) {
  // only a name that is cut off needs a tooltip
  box.title = overflow > 0 ? box.textContent : ''
  if (overflow <= 0) return box.removeAttribute('data-overflow')
  box.dataset.overflow = 'true'
  box.style.setProperty('--sidebar-name-overflow', `${overflow}px`)
  box.style.setProperty('--sidebar-name-duration', `${revealSeconds(overflow)}s`)
}

/** Marks a name that is wider than its box; the styles fade its end and slide it under the pointer. */
export const measureNameOverflow = (box: HTMLElement) => showOverflow(box, overflowOf(box))

let observer: ResizeObserver | undefined

function sizeObserver() {
  if (typeof ResizeObserver === 'undefined') return undefined
  observer ??= new ResizeObserver(entries => {
    // Measures all names before changing any, to avoid a layout for each.
    const measured = entries.map(({ target }) => {
      const box = target as HTMLElement
      return { box, overflow: overflowOf(box) }
    })
    for (const { box, overflow } of measured) showOverflow(box, overflow)
  })
  return observer
}

/** One observer serves the names of the whole page. Returns a function that stops observing this one. */
export function watchNameOverflow(box: HTMLElement) {
  sizeObserver()?.observe(box)
  return () => observer?.unobserve(box)
}
