import { renderContent } from '../html/content-html'
import { joinSigns } from '../html/join-signs'
import { columnStyle } from '../pages/column-style'
import type { Measurer, PaginationContext } from './page-records'
import { PARAGRAPHS, separateLines } from './separate-lines'
import { type Span, structureSlicer } from './structure-slices'
import { textsIn } from './texts-in'
import '../pages/pages.css'

/** The box of a line reaches this share of its height beyond its letters, above and below. */
const LINE_SLACK = 0.14

/** A table or a row up to this share of a page is not broken. */
const TALLEST_UNBROKEN_SHARE = 1 / 3

/** Lays a list, quotation or table out off-screen, with the classes and type of a page's column. */
export const measureStructure: Measurer['measureStructure'] = ({ node }, context) => {
  const host = document.createElement('div')
  host.className = 'pag-host'
  host.style.cssText = `position:fixed;left:-100000px;top:0;visibility:hidden;width:${context.contentWidth}px`
  for (const [name, value] of Object.entries(columnStyle(context.style, context.contentHeight)))
    host.style.setProperty(name, String(value))
  host.innerHTML = `<div class="pag-structure">${structureHtml(renderContent([node]), context)}</div>`
  document.body.append(host)
  try {
    separateLines(host)
    const { top, height } = host.getBoundingClientRect()
    const headHeight = tableHeadHeight(host, context)
    return {
      htmlBetween: structureSlicer(host.firstElementChild!, headHeight),
      height: Math.ceil(height),
      breaks: pageBreaks(host, context)
        .map(offset => Math.ceil(offset - top))
        .filter(offset => offset > headHeight),
      headHeight,
    }
  } finally {
    host.remove()
  }
}

/** The height of the first rows, if all their cells are header cells. Tall ones are not repeated. */
function tableHeadHeight(host: HTMLElement, { contentHeight }: PaginationContext): number {
  const rows = [...host.querySelectorAll<HTMLTableRowElement>('.pag-structure > table tr')]
  const end = rows.findIndex(({ cells }) => [...cells].some(({ tagName }) => tagName !== 'TH'))
  if (end < 1) return 0
  const height = rows[end]!.getBoundingClientRect().top - host.getBoundingClientRect().top
  return height <= contentHeight * TALLEST_UNBROKEN_SHARE ? Math.ceil(height) : 0
}

/** Sets the size of images before they load, and removes links, which pages don't need. */
function structureHtml(
  content: HTMLElement,
  { imageSizes, hyphenator, language }: PaginationContext,
): string {
  for (const image of content.querySelectorAll('img')) {
    const size = imageSizes.get(image.getAttribute('src') ?? '')
    if (!size) {
      image.remove()
      continue
    }
    image.style.aspectRatio = `${size.width} / ${size.height}`
    image.style.width ||= `${size.width}px`
  }
  for (const link of content.querySelectorAll('a')) link.replaceWith(...link.childNodes)
  if (hyphenator)
    for (const text of textsIn(content))
      if (!text.parentElement!.closest('pre, code')) text.data = hyphenator.hyphenateText(text.data)
  joinSigns(content, language)
  return content.innerHTML
}

/** Where a page may end: never after the first or before the last line of a paragraph or of the whole. */
function pageBreaks(host: HTMLElement, { contentHeight }: PaginationContext): number[] {
  const tallest = contentHeight * TALLEST_UNBROKEN_SHARE
  const paragraphs = [...host.querySelectorAll(PARAGRAPHS)]
  const lines = paragraphs.map(lineSpans)
  const units = [...lines.flat(), ...unbrokenSpans(host, tallest)]
  return gapsBetween([
    ...units,
    ...[units, ...lines].flatMap(joinEnds).filter(([top, bottom]) => bottom - top <= tallest),
  ])
}

function lineSpans(paragraph: Element): Span[] {
  const range = document.createRange()
  range.selectNodeContents(paragraph)
  return [...range.getClientRects()]
    .filter(({ height }) => height > 0)
    .map(({ top, bottom, height }) => [top + height * LINE_SLACK, bottom - height * LINE_SLACK])
}

/** Pictures, and tables and their rows unless they are tall. */
function unbrokenSpans(host: HTMLElement, tallest: number): Span[] {
  return [...host.querySelectorAll('img, svg, hr, tr, table')]
    .map(element => ({ element, box: element.getBoundingClientRect() }))
    .filter(({ element, box }) => !element.matches('tr, table') || box.height <= tallest)
    .map(({ box: { top, bottom } }) => [top + 1, bottom - 1])
}

/** The first two lines as one span, and the last two. */
function joinEnds(spans: readonly Span[]): Span[] {
  const lines = withoutOverlaps(spans)
  return [lines.slice(0, 2), lines.slice(-2)]
    .filter(({ length }) => length === 2)
    .map(([first, second]) => [first![0], second![1]])
}

/** The middle of each stretch that no span covers. */
function gapsBetween(spans: readonly Span[]): number[] {
  const apart = withoutOverlaps(spans)
  return apart.slice(1).map(([top], index) => (apart[index]![1] + top) / 2)
}

/** From top to bottom; spans that share a line become one. */
function withoutOverlaps(spans: readonly Span[]): Span[] {
  const apart: [number, number][] = []
  for (const [top, bottom] of spans.toSorted((a, b) => a[0] - b[0])) {
    const last = apart.at(-1)
    if (last && top < last[1]) last[1] = Math.max(last[1], bottom)
    else apart.push([top, bottom])
  }
  return apart
}
