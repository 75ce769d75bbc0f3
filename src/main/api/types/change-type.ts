import { removeFromSearch } from '@main/api/derived-data/search-entry'
import { conceptTree } from '@main/api/tree/concept-tree'
import { getNextPosition } from '@main/api/tree/sibling-tree'
import { inTransaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { queueReadableBackupsForConceptType } from '@main/readable-backup/queue-documents'
import { randomDistinctColor } from '@shared/colors/distinct-colors'
import { collectTypeSubtreeIds } from '@shared/concepts/type-tree'
import { keepEditTime, now } from '@shared/db/columns'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { and, eq, isNull } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { assertDestinationType, type ConceptType, getTypesByProject, readType } from './type-rows'

type NewTypeOptions = Partial<Pick<ConceptType, 'position' | 'icon' | 'color' | 'description'>>

export type TypePatch = Partial<
  Pick<ConceptType, 'name' | 'description' | 'icon' | 'color' | 'exclude_from_word_count'>
>

export function createType(
  projectId: number,
  name: string,
  parentTypeId: number | null = null,
  options: NewTypeOptions = {},
): ConceptType {
  return inTransaction(transaction => {
    assertDestinationType(transaction, projectId, parentTypeId, 'Parent')
    const type = transaction
      .insert(entityTypesTable)
      .values({
        project_id: projectId,
        parent_type_id: parentTypeId,
        name,
        icon: options.icon ?? '',
        color: options.color || randomDistinctColor(),
        description: options.description ?? '',
        position:
          options.position ?? getNextPosition(transaction, conceptTree, projectId, parentTypeId),
      })
      .returning()
      .get()
    touchProjectInDatabase(projectId, transaction)
    return type
  })
}

export function updateType(id: number, patch: TypePatch): ConceptType | undefined {
  return inTransaction(transaction => {
    const type = transaction
      .update(entityTypesTable)
      .set({ ...patch, updated_at: now })
      .where(eq(entityTypesTable.id, id))
      .returning()
      .get()
    if (patch.name !== undefined) queueReadableBackupsForConceptType(id)
    if (type) touchProjectInDatabase(type.project_id, transaction)
    return type
  })
}

/** Trashes a type with all types and concepts below it. The restore finds them by their equal time. */
export function deleteType(id: number): ConceptType | undefined {
  return inTransaction(transaction => {
    const type = readType(transaction, id)
    if (!type || type.deleted_at) return type
    const typeIds = collectTypeSubtreeIds(getTypesByProject(type.project_id, transaction), id)
    const trashed = { deleted_at: new Date(), ...keepEditTime }
    const conceptIds = transaction
      .update(conceptsTable)
      .set(trashed)
      .where(and(isOneOf(conceptsTable.type_id, typeIds), isNull(conceptsTable.deleted_at)))
      .returning({ id: conceptsTable.id })
      .all()
      .map(concept => concept.id)
    removeFromSearch(transaction, 'concept', conceptIds)
    transaction
      .update(entityTypesTable)
      .set(trashed)
      .where(isOneOf(entityTypesTable.id, typeIds))
      .run()
    touchProjectInDatabase(type.project_id, transaction)
    return readType(transaction, id)
  })
}
