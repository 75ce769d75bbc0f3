import type { RichContentAttributes, RichContentNode } from '../content/rich-content'
import type { NoteEditorAnchor } from './note-record'

type AnchorIdentity = Pick<NoteEditorAnchor, 'id' | 'note_id'>

/** A `noteAnchor` mark names its anchor by id; without one it stands for any anchor of its note. */
export function isMarkOfAnchor(attributes: RichContentAttributes, anchor: AnchorIdentity): boolean {
  const { anchorId, noteId } = attributes
  return typeof anchorId === 'number' ? anchorId === anchor.id : noteId === anchor.note_id
}

/** The attributes of every `noteAnchor` mark in a document. */
export function anchorMarksIn(node: RichContentNode): RichContentAttributes[] {
  const own = (node.marks ?? []).filter(mark => mark.type === 'noteAnchor')
  return [...own.map(mark => mark.attrs ?? {}), ...(node.content ?? []).flatMap(anchorMarksIn)]
}

/** The document with the marks of these anchors naming their notes only. */
export function withoutAnchorIds(node: RichContentNode, ids: readonly number[]): RichContentNode {
  const marks = node.marks?.map(mark =>
    mark.type === 'noteAnchor' && ids.includes(mark.attrs?.anchorId as number)
      ? { ...mark, attrs: { ...mark.attrs, anchorId: null } }
      : mark,
  )
  const content = node.content?.map(child => withoutAnchorIds(child, ids))
  return { ...node, ...(marks && { marks }), ...(content && { content }) }
}
