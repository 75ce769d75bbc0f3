import type { Transaction } from '@main/db/database'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { anchorMarksIn, isMarkOfAnchor, withoutAnchorIds } from '@shared/planning/anchor-marks'
import { linkNoteToEntity } from './change-notes'
import { moveAnchor } from './move-anchor'
import { createNoteEditorAnchor, listAnchors } from './note-anchors'

type Anchor = ReturnType<typeof listAnchors>[number]

/**
 * Lets notes follow their passages when text moves to a new segment. Store `document` as that
 * segment's text, then call `moveAnchorsTo`. A passage that is cut in two keeps its note on both sides.
 */
export function splitAnchors(
  projectId: number,
  owner: DocumentOwner,
  keptText: RichContentNode,
  movedText: RichContentNode,
) {
  const anchors = listAnchors(projectId, owner.type, owner.id)
  const moved = anchorsIn(movedText, anchors)
  const kept = anchorsIn(keptText, anchors)
  const cutIds = moved.filter(anchor => kept.includes(anchor)).map(({ id }) => id)

  function moveAnchorsTo(transaction: Transaction, segmentId: number): void {
    for (const anchor of moved) {
      if (kept.includes(anchor)) copyAnchor(anchor, segmentId)
      else moveAnchor(transaction, anchor, { type: 'segment', id: segmentId })
    }
  }
  // The copies get their ids only once the segment exists.
  return { document: withoutAnchorIds(movedText, cutIds), moveAnchorsTo }
}

function anchorsIn(document: RichContentNode, anchors: readonly Anchor[]) {
  const marks = anchorMarksIn(document)
  return anchors.filter(anchor => marks.some(mark => isMarkOfAnchor(mark, anchor)))
}

function copyAnchor(anchor: Anchor, segmentId: number): void {
  linkNoteToEntity(anchor.note_id, 'segment', segmentId)
  createNoteEditorAnchor({
    projectId: anchor.project_id,
    ownerType: 'segment',
    ownerId: segmentId,
    noteId: anchor.note_id,
    anchorType: anchor.anchor_type,
    blockId: anchor.block_id,
    selectedText: anchor.selected_text,
  })
}
