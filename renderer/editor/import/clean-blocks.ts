import { isTableCellType } from '@shared/content/table-spans'
import { startsAtTheRight } from '@shared/typography/text-direction'
import { type Attrs, Fragment, type Mark, type Node } from '@tiptap/pm/model'
import { blockText } from '../extensions/blocks/block-text'
import { type Spacing, withoutSpacing } from './blank-lines'
import { isPlainColor } from './page/plain-color'

/** Two line breaks or more between words. */
const EMPTY_LINES = /(?<=.)\n(?:\s*\n)+(?=.)/g
/** A tab, which Word copies as blanks, or several blanks. Verse has a line break behind them. */
const TYPED_INDENT = /^(?:\t|[ \u00a0]{2})[ \t\u00a0]*(?!.*\n.)/s
const FILLER = /(?:\n|\u00a0*)$/

/**
 * Corrects what other programs write differently, in all blocks of a text that comes from them. In a file with several
 * paragraphs, an empty line within one is the writer's own.
 */
export const cleanBlocks = (blocks: Fragment, spacing?: Spacing): Fragment =>
  withoutSpacing(cleanEach(blocks, !spacing?.isWhole || blocks.childCount === 1), spacing)

const cleanEach = (blocks: Fragment, isParted: boolean): Fragment =>
  Fragment.fromArray(
    blocks.content
      .flatMap(block => (isParted || !block.textContent ? partAtEmptyLines(block) : [block]))
      .map(block => cleanNode(block, isParted)),
  )

/**
 * Blogs, forums and mails may have only line breaks: a whole chapter would be one paragraph. An empty line is the same
 * as one between paragraphs.
 */
export function partAtEmptyLines(block: Node): Node[] {
  if (block.type.name !== 'paragraph') return [block]
  const text = blockText(block)
  const blankLines = (length: number) => Array.from({ length }, () => block.copy())
  // a word processor on the web copies empty lines as breaks between its paragraphs
  if (/^\n+$/.test(text)) return blankLines(text.length)
  const parts: Node[] = []
  let start = 0
  for (const { 0: gap, index } of text.matchAll(EMPTY_LINES)) {
    parts.push(block.cut(start, index), ...blankLines(gap.split('\n').length - 2))
    start = index + gap.length
  }
  return [...parts, block.cut(start)]
}

function cleanNode(node: Node, isParted: boolean): Node {
  const { type, attrs } = node
  const marks = node.marks.flatMap(withoutPlainColor)
  if (node.isLeaf) return node.mark(marks)
  const content = withoutSpacing(cleanEach(withoutBlanks(node), isParted))
  // it would begin a chapter without a name
  if (type.name === 'heading' && content.size === 0) return type.schema.nodes.paragraph!.create()
  const cleaned = isTableCellType(type.name) ? cleanCell(attrs) : cleanLine(node, content)
  return type.create(cleaned, content, marks)
}

/**
 * Word processors and web pages also align running text, which follows the writer's settings here. The lines of verse
 * and addresses begin below each other, whatever the indent of prose.
 */
function cleanLine({ type, attrs, textContent }: Node, { content }: Fragment): Attrs {
  const { textAlign } = attrs
  const isVerse = type.name === 'paragraph' && content.some(({ type }) => type.name === 'hardBreak')
  const isRunning =
    textAlign && ['justify', startsAtTheRight(textContent) ? 'right' : 'left'].includes(textAlign)
  return {
    ...attrs,
    ...(isRunning && { textAlign: null }),
    ...(isVerse && { firstLineIndent: 'flush' }),
  }
}

/** Text of a dark theme can't be read on the light grey of a web page. */
const cleanCell = (attrs: Attrs): Attrs =>
  isPlainColor(attrs.cellBackground) ? { ...attrs, cellBackground: null } : attrs

/**
 * Web pages and word processors end paragraphs and code with a break or with non-breaking spaces, which they don't
 * show. In an empty paragraph these only keep the line open. An indent at the start is one that paragraphs have by
 * themselves.
 */
function withoutBlanks(block: Node): Fragment {
  const { type, content } = block
  if (!type.isTextblock) return content
  const text = blockText(block)
  const [indent = ''] = (!type.spec.code && TYPED_INDENT.exec(text)) || []
  const [filler] = FILLER.exec(text)!
  return content.cut(indent.length, text.length - filler.length)
}

/** Removes black and white from text: one of them is invisible in any theme, and typing would go on in it. */
function withoutPlainColor(mark: Mark): Mark[] {
  if (mark.type.name !== 'textStyle' || !isPlainColor(mark.attrs.color)) return [mark]
  const attrs = { ...mark.attrs, color: null }
  return Object.values(attrs).some(Boolean) ? [mark.type.create(attrs)] : []
}
