import { withQuestionMarks } from '@shared/prose/words-and-sentences'
import type { Node } from '@tiptap/pm/model'
import { blockText } from '../blocks/block-text'
import type { DocumentRange } from '../blocks/changed-ranges'

const sentences = new Intl.Segmenter(undefined, { granularity: 'sentence' })

/** The whole sentences that a selection touches in the text block at `blockPosition`; null for a block of one. */
export function findFocusSentenceRange(
  doc: Node,
  blockPosition: number,
  selectionFrom: number,
  selectionTo: number,
): DocumentRange | null {
  const block = doc.nodeAt(blockPosition)
  if (!block) return null
  const start = blockPosition + 1
  const text = blockText(block)
  const segments = sentences.segment(withQuestionMarks(text))
  const sentenceAt = (position: number) =>
    segments.containing(Math.max(0, Math.min(position - start, text.length - 1)))
  const first = sentenceAt(selectionFrom)
  const last = sentenceAt(Math.max(selectionFrom, selectionTo - 1))
  if (!first || !last || first.segment.length === text.length) return null
  return { from: start + first.index, to: start + last.index + last.segment.length }
}
