import { hasSpacedParagraphs } from '@pages/editor/import/blank-lines'
import { isPlain } from '@pages/editor/import/plain-color'
import { isTableCellType, withBoundedSpans } from '@shared/content/table-spans'
import { startsAtTheRight } from '@shared/typography/text-direction'
import { cssColorToRgba } from '@themes/color/read-color'
import { type Attrs, Fragment, type Mark, type Node, Slice } from '@tiptap/pm/model'
import { blockText } from '../blocks/block-text'

/** Two line breaks or more between words. */
const EMPTY_LINES = /(?<=.)\n(?:\s*\n)+(?=.)/g
/** A tab, which Word copies as blanks, or several blanks. Verse has a line break behind them. */
const TYPED_INDENT = /^(?:\t|[ \u00a0]{2})[ \t\u00a0]*(?!.*\n.)/s

/** Corrects pasted content, above all what other programs write differently. */
export function cleanSlice(slice: Slice, isForeign: boolean): Slice {
  const { content, openStart, openEnd } = outOfFold(isForeign ? partLooseLines(slice) : slice)
  const cleaned = clean(content, isForeign)
  return new Slice(isForeign ? withoutSpacing(cleaned) : cleaned, openStart, openEnd)
}

/**
 * Text that was copied from the content of details is pasted without the details, which would have an empty summary.
 */
function outOfFold(slice: Slice): Slice {
  const { content, openStart, openEnd } = slice
  const fold = content.firstChild
  const body = fold?.firstChild
  if (body?.type.name !== 'detailsContent' || openStart < 2) return slice
  const isWhole = content.childCount === 1
  const unfolded = body.content.append(content.cut(fold!.nodeSize))
  return outOfFold(new Slice(unfolded, openStart - 2, isWhole ? Math.max(openEnd - 2, 0) : openEnd))
}

/** Adds the paragraph that a list item must begin with. Otherwise ProseMirror's parser ends the list there. */
export const openItems = (html: string) =>
  html.replace(/<li(?: [^<>]*)?>\s*(?=<(?:img|ul|ol|table|blockquote|pre)[\s>])/gi, '$&<p></p>')

/** Words that were copied without their paragraph join the line with the caret, unless they are several paragraphs. */
function partLooseLines(slice: Slice): Slice {
  const { content } = slice
  if (!content.firstChild?.isInline) return slice
  const { paragraph } = content.firstChild.type.schema.nodes
  const parts = partAtEmptyLines(paragraph!.create(null, content))
  return parts.length > 1 ? new Slice(Fragment.fromArray(parts), 1, 1) : slice
}

/** Blogs, forums and mails may have only line breaks: a whole chapter would be one paragraph. */
function partAtEmptyLines(block: Node): Node[] {
  if (block.type.name !== 'paragraph') return [block]
  const text = blockText(block)
  // empty lines that a word processor on the web copies as breaks between its paragraphs
  if (/^\n+$/.test(text)) return Array.from(text, () => block.copy())
  const parts: Node[] = []
  let start = 0
  for (const { 0: gap, index } of text.matchAll(EMPTY_LINES)) {
    parts.push(block.cut(start, index))
    // further empty lines separate scenes
    if (gap.split('\n').length > 3) parts.push(block.copy())
    start = index + gap.length
  }
  return [...parts, block.cut(start)]
}

/** If Enter was pressed twice behind each paragraph, a single empty line only separates them, except in verse. */
function withoutSpacing(fragment: Fragment): Fragment {
  const { content } = fragment
  if (!hasSpacedParagraphs({ children: content })) return fragment
  const isWritten = (at: number) => Boolean(content[at]?.childCount)
  const isEmptyLine = (at: number) => content[at]?.type.name === 'paragraph' && !isWritten(at)
  const isBetweenStanzas = (at: number) => [at - 2, at - 1, at + 1, at + 2].every(isWritten)
  const isInside = (at: number) => at > 0 && at < content.length - 1
  const isSpacing = (at: number) =>
    isInside(at) && isEmptyLine(at) && !isEmptyLine(at - 1) && !isBetweenStanzas(at)
  return Fragment.fromArray(content.filter((_, at) => !isSpacing(at)))
}

const clean = (fragment: Fragment, isForeign: boolean): Fragment =>
  Fragment.fromArray(
    fragment.content
      .flatMap(node => (isForeign ? partAtEmptyLines(node) : [node]))
      .map(node => cleanNode(node, isForeign)),
  )

function cleanNode(node: Node, isForeign: boolean): Node {
  const marks = isForeign ? node.marks.flatMap(withoutPlainColor) : node.marks
  if (node.isLeaf) return node.mark(marks)
  const attrs = isTableCellType(node.type.name)
    ? cleanCell(node.attrs, isForeign)
    : cleanBlock(node, isForeign)
  const content = isForeign ? withoutBlanks(node) : node.content
  return node.type.create(attrs, clean(content, isForeign), marks)
}

/** Word processors and web pages also align running text, which follows the writer's settings here. */
function cleanBlock(block: Node, isForeign: boolean): Attrs {
  const { textAlign } = block.attrs
  const isRunning =
    /^(left|justify)$/.test(textAlign) ||
    (textAlign === 'right' && startsAtTheRight(block.textContent))
  return isForeign && isRunning ? { ...block.attrs, textAlign: null } : block.attrs
}

function cleanCell(attrs: Attrs, isForeign: boolean): Attrs {
  // HTML with `data-pm-slice` can set any attributes on a cell, past the schema's parse rules
  const bounded = withBoundedSpans(attrs)
  // text of a dark theme can't be read on the light grey of a web page
  const hasPlainBackground = isForeign && isPlainColor(attrs.cellBackground)
  return hasPlainBackground ? { ...bounded, cellBackground: null } : bounded
}

/**
 * Web pages and word processors end paragraphs with a break or with non-breaking spaces, which they don't
 * show. In an empty paragraph these only keep the line open. An indent at the start is one that paragraphs have by
 * themselves.
 */
function withoutBlanks(block: Node): Fragment {
  const { type, content, lastChild } = block
  const indent = type.name === 'paragraph' ? TYPED_INDENT.exec(blockText(block))?.[0].length : 0
  const filler =
    lastChild?.type.name === 'hardBreak' ? 1 : /\u00a0*$/.exec(lastChild?.text ?? '')![0].length
  return content.cut(indent ?? 0, content.size - filler)
}

/** Removes black and white from pasted text: one of them is invisible in any theme, and typing would go on in it. */
function withoutPlainColor(mark: Mark): Mark[] {
  if (mark.type.name !== 'textStyle' || !isPlainColor(mark.attrs.color)) return [mark]
  const attrs = { ...mark.attrs, color: null }
  return Object.values(attrs).some(Boolean) ? [mark.type.create(attrs)] : []
}

/** Whether a colour is a grey close to black or white, in any notation: newer web pages have "oklch(0.21 0.03 265)". */
export function isPlainColor(color: string | null): boolean {
  if (/^windowtext$/i.test(color ?? '')) return true
  const rgba = cssColorToRgba(color ?? '')
  return rgba !== null && isPlain([rgba.r, rgba.g, rgba.b])
}
