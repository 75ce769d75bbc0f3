import { isDeepStrictEqual } from 'node:util'
import { updateLinks } from '@main/api/derived-data/refresh-derived-data'
import { releaseHistoryImageFiles } from '@main/api/image/release-image-files'
import { inTransaction } from '@main/db/database'
import { getImageReferences } from '@main/document-history/image-references'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { getProjectDirSync } from '@main/storage/setup-record'
import { runPostCommitSideEffects } from '@main/utils/post-commit'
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
export async function updateNote(id: number, update: NoteUpdate): Promise<AppNote> {
  const { note, removedImages } = inTransaction(transaction => {
    const stored = getNoteById(id)
    const changes = findChanges(stored, update)
    if (Object.keys(changes).length === 0) return { note: stored, removedImages: [] }
    transaction.update(notesTable).set(changes).where(eq(notesTable.id, id)).run()
    const note = getNoteById(id)
    if (changes.content) {
      updateLinks(transaction, note.project_id, { type: 'note', id }, note.content)
    }
    touchProjectInDatabase(note.project_id, transaction)
    const isRenamed = deriveNoteLabel(note.content, id) !== deriveNoteLabel(stored.content, id)
    queueReadableBackupDocument({ type: 'note', id }, { isRenamed })
    return { note, removedImages: findRemovedImages(stored, note) }
  })
  if (removedImages.length > 0) {
    await runPostCommitSideEffects('updateNote', [
      () => inTransaction(tx => releaseHistoryImageFiles(tx, removedImages, getProjectDirSync())),
    ])
  }
  return note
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

/** The files of a deleted image are kept for as long as a note shows them. */
function findRemovedImages(before: AppNote, after: AppNote): string[] {
  const imagesOf = ({ content }: AppNote) => getImageReferences(JSON.stringify(content))
  const kept = imagesOf(after)
  return imagesOf(before).filter(reference => !kept.includes(reference))
}
