import { withoutEdgeSpaces } from '@pages/editor/extensions/blocks/block-text'
import { endOfTitle } from '@pages/editor/extensions/title/title-block'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { NEW_SEGMENT_MENTION_PLACEHOLDER_ID } from '@shared/content/new-segment-mention'
import type { RichContentNode } from '@shared/content/rich-content'
import { Fragment, type Node } from '@tiptap/pm/model'
import { type EditorState, Selection } from '@tiptap/pm/state'
import { Transform } from '@tiptap/pm/transform'
import { hasDocumentContent } from '../saves/document-content'

export type SplitPlan = {
  /** What stays, what goes, and what stays with a mention of the new segment where the text was. */
  readonly leftDescription: RichContentNode
  readonly rightDescription: RichContentNode
  readonly finalSourceDescription?: RichContentNode
}

export type SplitOutcome = SplitPlan | { readonly problem: PlainTextKey }

/** Computes the two texts after a split at the caret, or around the selection. The editor is not changed. */
export const planSplit = (state: EditorState, name?: string): SplitOutcome =>
  state.selection.empty ? splitAtCursor(state) : splitSelection(state, name)

export function splitAtCursor({ doc, selection }: EditorState): SplitOutcome {
  const { from } = selection
  if (from <= endOfTitle(doc) || from >= Selection.atEnd(doc).from) {
    return { problem: 'editor.splitSegment.misplacedCursor' }
  }
  const right = cutOut(doc, from, doc.content.size)
  if (!hasDocumentContent(right)) return { problem: 'editor.splitSegment.nothingToMove' }
  const left = new Transform(doc).delete(endOfLeftPart(doc, from), doc.content.size).doc
  return { leftDescription: left.toJSON(), rightDescription: right.toJSON() }
}

/** If nothing of the block before the caret would remain, the first text still ends with an empty line. */
function endOfLeftPart(doc: Node, caret: number): number {
  const border = doc.resolve(outOfBlocks(doc, caret, 'start'))
  const { depth, nodeBefore } = border
  const hasLineBefore = border.pos > endOfTitle(doc) && nodeBefore?.isTextblock
  return hasLineBefore || (depth > 0 && nodeBefore) ? border.pos : caret
}

/** Moves a position out of all blocks that begin or end there, except cells of a table. */
function outOfBlocks(doc: Node, place: number, edge: 'start' | 'end'): number {
  const { depth, parent, pos } = doc.resolve(place)
  const isAtEdge = pos === doc.resolve(pos)[edge]()
  if (depth === 0 || !isAtEdge || parent.type.spec.isolating) return place
  return outOfBlocks(doc, edge === 'start' ? place - 1 : place + 1, edge)
}

export function splitSelection(state: EditorState, name?: string): SplitOutcome {
  const { doc, schema, selection } = state
  const start = Math.max(selection.from, endOfTitle(doc))
  if (start >= selection.to) return { problem: 'editor.splitSegment.notCut' }
  const { from, to } = withoutEdgeSpaces(doc, { from: start, to: selection.to })
  const right = cutOut(doc, from, to)
  if (!hasDocumentContent(right)) return { problem: 'editor.splitSegment.nothingToMove' }
  const mention = schema.nodes.entityMention?.create({
    entityType: 'segment',
    entityId: NEW_SEGMENT_MENTION_PLACEHOLDER_ID,
    labelSnapshot: name?.trim() || 'New Segment',
  })
  if (!mention) return { problem: 'editor.splitSegment.notCut' }
  return {
    leftDescription: new Transform(doc).deleteRange(from, to).doc.toJSON(),
    rightDescription: right.toJSON(),
    finalSourceDescription: state.tr.replaceRangeWith(from, to, mention).doc.toJSON(),
  }
}

/** Cuts a part out as a document. Half a quotation or list is a valid one. */
function cutOut(doc: Node, from: number, to: number): Node {
  const start = doc.resolve(from)
  const isWithinBlock = start.parent.isTextblock && start.sameParent(doc.resolve(to))
  if (!isWithinBlock) return filled(doc.cut(outOfBlocks(doc, from, 'end'), to))
  const words = doc.slice(from, to).content
  return doc.copy(Fragment.from(doc.type.schema.nodes.paragraph!.create(null, words)))
}

/** Adds required content that was cut off, such as the paragraph of a table cell. */
function filled(node: Node): Node {
  if (node.isTextblock || node.isLeaf) return node
  return node.type.createAndFill(node.attrs, node.children.map(filled)) ?? node
}
