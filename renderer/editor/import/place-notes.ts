import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentMark, RichContentNode } from '@shared/content/rich-content'

export type Blocks = readonly RichContentNode[]
type IsBorder = (block: RichContentNode) => boolean

/** Files have their notes at the end. Moves each one to the end of the part that refers to it. */
export const placeNotes = (blocks: Blocks, isBorder: IsBorder): Blocks =>
  placeNoteList(blocks, isBorder) ?? placeDefinitions(blocks, isBorder)

/** The notes of a Word file are one numbered list. Its numbering continues from part to part. */
function placeNoteList(blocks: Blocks, isBorder: IsBorder): Blocks | undefined {
  const list = blocks.at(-1)
  if (list?.type !== 'orderedList') return undefined
  const notes = list.content ?? []
  const before = firstNumber(list) - 1
  let placedCount = 0
  const placed = afterEachPiece(blocks.slice(0, -1), isBorder, piece => {
    const start = placedCount
    placedCount = Math.max(start, ...piece.flatMap(referencesIn).map(number => number - before))
    const attrs = { ...list.attrs, start: before + start + 1, blockId: crypto.randomUUID() }
    const content = notes.slice(start, placedCount)
    return content.length > 0 ? [{ ...list, attrs, content }] : []
  })
  // Any other list at the end is the writer's own.
  return placedCount === notes.length ? placed : undefined
}

export const isNoteAddress = (address: unknown) => /^#(foot|end)note-\d/.test(String(address))

const isNoteLink = ({ attrs }: RichContentMark) => isNoteAddress(attrs?.href)

/** The numbers of linked references such as "[12]". Without a link, the same text is the writer's own. */
function referencesIn({ text, marks = [], content = [] }: RichContentNode): readonly number[] {
  if (!text) return content.flatMap(referencesIn)
  return marks.some(isNoteLink) ? [Number(text.slice(1, -1))] : []
}

const firstNumber = ({ attrs }: RichContentNode) => Number(attrs?.start ?? 1)

/**
 * Notes that the text had before it went to Word are plain numbers, such as "[2]". The program there counts its own
 * from 1: they go on behind the highest.
 */
export function continueNoteNumbers(document: RichContentNode): RichContentNode {
  const blocks = document.content ?? []
  const list = blocks.at(-1)
  const highest = Math.max(0, ...blocks.flatMap(plainNumbersIn))
  if (highest === 0 || list?.type !== 'orderedList' || !blocks.some(hasNoteLink)) return document
  const renumber = (node: RichContentNode): RichContentNode => ({
    ...node,
    ...(node.content && { content: node.content.map(renumber) }),
    ...(node.marks?.some(isNoteLink) && { text: `[${Number(node.text?.slice(1, -1)) + highest}]` }),
  })
  const last = { ...list, attrs: { ...list.attrs, start: firstNumber(list) + highest } }
  return { ...document, content: [...blocks.slice(0, -1), last].map(renumber) }
}

const hasNoteLink = (block: RichContentNode) => referencesIn(block).length > 0

const plainNumbersIn = (node: RichContentNode): readonly number[] => {
  const { text = '', content = [] } = node
  const isPlain = isRaised(node) && /^\[\d+\]$/.test(text) && !hasNoteLink(node)
  return isPlain ? [Number(text.slice(1, -1))] : content.flatMap(plainNumbersIn)
}

/** Removes the links of references and notes, which a stored document has no targets for. */
export function finishNotes(node: RichContentNode): RichContentNode {
  const { marks, content } = node
  return {
    ...node,
    ...(marks && { marks: marks.filter(mark => !isNoteLink(mark)) }),
    ...(content && { content: content.flatMap(unquoteNote).map(finishNotes) }),
  }
}

/** Unwraps a footnote with an image, which the Markdown import has wrapped in a quotation. */
function unquoteNote(block: RichContentNode): Blocks {
  const { type, content = [] } = block
  const isNote =
    type === 'blockquote' && content.some(({ type }) => type === 'image') && labelOf(block)
  return isNote ? content : [block]
}

const isRaised = ({ marks = [] }: RichContentNode) =>
  marks.some(({ type }) => type === 'superscript')

/** Separates the text of a heading from its references to notes: "[12]" in a Word file, "[^sea]" in Markdown. */
export function takeReferences(heading: Blocks) {
  const isReference = (node: RichContentNode) =>
    /^\[\^.+\]$/.test(node.text ?? '') || (isRaised(node) && /^\[\d+\]$/.test(node.text ?? ''))
  const pieces = heading.flatMap(node =>
    node.text ? node.text.split(/(\[[^\]]+\])/).map(text => ({ ...node, text })) : [node],
  )
  return {
    words: pieces.filter(piece => !isReference(piece)),
    references: pieces.filter(isReference),
  }
}

const labelOf = (block: RichContentNode) =>
  /^\[\^[^\]]+\](?=:)/.exec(richContentToPlainText(block, 'asWritten'))?.[0]

/** The notes of a Markdown file are paragraphs such as "[^sea]: A bay.", for the reference "[^sea]". */
function placeDefinitions(blocks: Blocks, isBorder: IsBorder): Blocks {
  const end = blocks.findLastIndex(block => !labelOf(block)) + 1
  let waiting = blocks.slice(end)
  if (waiting.length === 0) return blocks
  const placed = afterEachPiece(blocks.slice(0, end), isBorder, piece => {
    const text = richContentToPlainText(piece, 'asWritten')
    // each chapter may count its notes from 1, and have them at its end
    const own = piece.map(labelOf)
    const isDue = (note: RichContentNode) =>
      text.includes(labelOf(note)!) && !own.includes(labelOf(note))
    const due = waiting.filter(isDue)
    waiting = waiting.filter(note => !isDue(note))
    return due
  })
  return [...placed, ...waiting]
}

function afterEachPiece(
  blocks: Blocks,
  isBorder: IsBorder,
  notesOf: (piece: Blocks) => Blocks,
): Blocks {
  const starts = [...blocks.keys()].filter(at => at === 0 || isBorder(blocks[at]!))
  return starts.flatMap((start, index) => {
    const piece = blocks.slice(start, starts[index + 1])
    return [...piece, ...notesOf(piece)]
  })
}
