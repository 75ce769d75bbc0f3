import { getDb } from '@main/db/database'
import { deriveNoteLabel } from '@shared/content/note-label'
import { deserialize } from '@shared/content/rich-content'
import { namesMentionedIn } from './current-names'

type StoredNote = { readonly id: number; readonly content: string | null }

/** What stored notes are called today. The names that they mention are read once for all of them. */
export function currentNoteLabels(
  projectId: number,
  notes: readonly StoredNote[],
  maxLength?: number,
): ReadonlyMap<number, string> {
  const content = notes.map(note => deserialize(note.content))
  const names = namesMentionedIn(getDb(), projectId, { type: 'doc', content })
  return new Map(
    notes.map(({ id }, at) => [id, deriveNoteLabel(content[at], names, id, maxLength)]),
  )
}

export const currentNoteLabel = (projectId: number, note: StoredNote, maxLength?: number): string =>
  currentNoteLabels(projectId, [note], maxLength).get(note.id)!
