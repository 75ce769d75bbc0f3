import { blockText, withoutEdgeSpaces } from '@pages/editor/extensions/blocks/block-text'
import type { DocumentRange } from '@pages/editor/extensions/blocks/changed-ranges'
import { endOfTitle } from '@pages/editor/extensions/title/title-block'
import { placeNotes, plainNumbersIn } from '@pages/editor/import/place-notes'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { NEW_SEGMENT_MENTION_PLACEHOLDER_ID } from '@shared/content/new-segment-mention'
import type { RichContentNode } from '@shared/content/rich-content'
import { Fragment, type Node, type ResolvedPos } from '@tiptap/pm/model'
import { type EditorState, Selection } from '@tiptap/pm/state'
import { Transform } from '@tiptap/pm/transform'
import { hasDocumentContent } from '../saves/document-content'

export type SplitPlan = {
  /** What stays, and what goes. */
  readonly leftDescription: RichContentNode
  readonly rightDescription: RichContentNode
  /** What follows a selection in a segment. */
  readonly restDescription?: RichContentNode
}

export type SplitOutcome = SplitPlan | { readonly problem: PlainTextKey }

/**
 * Cuts a segment at the caret, or before and after the selection. The texts follow each other, so the book reads as
 * before. The editor is not changed.
 */
export function planSplit({ doc, selection }: EditorState): SplitOutcome {
  const end = doc.content.size
  const isMisplaced =
    selection.from <= endOfTitle(doc) || selection.from >= Selection.atEnd(doc).from
  if (selection.empty && isMisplaced) return { problem: 'editor.splitSegment.misplacedCursor' }
  const selected = selection.empty
    ? { from: beforeWord(selection.$from), to: end }
    : wordsIn(doc, selection)
  if (!selected) return { problem: 'editor.splitSegment.notCut' }
  const { from, to } = selected
  const right = cutOut(doc, from, to)
  if (!hasDocumentContent(right)) return { problem: 'editor.splitSegment.nothingToMove' }
  const rest = cutOut(doc, withoutEdgeSpaces(doc, { from: to, to: end }).from, end)
  const left = new Transform(doc).delete(endOfLeftPart(doc, from), end).doc
  const parts = hasDocumentContent(rest) ? [left, right, rest] : [left, cutOut(doc, from, end)]
  const [leftDescription, rightDescription, restDescription] = withOwnNotes(parts)
  return {
    leftDescription: leftDescription!,
    rightDescription: rightDescription!,
    ...(restDescription && { restDescription }),
  }
}

/** The notes at the end of a text go with the words that refer to them, unless they alone are moved. */
function withOwnNotes(parts: readonly Node[]): readonly RichContentNode[] {
  const documents = parts.map((part): RichContentNode => part.toJSON())
  const placed = placeNotes(
    documents.map(({ content = [] }) => content),
    plainNumbersIn,
  )
  if (placed[1]!.length === 0) return documents
  return placed.filter(content => content.length > 0).map(content => ({ type: 'doc', content }))
}

/** What stands before a caret within a word: its first letters and quotation marks, and a dash that begins the line. */
const BEGUN_WORD = /(?:^[^\p{L}\p{N}\ufffc]*)?[\p{L}\p{M}\p{N}\p{Ps}\p{Pi}\p{Pf}"'¿¡]*$/u

/** A word is never torn: a right click on the first one of a scene seldom meets the place before its first letter. */
function beforeWord({ parent, parentOffset, pos }: ResolvedPos): number {
  const text = parent.isTextblock ? blockText(parent) : ''
  if (!/^[\p{L}\p{M}\p{N}]/u.test(text.slice(parentOffset))) return pos
  return pos - BEGUN_WORD.exec(text.slice(0, parentOffset))![0].length
}

/** The selection without the title, the spaces at its ends, and a block that it only touches. */
function wordsIn(doc: Node, selection: Selection): DocumentRange | undefined {
  const start = Math.max(selection.from, endOfTitle(doc))
  const end = outOfBlocks(doc, selection.to, 'start')
  return start < end ? withoutEdgeSpaces(doc, { from: start, to: end }) : undefined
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

/** Takes the selection out of a concept, with a mention of the new segment in its place. */
export function takeSelection(
  { doc, schema, selection, tr }: EditorState,
  name?: string,
): SplitOutcome {
  const selected = wordsIn(doc, selection)
  const mention = schema.nodes.entityMention?.create({
    entityType: 'segment',
    entityId: NEW_SEGMENT_MENTION_PLACEHOLDER_ID,
    labelSnapshot: name?.trim() || 'New Segment',
  })
  // a mention would break a fold whose summary it stands in
  const isHeld = selected && doc.resolve(selected.from).parent.type.isInGroup('unsplittable')
  if (!selected || !mention || isHeld) return { problem: 'editor.splitSegment.notCut' }
  const { from, to } = selected
  const right = takeOut(doc, from, to)
  if (!hasDocumentContent(right)) return { problem: 'editor.splitSegment.nothingToMove' }
  return {
    leftDescription: tr.replaceRangeWith(from, to, mention).doc.toJSON(),
    rightDescription: right.toJSON(),
  }
}

/** Cuts a part out as a document. Half a quotation or list is a valid one; half a paragraph has no drop cap. */
function cutOut(doc: Node, from: number, to: number): Node {
  const start = doc.resolve(outOfBlocks(doc, from, 'end'))
  const part = filled(doc.cut(start.pos, to))
  return start.depth === 1 && start.parentOffset > 0 && start.parent.attrs.dropCapLines
    ? new Transform(part).setNodeAttribute(0, 'dropCapLines', null).doc
    : part
}

/** Words from within a heading or a list are a plain paragraph. */
function takeOut(doc: Node, from: number, to: number): Node {
  const start = doc.resolve(from)
  const isWithinBlock = start.parent.isTextblock && start.sameParent(doc.resolve(to))
  if (!isWithinBlock) return cutOut(doc, from, to)
  const words = doc.slice(from, to).content
  return doc.copy(Fragment.from(doc.type.schema.nodes.paragraph!.create(null, words)))
}

/** Adds required content that was cut off, such as the paragraph of a table cell. */
function filled(node: Node): Node {
  if (node.isTextblock || node.isLeaf) return node
  return node.type.createAndFill(node.attrs, node.children.map(filled)) ?? node
}
