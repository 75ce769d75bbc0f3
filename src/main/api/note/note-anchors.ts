import { getDb, inTransaction } from '@main/db/database'
import { queueReadableBackupForNoteUsage } from '@main/readable-backup/queue-documents'
import type { DocumentKind } from '@shared/content/rich-content'
import { now } from '@shared/db/columns'
import { noteEditorAnchorsTable as anchors } from '@shared/db/schemas/note'
import type { AppNote, NoteEditorAnchor } from '@shared/planning/note-record'
import { and, asc, eq } from 'drizzle-orm'
import { getLiveNotesByIds, getNoteById } from './get-notes'

export type NewNoteAnchor = {
  readonly projectId: number
  readonly ownerType: DocumentKind
  readonly ownerId: number
  readonly noteId: number
  readonly anchorType: string
  readonly blockId: string
  readonly selectedText?: string | null
}

/** Anchoring a note in the same block again keeps the anchor and replaces its text. */
export function createNoteEditorAnchor(input: NewNoteAnchor): NoteEditorAnchor {
  const { projectId, noteId } = input
  const selected_text = input.selectedText || null
  return inTransaction(transaction => {
    const note = getNoteById(noteId)
    if (note.project_id !== projectId) {
      throw new Error(
        `Cannot anchor note ${noteId} from project ${note.project_id} in project ${projectId}`,
      )
    }
    const { project_id, owner_type, owner_id, note_id, anchor_type, block_id } = anchors
    const row = transaction
      .insert(anchors)
      .values({
        project_id: projectId,
        owner_type: input.ownerType,
        owner_id: input.ownerId,
        note_id: noteId,
        anchor_type: input.anchorType,
        block_id: input.blockId,
        selected_text,
      })
      .onConflictDoUpdate({
        target: [project_id, owner_type, owner_id, note_id, anchor_type, block_id],
        set: { selected_text, updated_at: now },
      })
      .returning()
      .get()
    queueReadableBackupForNoteUsage(noteId)
    return toAnchor(row, note)
  })
}

/** The anchors of one document, those of notes in the trash included, oldest first. */
export function listAnchors(projectId: number, ownerType: DocumentKind, ownerId: number) {
  const { project_id, owner_type, owner_id } = anchors
  return getDb()
    .select()
    .from(anchors)
    .where(and(eq(project_id, projectId), eq(owner_type, ownerType), eq(owner_id, ownerId)))
    .orderBy(asc(anchors.created_at), asc(anchors.id))
    .all()
}

/** Those whose notes are live. */
export function getNoteEditorAnchors(
  projectId: number,
  ownerType: DocumentKind,
  ownerId: number,
): NoteEditorAnchor[] {
  const rows = listAnchors(projectId, ownerType, ownerId)
  const live = getLiveNotesByIds(rows.map(({ note_id }) => note_id))
  const notes = new Map(live.map(note => [note.id, note]))
  return rows.flatMap(row => {
    const note = notes.get(row.note_id)
    return note?.project_id === projectId ? [toAnchor(row, note)] : []
  })
}

export function deleteNoteEditorAnchor(id: number): void {
  const deleted = inTransaction(transaction =>
    transaction.delete(anchors).where(eq(anchors.id, id)).returning().get(),
  )
  if (deleted) queueReadableBackupForNoteUsage(deleted.note_id)
}

function toAnchor(row: typeof anchors.$inferSelect, note: AppNote): NoteEditorAnchor {
  return {
    ...row,
    created_at: row.created_at.toISOString(),
    updated_at: row.updated_at.toISOString(),
    note,
  }
}
