/*
 * Inserts a concept together with what has to exist beside it: its first history branch, its
 * search entry and its copied attribute keys. All database steps share one transaction, so an
 * error in a later step also undoes the insert. The type is checked first and the row inserted
 * next, because the remaining steps need its id.
 */
import { prefillAttributes } from '@main/api/attribute/add-attribute'
import { upsertConceptSearchEntry } from '@main/api/derived-data/search-entry'
import { conceptTree } from '@main/api/tree/concept-tree'
import { getNextPosition } from '@main/api/tree/sibling-tree'
import { isLiveTypeOfProject } from '@main/api/types/type-rows'
import { type DatabaseReader, inTransaction } from '@main/db/database'
import { seedPrimaryHistory } from '@main/document-history/primary-history'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { titleDocument } from '@shared/content/title'
import { conceptsTable } from '@shared/db/schemas/concept'
import { and, desc, eq, isNull } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

/**
 * Also serves as the mark of a concept that has no name yet, so a name typed exactly like this is
 * treated as missing.
 */
const NEW_CONCEPT_NAME = 'New Concept'

/** An empty concept, last in its type, with the attribute keys of the newest concept of that type. */
export function createConcept(projectId: number, typeId: number | null = null, name?: string) {
  const title = name?.trim() || NEW_CONCEPT_NAME
  return inTransaction(transaction => {
    if (typeId !== null) assertConceptType(transaction, projectId, typeId)
    // This has to run before the insert, or the new concept would be found as the newest of its
    // type and be its own model.
    const modelId = typeId === null ? undefined : findNewestOfType(transaction, typeId)
    const concept = transaction
      .insert(conceptsTable)
      .values({
        project_id: projectId,
        type_id: typeId,
        name: title,
        description: JSON.stringify(titleDocument(title)),
        position: getNextPosition(transaction, conceptTree, projectId, typeId),
        editor_background_image_mode: 'studio',
      })
      .returning()
      .get()
    const owner = { type: 'concept', id: concept.id } as const
    const branch = seedPrimaryHistory(transaction, owner, concept, 'create')
    upsertConceptSearchEntry(transaction, concept, null)
    if (modelId) prefillAttributes(transaction, owner, { type: 'concept', id: modelId })
    // One that still waits for its name would leave a copy under "New Concept" behind.
    if (title !== NEW_CONCEPT_NAME) queueReadableBackupDocument(owner)
    touchProjectInDatabase(projectId, transaction)
    // The branch and head ids let the caller use this result as the base of its first save.
    return { ...concept, branchId: branch.id, headId: branch.head_id }
  })
}

/**
 * Throws for a type that is in the trash or belongs to another project; null must be handled by
 * the caller.
 */
export function assertConceptType(database: DatabaseReader, projectId: number, typeId: number) {
  if (!isLiveTypeOfProject(database, projectId, typeId)) {
    throw new Error('Concept type not found in project')
  }
}

function findNewestOfType(database: DatabaseReader, typeId: number): number | undefined {
  // The id settles ties between concepts created at the same moment. Without any live concept the
  // result is undefined, and nothing is prefilled.
  return database
    .select({ id: conceptsTable.id })
    .from(conceptsTable)
    .where(and(eq(conceptsTable.type_id, typeId), isNull(conceptsTable.deleted_at)))
    .orderBy(desc(conceptsTable.created_at), desc(conceptsTable.id))
    .get()?.id
}
