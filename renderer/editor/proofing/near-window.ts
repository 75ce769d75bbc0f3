import type { EditorView } from '@tiptap/pm/view'
import type { DocumentRange } from '../extensions/blocks/changed-ranges'
import { scrollerOf } from '../host/scroller'

/** Finds the start of the first top-level block of which something is true, as it is of all below it. */
export function blockFinder(view: EditorView): (isPast: (box: DOMRect) => boolean) => number {
  const { doc } = view.state
  const starts: number[] = []
  doc.forEach((_, start) => void starts.push(start))
  return isPast => {
    let [low, high] = [0, starts.length]
    while (low < high) {
      const middle = (low + high) >> 1
      const element = view.nodeDOM(starts[middle]!)
      if (element instanceof Element && isPast(element.getBoundingClientRect())) high = middle
      else low = middle + 1
    }
    return starts[low] ?? doc.content.size
  }
}

/** The top-level blocks in the viewport, and within this many viewport heights above and below. */
export function rangeNearWindow(view: EditorView, windowsAround: number): DocumentRange {
  const firstWhere = blockFinder(view)
  const from = firstWhere(({ bottom }) => bottom > -innerHeight * windowsAround)
  const to = firstWhere(({ top }) => top > innerHeight * (1 + windowsAround))
  return { from, to: Math.max(from, to) }
}

/**
 * Calls back with the part of the text to draw marks in. Returns a function that stops this. A text can have thousands
 * of marks, and each one in the DOM makes typing slower. So the part is small at first, and larger once the text scrolls.
 */
export function drawNearWindow(view: EditorView, draw: (near: DocumentRange) => void): () => void {
  let drawn = rangeNearWindow(view, 0.5)
  draw(drawn)
  return followWindow(view, () => {
    if (view.isDestroyed || view.composing) return
    const needed = rangeNearWindow(view, 0.5)
    if (drawn.from <= needed.from && needed.to <= drawn.to) return
    drawn = rangeNearWindow(view, 1.5)
    draw(drawn)
  })
}

/** Calls back when other parts of the text may have scrolled into view. Returns a function that stops this. */
export function followWindow(view: EditorView, onMove: () => void): () => void {
  const onScroll = ({ target }: Event) => {
    if (!(target instanceof Node) || target.contains(view.dom)) onMove()
  }
  addEventListener('scroll', onScroll, { capture: true, passive: true })
  addEventListener('resize', onMove)
  return () => {
    removeEventListener('scroll', onScroll, { capture: true })
    removeEventListener('resize', onMove)
  }
}

/** The DOM range of a part of the document. */
export function pageRange(view: EditorView, { from, to }: DocumentRange): Range {
  const [start, end] = [view.domAtPos(from, 1), view.domAtPos(to, -1)]
  const range = new Range()
  range.setStart(start.node, start.offset)
  range.setEnd(end.node, end.offset)
  return range
}

/** Scrolls words to the middle of the page. Their paragraph may be longer than that. */
export function showInMiddle(
  view: EditorView,
  words: DocumentRange,
  behavior: ScrollBehavior = 'auto',
): void {
  const page = scrollerOf(view.dom)
  if (!page) return
  const { top, bottom } = pageRange(view, words).getBoundingClientRect()
  const seen = page.getBoundingClientRect()
  page.scrollBy({ top: (top + bottom - seen.top - seen.bottom) / 2, behavior })
}
