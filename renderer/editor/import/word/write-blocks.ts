import { toFixedSpaces } from '@shared/content/fixed-spaces'
import type { ListItem } from './word-lists'

export type Paragraph = {
  readonly tag: string
  readonly html: string
  readonly side?: 'left' | 'center' | 'right'
  readonly dropCapLines?: string
  readonly isQuotation?: boolean
  readonly item?: ListItem
  /** Further paragraphs of a list item have the item's level. */
  readonly furtherLevel?: number
  /** If it goes on in the next paragraph: what stands between their words. */
  readonly joint?: string
  /** The space above and below it, in points. */
  readonly space?: readonly [above: number, below: number]
}

/** A paragraph, or the HTML of something else. */
export type Block = Paragraph | string

type OpenList = { readonly tag: string; readonly type: string; number: number }

/** Of a line after a break, and of a paragraph that has one. */
const VERSE_INDENT = /(<br \/>(?:<\w[^<>]*>)*|^(?:<\w[^<>]*>)*(?=[ \t]+[^ \t].*<br \/>))([ \t]+)/gs

export function writeBlocks(blocks: readonly Block[]): string {
  const lists: OpenList[] = []
  let html = ''
  let isQuoted = false
  const closeLists = (depth: number) => {
    while (lists.length > depth) html += `</li></${lists.pop()!.tag}>`
  }
  for (const block of blocks) {
    const { item, furtherLevel = -1, isQuotation = false } = typeof block === 'string' ? {} : block
    closeLists((item?.level ?? furtherLevel) + 1)
    if (isQuoted !== isQuotation) html += isQuotation ? '<blockquote>' : '</blockquote>'
    isQuoted = isQuotation
    if (item) html += startItem(item, lists)
    html += typeof block === 'string' ? block : writeParagraph(block, lists.length > 0)
  }
  closeLists(0)
  return isQuoted ? `${html}</blockquote>` : html
}

/** Goes on with the list that is open at this level, unless its numbers don't lead here. */
function startItem({ level, type, number }: ListItem, lists: OpenList[]): string {
  const tag = type ? 'ol' : 'ul'
  const open = lists[level]
  if (open?.type === type && (!type || open.number === number - 1)) {
    open.number = number
    return '</li><li>'
  }
  const end = open ? `</li></${lists.pop()!.tag}>` : ''
  const outer = '<ul><li>'.repeat(level - lists.length)
  while (lists.length < level) lists.push({ tag: 'ul', type: '', number: 0 })
  lists.push({ tag, type, number })
  return `${end}${outer}${startList(type, number)}<li>`
}

function startList(type: string, number: number): string {
  if (!type) return '<ul>'
  const letters = type === '1' ? '' : ` type="${type}"`
  return letters || number !== 1 ? `<ol${letters} start="${number}">` : '<ol>'
}

function writeParagraph(
  { tag, html, side, dropCapLines, item, space: [above, below] = [0, 0] }: Paragraph,
  isListed: boolean,
): string {
  const text = html.replace(VERSE_INDENT, (_, start, blanks) =>
    // a single space is a typing mistake
    blanks === ' ' ? start : start + toFixedSpaces(blanks),
  )
  if (item) return text
  const alignment = side && !isListed ? ` align="${side}"` : ''
  const dropCap = dropCapLines ? ` data-drop-cap-lines="${dropCapLines}"` : ''
  const isSpaced = tag === 'p' && !isListed && above + below > 0
  const style = isSpaced ? ` style="margin: ${above}pt 0 ${below}pt"` : ''
  return `<${tag}${alignment}${dropCap}${style}>${text}</${tag}>`
}
