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
  const selected = selection.empty ? { from: selection.from, to: end } : wordsIn(doc, selection)
  if (!selected) return { problem: 'editor.splitSegment.notCut' }
  const begun = beforeWord(doc.resolve(selected.from))
  const { from } = withoutEdgeSpaces(doc, { from: begun, to: end })
  const to = afterWord(doc.resolve(selected.to))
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

/** The first letters of a word, with the quotation marks before them, and with the dash that begins the line. */
const BEGUN_WORD = /(?:^[^\p{L}\p{N}\ufffc]*|(?<!\S)«\s)?[\p{L}\p{M}\p{N}\p{Ps}\p{Pi}\p{Pf}"'¿¡]*$/u
const WITHIN_WORD = /[\p{L}\p{M}\p{N}]$/u
const REST_OF_WORD = /^[\p{L}\p{M}\p{N}'’]+/u
/** German speeches end with the mark that begins those of others, and French signs have a space before them. */
const CLOSING_SIGNS = /^(?:[\p{Pe}\p{Pf}\p{Po}]|\p{Pi}(?=[\s\p{P}]|$)|\s[»?!;:](?=[\s,]|$))+/u

/** No cut tears a word, or takes its full stop: the mouse often misses the first letter of a scene, and the last sign. */
function beforeWord(place: ResolvedPos): number {
  const [before, after] = textAround(place)
  if (REST_OF_WORD.test(after)) return place.pos - lengthOf(BEGUN_WORD, before)
  return WITHIN_WORD.test(before) ? afterWord(place) : place.pos
}

function afterWord(place: ResolvedPos): number {
  const [before, after] = textAround(place)
  const rest = WITHIN_WORD.test(before) ? lengthOf(REST_OF_WORD, after) : 0
  return place.pos + rest + lengthOf(CLOSING_SIGNS, after.slice(rest))
}

const lengthOf = (part: RegExp, text: string) => part.exec(text)?.[0].length ?? 0

function textAround({ parent, parentOffset }: ResolvedPos): readonly [string, string] {
  const text = parent.isTextblock ? blockText(parent) : ''
  return [text.slice(0, parentOffset), text.slice(parentOffset)]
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
