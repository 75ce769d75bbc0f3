export type Span = readonly [top: number, bottom: number]

/** Glyphs and borders overflow their boxes a little, into the slice of the next page. */
const REACH_PX = 40

const HOLDERS_OF_BLOCKS =
  '.pag-structure, blockquote, ul, ol, li, [data-type="taskItem"] > div, details, [data-type="detailsContent"], table, tbody, tr, td, th'

/**
 * Returns a function that writes the HTML for a part of a laid-out structure: what stands elsewhere is
 * replaced by empty room of the same height, or each page of a long table would hold all of its rows.
 * The head of a table is always written.
 */
export function structureSlicer(structure: Element, headHeight: number) {
  const origin = structure.getBoundingClientRect().top
  const spans = new Map<Element, Span>()
  for (const block of structure.querySelectorAll(`:is(${HOLDERS_OF_BLOCKS}) > *`)) {
    const { top, bottom } = block.getBoundingClientRect()
    spans.set(block, [top - origin, bottom - origin])
  }
  // has no window, so the images in it are not fetched
  const inert = document.implementation.createHTMLDocument()

  return (from: number, to: number): string => {
    const isNear = (block: Element) => {
      const [top, bottom] = spans.get(block)!
      return top < headHeight || (bottom > from - REACH_PX && top < to + REACH_PX)
    }
    const copyOf = (block: Element): Element => {
      if (!block.matches(HOLDERS_OF_BLOCKS)) return inert.importNode(block, true)
      const copy = inert.importNode(block, false)
      const groups = inseparableChildren(block, spans)
      let skipped: Element[] = []
      for (const [index, group] of groups.entries()) {
        // the outermost carry an item's number, the widths of columns, and margins
        const isOutermost = index === 0 || index === groups.length - 1
        if (!isOutermost && !group.some(isNear)) {
          skipped.push(...group)
          continue
        }
        if (skipped.length > 0) copy.append(emptyRoom(skipped, spans, inert))
        skipped = []
        copy.append(...group.map(copyOf))
      }
      return copy
    }
    return copyOf(structure).innerHTML
  }
}

/** Cells of a row stand side by side, rows share merged cells, and margins collapse through empty blocks. */
function inseparableChildren(block: Element, spans: ReadonlyMap<Element, Span>): Element[][] {
  const children = [...block.children]
  if (block.localName === 'tr') return [children]
  const groups: Element[][] = []
  let end = 0
  for (const [index, child] of children.entries()) {
    if (index < end) groups.at(-1)!.push(child)
    else groups.push([child])
    const [top, bottom] = spans.get(child)!
    const cells = child instanceof HTMLTableRowElement ? [...child.cells] : []
    const rowSpans = cells.map(({ rowSpan }) => rowSpan)
    end = Math.max(end, index + Math.max(top < bottom ? 1 : 2, ...rowSpans))
  }
  return groups
}

/** The margins are those that were left after collapsing, so those of its neighbours don't add to them. */
function emptyRoom(
  skipped: readonly Element[],
  spans: ReadonlyMap<Element, Span>,
  owner: Document,
): HTMLElement {
  const [first, last] = [skipped[0]!, skipped.at(-1)!]
  const [top, bottom] = [spans.get(first)![0], spans.get(last)![1]]
  const above = top - spans.get(first.previousElementSibling!)![1]
  const below = spans.get(last.nextElementSibling!)![0] - bottom
  const room = owner.createElement(first.matches('li, tr') ? first.localName : 'div')
  room.style.cssText = `height:${bottom - top}px;margin-block:${above}px ${below}px;list-style:none`
  const list = last.parentElement
  // the next item counts on from here
  if (list instanceof HTMLOListElement)
    room.setAttribute('value', String(list.start + [...list.children].indexOf(last)))
  return room
}
