import type { RichContentNode } from '@shared/content/rich-content'

/**
 * The notes of a file come as a numbered list at its end. This moves each to the end of the piece that
 * refers to it, in a list that goes on counting.
 */
export function placeNotes(
  blocks: readonly RichContentNode[],
  isBorder: (block: RichContentNode) => boolean,
): readonly RichContentNode[] {
  const list = blocks.at(-1)
  if (list?.type !== 'orderedList') return blocks
  const notes = list.content ?? []
  const placed: RichContentNode[] = []
  let placedCount = 0
  let lastReference = 0
  const endPiece = () => {
    if (lastReference <= placedCount) return
    const attrs = { ...list.attrs, start: placedCount + 1, blockId: crypto.randomUUID() }
    placed.push({ ...list, attrs, content: notes.slice(placedCount, lastReference) })
    placedCount = lastReference
  }
  for (const block of blocks.slice(0, -1)) {
    if (isBorder(block)) endPiece()
    placed.push(block)
    lastReference = Math.max(lastReference, ...referencesIn(block))
  }
  endPiece()
  // Any other list at the end is the writer's own.
  return placedCount === notes.length ? placed : blocks
}

/** The converter writes them as "[12]", in superscript. */
function referencesIn({ text, marks, content = [] }: RichContentNode): readonly number[] {
  if (!text) return content.flatMap(referencesIn)
  if (!marks?.some(({ type }) => type === 'superscript')) return []
  return Array.from(text.matchAll(/\[(\d+)\]/g), ([, number]) => Number(number))
}
