import { isDeepStrictEqual } from 'node:util'
import { updateLinks } from '@main/api/derived-data/refresh-derived-data'
import { inTransaction } from '@main/db/database'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { normalizeHexColor } from '@shared/colors/hex-color'
import { normalizeEntityMentions } from '@shared/content/entity-mentions'
import { deriveNoteLabel } from '@shared/content/note-label'
import { deserialize } from '@shared/content/rich-content'
import { notesTable } from '@shared/db/schemas/note'
import type { AppNote, NoteUpdate } from '@shared/planning/note-record'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getNoteById } from './get-notes'

/** An update that changes nothing writes nothing. */
export function updateNote(id: number, update: NoteUpdate): AppNote {
  return inTransaction(transaction => {
    const stored = getNoteById(id)
    const changes = findChanges(stored, update)
    if (Object.keys(changes).length === 0) return stored
    transaction.update(notesTable).set(changes).where(eq(notesTable.id, id)).run()
    const note = getNoteById(id)
    if (changes.content) {
      updateLinks(transaction, note.project_id, { type: 'note', id }, note.content)
    }
    touchProjectInDatabase(note.project_id, transaction)
    const labelOf = ({ content }: AppNote) => deriveNoteLabel(content, 'asWritten', id)
    const isRenamed = labelOf(note) !== labelOf(stored)
    queueReadableBackupDocument({ type: 'note', id }, { isRenamed })
    return note
  })
}

function findChanges(stored: AppNote, { content, completed, color }: NoteUpdate) {
  const changes: { content?: string; completed?: boolean; color?: string | null } = {}
  if (content !== undefined) {
    const text = JSON.stringify(normalizeEntityMentions(content))
    // Compared as values: the order of keys is no change.
    if (!isDeepStrictEqual(deserialize(text), stored.content)) changes.content = text
  }
  if (completed !== undefined && completed !== stored.completed) changes.completed = completed
  if (color !== undefined && toNoteColor(color) !== stored.color) changes.color = toNoteColor(color)
  return changes
}

function toNoteColor(color: string | null): string | null {
  if (color === null) return null
  const hex = normalizeHexColor(color)
  if (!hex) throw new Error('Note color must be a valid hex color.')
  return hex
}
