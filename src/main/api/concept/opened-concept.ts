import { getDb } from '@main/db/database'
import { openBranch } from '@main/document-history/opened-branch'
import { deserialize } from '@shared/content/rich-content'
import { conceptsTable } from '@shared/db/schemas/concept'
import { and, eq, isNull } from 'drizzle-orm'

/** A concept's row with its document and the branch that an editor's next save builds on. */
export function getOpenedConcept(id: number) {
  const concept = getDb()
    .select()
    .from(conceptsTable)
    .where(and(eq(conceptsTable.id, id), isNull(conceptsTable.deleted_at)))
    .get()
  if (!concept) throw new Error('Concept not found')
  const { opened } = openBranch(getDb(), { type: 'concept', id }, concept.description)
  return { ...concept, ...opened, description: deserialize(concept.description) }
}
