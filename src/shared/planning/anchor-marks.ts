import {
  attributesOf,
  childrenOf,
  isLooseNode,
  type RichContentAttributes,
  type RichContentMark,
  type RichContentNode,
} from '../content/rich-content'
import type { NoteEditorAnchor } from './note-record'

type AnchorIdentity = Pick<NoteEditorAnchor, 'id' | 'note_id'>

/** A `noteAnchor` mark names its anchor by id; without one it stands for any anchor of its note. */
export function isMarkOfAnchor(attributes: RichContentAttributes, anchor: AnchorIdentity): boolean {
  const { anchorId, noteId } = attributes
  return typeof anchorId === 'number' ? anchorId === anchor.id : noteId === anchor.note_id
}

/** The attributes of every `noteAnchor` mark in a document. Other computers may have sent one with faults. */
export function anchorMarksIn(node: unknown): RichContentAttributes[] {
  if (!isLooseNode(node)) return []
  const marks = Array.isArray(node.marks) ? node.marks.filter(isLooseNode) : []
  const own = marks.filter(({ type }) => type === 'noteAnchor').map(attributesOf)
  return [...own, ...childrenOf(node).flatMap(anchorMarksIn)]
}

/** The document with the marks of these anchors naming their notes only. */
export const withoutAnchorIds = (document: RichContentNode, ids: readonly number[]) =>
  withAnchorMarks(document, mark =>
    ids.includes(mark.attrs?.anchorId as number)
      ? { ...mark, attrs: { ...mark.attrs, anchorId: null } }
      : mark,
  )

/** The text for a copy of a document: notes stay with the original. */
export const withoutAnchorMarks = (document: RichContentNode) => withAnchorMarks(document, () => [])

function withAnchorMarks(
  node: RichContentNode,
  change: (mark: RichContentMark) => RichContentMark | [],
): RichContentNode {
  const marks = node.marks?.flatMap(mark => (mark.type === 'noteAnchor' ? change(mark) : mark))
  const content = node.content?.map(child => withAnchorMarks(child, change))
  return { ...node, ...(marks && { marks }), ...(content && { content }) }
}
