import { withCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { deriveNoteLabel } from '@shared/content/note-label'
import { deserialize } from '@shared/content/rich-content'

type StoredNote = { readonly id: number; readonly content: string | null }

/** What stored notes are called, with the names that their mentions have today, which are read once for all notes. */
export function currentNoteLabels(
  projectId: number,
  notes: readonly StoredNote[],
): ReadonlyMap<number, string> {
  const stored = { type: 'doc', content: notes.map(({ content }) => deserialize(content)) }
  const { content } = withCurrentNames(getDb(), projectId, stored)
  return new Map(notes.map(({ id }, at) => [id, deriveNoteLabel(content[at], id)]))
}
