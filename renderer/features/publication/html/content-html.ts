import { flipTransform } from '@pages/foundation/ornaments/placement'
import { isProgramPath } from '@shared/content/entity-href'
import { getEntityMentionLabel } from '@shared/content/entity-mentions'
import type { RichContentNode } from '@shared/content/rich-content'
import { richContentSchema } from '@shared/content/schema/rich-content-schema'
import { INDENT_FIRST_LINE_CLASS } from '@shared/typography/paragraph-indent-types'
import { startsAtTheRight } from '@shared/typography/text-direction'
import { withoutIllegalXmlCharacters } from '@shared/utils/xml-characters'
import { DOMSerializer, type Node } from '@tiptap/pm/model'
import { dividerMarkupOf, renderDecorationHtml } from './drawings-html'

/** A document without a window, so its images are not fetched. */
let inertDocument: Document | undefined

/**
 * Stored blocks as the editor writes them to HTML, made fit to stand alone: ornaments are drawn,
 * mentions are plain words, disclosures are open. Divider marks must have been loaded.
 */
export function renderContent(blocks: readonly RichContentNode[]): HTMLElement {
  inertDocument ??= document.implementation.createHTMLDocument()
  const container = inertDocument.createElement('div')
  const { content } = richContentSchema.nodeFromJSON({
    type: 'doc',
    content: blocks.flatMap(forExport),
  })
  createSerializer(inertDocument).serializeFragment(content, { document: inertDocument }, container)
  tidy(container)
  return container
}

function forExport(node: RichContentNode): RichContentNode[] {
  if (node.type === 'text' || node.type === 'entityMention') {
    const text = withoutIllegalXmlCharacters(node.text ?? getEntityMentionLabel(node.attrs))
    const marks = node.marks?.filter(
      ({ type, attrs }) =>
        !PRIVATE_MARKS.includes(type) && !(type === 'link' && isProgramPath(attrs?.href)),
    )
    return text ? [{ type: 'text', text, marks }] : []
  }
  const { indentFirstLine, firstLineIndent } = node.attrs ?? {}
  const isIndented = indentFirstLine ?? firstLineIndent === 'indent'
  const attrs = {
    ...node.attrs,
    blockId: null,
    open: true,
    firstLineIndent: isIndented ? 'indent' : null,
  }
  return [{ ...node, attrs, content: node.content?.flatMap(forExport) }]
}

/** The writer's working marks, which a reader of the book has no use for. */
const PRIVATE_MARKS: readonly string[] = ['dialogueSpeaker', 'noteAnchor']

function createSerializer(owner: Document): DOMSerializer {
  const { nodes, marks } = DOMSerializer.fromSchema(richContentSchema)
  const parse = (html: string) => {
    const holder = owner.createElement('div')
    holder.innerHTML = html
    return (holder.firstChild ?? holder) as HTMLElement
  }
  const horizontalRule = (node: Node) => {
    const markup = dividerMarkupOf(node.attrs)
    return markup ? parse(markup) : nodes.horizontalRule!(node)
  }
  return new DOMSerializer(
    { ...nodes, horizontalRule, decoration: node => parse(renderDecorationHtml(node.attrs)) },
    marks,
  )
}

function tidy(container: HTMLElement): void {
  const all = <Found extends HTMLElement>(selector: string) =>
    container.querySelectorAll<Found>(selector)
  for (const paragraph of all('[data-first-line-indent]'))
    paragraph.className = INDENT_FIRST_LINE_CLASS
  for (const block of all('p, h1, h2, h3, h4, h5, h6, summary, pre, ul, ol, blockquote'))
    setDirection(block)
  for (const words of all('span[data-color]')) words.removeAttribute('data-color')
  for (const link of all('a[href]')) link.setAttribute('href', encodeAddress(link))
  // An empty paragraph is a line of space, which HTML would drop.
  for (const paragraph of all('p:empty')) paragraph.innerHTML = '<br>'
  for (const checkbox of all('input')) checkbox.setAttribute('disabled', '')
  for (const table of all<HTMLTableElement>('table')) setColumnWidths(table)
  for (const image of all<HTMLImageElement>('img')) {
    if (!image.hasAttribute('src')) image.remove()
    image.alt ||= ''
    image.removeAttribute('height')
    image.removeAttribute('width')
    image.style.transform =
      flipTransform({ flipX: 'flipX' in image.dataset, flipY: 'flipY' in image.dataset }) ?? ''
  }
}

/** Browsers open an address with spaces, quotes or brackets in it; the checkers of shops refuse the book. */
const encodeAddress = (link: HTMLElement) =>
  link
    .getAttribute('href')!
    .trim()
    .replace(/[\s"<>\\^`{|}[\]]|%(?![\da-f]{2})/gi, encodeURIComponent)

/** Sets the direction only where it differs from that of the surrounding text. */
function setDirection(block: HTMLElement): void {
  const direction = startsAtTheRight(block.textContent) ? 'rtl' : 'ltr'
  const around = block.parentElement?.closest<HTMLElement>('[dir]')?.dir || 'ltr'
  if (direction !== around) block.dir = direction
}

/** `colwidth` is the editor's own attribute; as shares of the table it fits any column of text. */
function setColumnWidths(table: HTMLTableElement): void {
  const cells = [...(table.rows[0]?.cells ?? [])]
  const widths = cells.map(cell =>
    (cell.getAttribute('colwidth') ?? '').split(',').reduce((sum, width) => sum + Number(width), 0),
  )
  const total = widths.reduce((sum, width) => sum + width, 0)
  cells.forEach((cell, index) => {
    const width = widths[index]
    if (width)
      cell.style.width = widths.every(Boolean)
        ? `${((width / total) * 100).toFixed(2)}%`
        : `${width}px`
  })
  for (const row of table.rows) for (const cell of row.cells) cell.removeAttribute('colwidth')
}
