import { richContentToPlainText } from '@shared/content/plain-text'
import type { RichContentNode } from '@shared/content/rich-content'

export type Blocks = readonly RichContentNode[]
type IsBorder = (block: RichContentNode) => boolean

/** Files keep their notes at the end. This moves each to the end of the piece that refers to it. */
export const placeNotes = (blocks: Blocks, isBorder: IsBorder): Blocks =>
  placeNoteList(blocks, isBorder) ?? placeDefinitions(blocks, isBorder)

/** The notes of a Word file are a numbered list, which goes on counting from piece to piece. */
function placeNoteList(blocks: Blocks, isBorder: IsBorder): Blocks | undefined {
  const list = blocks.at(-1)
  if (list?.type !== 'orderedList' || Number(list.attrs?.start ?? 1) > 1) return undefined
  const notes = list.content ?? []
  let placedCount = 0
  let isEachPieceCountedAnew = false
  const placed = behindEachPiece(blocks.slice(0, -1), isBorder, piece => {
    const start = placedCount
    const references = piece.flatMap(referencesIn).filter(number => number <= notes.length)
    isEachPieceCountedAnew ||= references.some(number => number <= start)
    placedCount = Math.max(start, ...references)
    const attrs = { ...list.attrs, start: start + 1, blockId: crypto.randomUUID() }
    const content = notes.slice(start, placedCount)
    return content.length > 0 ? [{ ...list, attrs, content }] : []
  })
  // Any other list at the end is the writer's own, or has the notes of the last chapter of our own files.
  return placedCount === notes.length && !isEachPieceCountedAnew ? placed : undefined
}

/** The converter writes them as "[12]", in superscript. */
function referencesIn(node: RichContentNode): readonly number[] {
  const { text, content = [] } = node
  if (!text) return content.flatMap(referencesIn)
  if (!isRaised(node)) return []
  return Array.from(text.matchAll(/\[(\d+)\]/g), ([, number]) => Number(number))
}

const isRaised = ({ marks = [] }: RichContentNode) =>
  marks.some(({ type }) => type === 'superscript')

/** Parts the words of a heading from the marks of its notes: "[12]" of a Word file, "[^sea]" of Markdown. */
export function takeReferences(heading: Blocks) {
  const isReference = (node: RichContentNode) =>
    /^\[\^.+\]$/.test(node.text ?? '') || (isRaised(node) && /^\[\d+\]$/.test(node.text ?? ''))
  const pieces = heading.flatMap(node =>
    node.text ? node.text.split(/(\[\^[^\]]+\])/).map(text => ({ ...node, text })) : [node],
  )
  return {
    words: pieces.filter(piece => !isReference(piece)),
    references: pieces.filter(isReference),
  }
}

/** Those of a Markdown file are paragraphs such as "[^sea]: A bay.", for the reference "[^sea]". */
function placeDefinitions(blocks: Blocks, isBorder: IsBorder): Blocks {
  const labelOf = (block: RichContentNode) =>
    /^\[\^[^\]]+\](?=:)/.exec(richContentToPlainText(block))?.[0]
  const end = blocks.findLastIndex(block => !labelOf(block)) + 1
  let waiting = blocks.slice(end)
  if (waiting.length === 0) return blocks
  const placed = behindEachPiece(blocks.slice(0, end), isBorder, piece => {
    const text = richContentToPlainText(piece)
    const isDue = (note: RichContentNode) => text.includes(labelOf(note)!)
    const due = waiting.filter(isDue)
    waiting = waiting.filter(note => !isDue(note))
    return due
  })
  return [...placed, ...waiting]
}

function behindEachPiece(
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
