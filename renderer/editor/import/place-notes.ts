import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentMark, RichContentNode } from '@shared/content/rich-content'

export type Blocks = readonly RichContentNode[]
type Pieces = readonly Blocks[]

/** A text has its notes at the end. When it is cut, moves each one to the end of the piece that refers to it. */
export const placeNotes = (pieces: Pieces, numbersIn = linkedNumbersIn): Pieces =>
  placeNoteList(pieces, numbersIn) ?? placeDefinitions(pieces)

/** The notes of a Word file are one numbered list. Its numbering continues from piece to piece. */
function placeNoteList(pieces: Pieces, numbersIn: typeof linkedNumbersIn): Pieces | undefined {
  const list = pieces.at(-1)?.at(-1)
  if (list?.type !== 'orderedList') return undefined
  const notes = list.content ?? []
  const before = firstNumber(list) - 1
  let placedCount = 0
  const placed = withoutEnd(pieces, 1).map(piece => {
    const start = placedCount
    placedCount = Math.max(start, ...piece.flatMap(numbersIn).map(number => number - before))
    const attrs = { ...list.attrs, start: before + start + 1, blockId: crypto.randomUUID() }
    const content = notes.slice(start, placedCount)
    return content.length > 0 ? [...piece, { ...list, attrs, content }] : piece
  })
  // Any other list at the end is the writer's own.
  return placedCount === notes.length ? placed : undefined
}

const withoutEnd = (pieces: Pieces, count: number): Pieces =>
  pieces.with(-1, pieces.at(-1)!.slice(0, pieces.at(-1)!.length - count))

const isNoteLink = ({ attrs }: RichContentMark) => /^#(foot|end)note-\d/.test(String(attrs?.href))

/** The numbers of linked references such as "[12]". Without a link, the same text is the writer's own. */
function linkedNumbersIn({ text, marks = [], content = [] }: RichContentNode): readonly number[] {
  if (!text) return content.flatMap(linkedNumbersIn)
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

const hasNoteLink = (block: RichContentNode) => linkedNumbersIn(block).length > 0

/** The numbers of references in a stored text, where two that follow each other are one piece of text. */
export function plainNumbersIn(node: RichContentNode): readonly number[] {
  const { text, content = [] } = node
  if (!text) return content.flatMap(plainNumbersIn)
  const isPlain = isRaised(node) && /^(\[\d+\])+$/.test(text) && !hasNoteLink(node)
  return isPlain ? text.match(/\d+/g)!.map(Number) : []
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
function placeDefinitions(pieces: Pieces): Pieces {
  const last = pieces.at(-1) ?? []
  let waiting = last.slice(last.findLastIndex(block => !labelOf(block)) + 1)
  if (waiting.length === 0) return pieces
  const placed = withoutEnd(pieces, waiting.length).map(piece => {
    const text = richContentToPlainText(piece, 'asWritten')
    // each chapter may count its notes from 1, and have them at its end
    const own = piece.map(labelOf)
    const isDue = (note: RichContentNode) =>
      text.includes(labelOf(note)!) && !own.includes(labelOf(note))
    const due = waiting.filter(isDue)
    waiting = waiting.filter(note => !isDue(note))
    return [...piece, ...due]
  })
  return placed.with(-1, [...placed.at(-1)!, ...waiting])
}
