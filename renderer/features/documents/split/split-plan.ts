import { withoutEdgeSpaces } from '@pages/editor/extensions/blocks/block-text'
import { endOfTitle } from '@pages/editor/extensions/title/title-block'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { NEW_SEGMENT_MENTION_PLACEHOLDER_ID } from '@shared/content/new-segment-mention'
import type { RichContentNode } from '@shared/content/rich-content'
import { Fragment, type Node, Slice } from '@tiptap/pm/model'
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

/** Plans how a text comes apart: after the caret, or around what is selected. The editor stays as it is. */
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

/** A caret before a heading leaves nothing of it to end with; the text still ends with a line to write in. */
function endOfLeftPart(doc: Node, caret: number): number {
  const { depth, parentOffset } = doc.resolve(caret)
  if (depth !== 1 || parentOffset > 0) return caret
  const border = caret - 1
  const hasLineBefore = border > endOfTitle(doc) && doc.resolve(border).nodeBefore?.isTextblock
  return hasLineBefore ? border : caret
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

/** A part of a document as one of its own; what was cut through is made whole again. */
function cutOut(doc: Node, from: number, to: number): Node {
  const { content, openStart, openEnd } = doc.slice(from, to)
  const empty = doc.type.createAndFill()!
  const fitted = new Transform(empty).replace(
    0,
    empty.content.size,
    new Slice(withoutCutEdge(content, openStart), openStart, openEnd),
  )
  return filled(fitted.doc)
}

/** A table that was cut at the edge of a cell keeps that cell without the paragraph it must hold. */
function filled(node: Node): Node {
  if (node.isTextblock || node.isLeaf) return node
  return node.type.createAndFill(node.attrs, node.children.map(filled)) ?? node
}

/** A caret at the end of a paragraph leaves nothing of it to begin with. */
const withoutCutEdge = (content: Fragment, openStart: number) => {
  const first = content.firstChild
  const isEmptyRest = openStart === 1 && first?.isTextblock && first.content.size === 0
  return isEmptyRest && content.childCount > 1 ? Fragment.from(content.content.slice(1)) : content
}
