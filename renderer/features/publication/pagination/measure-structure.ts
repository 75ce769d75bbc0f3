import { renderContent } from '../html/content-html'
import { columnStyle } from '../pages/column-style'
import type { Measurer, PaginationContext } from './page-records'
import '../pages/pages.css'

type Span = readonly [top: number, bottom: number]

/** The box of a line reaches this share of its height beyond its letters, above and below. */
const LINE_SLACK = 0.14

/** Lays a list, quotation or table out off-screen, with the classes and type of a page's column. */
export const measureStructure: Measurer['measureStructure'] = ({ node }, context) => {
  const html = structureHtml(renderContent([node]), context)
  const host = document.createElement('div')
  host.className = 'pag-host'
  host.style.cssText = `position:fixed;left:-100000px;top:0;visibility:hidden;width:${context.contentWidth}px`
  for (const [name, value] of Object.entries(columnStyle(context.style, context.contentHeight)))
    host.style.setProperty(name, String(value))
  host.innerHTML = `<div class="pag-structure">${html}</div>`
  document.body.append(host)
  try {
    const { top, height } = host.getBoundingClientRect()
    const breaks = gapsBetween([...lineSpans(host), ...unbreakableSpans(host, context)])
    return {
      html,
      height: Math.ceil(height),
      breaks: breaks.map(offset => Math.ceil(offset - top)),
    }
  } finally {
    host.remove()
  }
}

/** Images get their proportions ahead of loading. Links lead nowhere on a page. */
function structureHtml(content: HTMLElement, { imageSizes }: PaginationContext): string {
  for (const image of content.querySelectorAll('img')) {
    const size = imageSizes.get(image.getAttribute('src') ?? '')
    image.style.aspectRatio = size ? `${size.width} / ${size.height}` : '4'
    image.style.width ||= `${size?.width ?? 240}px`
  }
  for (const link of content.querySelectorAll('a')) link.replaceWith(...link.childNodes)
  return content.innerHTML
}

function lineSpans(host: HTMLElement): Span[] {
  const spans: Span[] = []
  const range = document.createRange()
  const texts = document.createTreeWalker(host, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    range.selectNodeContents(texts.currentNode)
    for (const { top, bottom, height } of range.getClientRects()) {
      if (height > 0) spans.push([top + height * LINE_SLACK, bottom - height * LINE_SLACK])
    }
  }
  return spans
}

/** Pictures, and the rows of a table unless they are very tall. */
function unbreakableSpans(host: HTMLElement, { contentHeight }: PaginationContext): Span[] {
  return [...host.querySelectorAll('img, svg, hr, tr')].flatMap(element => {
    const { top, bottom, height } = element.getBoundingClientRect()
    return element.tagName === 'TR' && height > contentHeight / 3
      ? []
      : [[top + 1, bottom - 1] as const]
  })
}

/** The middle of each stretch that no span covers. */
function gapsBetween(spans: readonly Span[]): number[] {
  const gaps: number[] = []
  let covered: number | undefined
  for (const [top, bottom] of spans.toSorted((a, b) => a[0] - b[0])) {
    if (covered !== undefined && top >= covered) gaps.push((covered + top) / 2)
    covered = Math.max(covered ?? bottom, bottom)
  }
  return gaps
}
