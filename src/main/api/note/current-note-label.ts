import { withCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { deriveNoteLabel } from '@shared/content/note-label'
import { deserialize } from '@shared/content/rich-content'

/** What a stored note is called, with the names that its mentions have today. */
export const currentNoteLabel = (
  projectId: number,
  content: string | null,
  fallback?: number,
  maxLength?: number,
) =>
  deriveNoteLabel(withCurrentNames(getDb(), projectId, deserialize(content)), fallback, maxLength)
