import type { Transaction } from '@main/db/database'
import { noteEditorAnchorsTable as anchors } from '@shared/db/schemas/note'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, ne } from 'drizzle-orm'
import { linkNoteToEntity, unlinkNoteFromEntity } from './change-notes'

export type Anchor = Pick<
  typeof anchors.$inferSelect,
  'id' | 'note_id' | 'owner_type' | 'owner_id' | 'anchor_type' | 'block_id'
>

/** Ties a note to the same passage in another document. It stays attached to the first where it has other passages. */
export function moveAnchor(transaction: Transaction, anchor: Anchor, owner: DocumentOwner): void {
  const { id, note_id, owner_type, owner_id } = anchor
  const isNoteAt = (type: Anchor['owner_type'], id: number) =>
    and(eq(anchors.note_id, note_id), eq(anchors.owner_type, type), eq(anchors.owner_id, id))
  const isThere = transaction
    .select({ id: anchors.id })
    .from(anchors)
    .where(
      and(
        isNoteAt(owner.type, owner.id),
        eq(anchors.anchor_type, anchor.anchor_type),
        eq(anchors.block_id, anchor.block_id),
      ),
    )
    .get()
  // a document has one anchor for a note in each of its blocks
  if (isThere) return
  transaction
    .update(anchors)
    .set({ owner_type: owner.type, owner_id: owner.id })
    .where(eq(anchors.id, id))
    .run()
  linkNoteToEntity(note_id, owner.type, owner.id)
  const hasOthers = transaction
    .select({ id: anchors.id })
    .from(anchors)
    .where(and(isNoteAt(owner_type, owner_id), ne(anchors.id, id)))
    .get()
  if (!hasOthers) unlinkNoteFromEntity(note_id, owner_type, owner_id)
}
