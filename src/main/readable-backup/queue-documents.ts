import { attributeChanges } from '@main/api/attribute/attribute-changes'
import { isOwnedBy, ownerOf, readAttributes } from '@main/api/attribute/attribute-rows'
import { findDependents } from '@main/api/attribute/dependents'
import { calendarChanges } from '@main/api/timeline/touch-calendar'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { isLiveConceptOf, isLiveSegmentOf } from '@main/db/live-rows'
import { debugLogger } from '@main/utils/logger'
import { collectTypeSubtreeIds } from '@shared/concepts/type-tree'
import { attributesTable, conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import type { relationshipsTable } from '@shared/db/schemas/relationship'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { LinkSource } from '@shared/documents/link-source'
import { collectSubtreeIds } from '@shared/tree/subtree'
import { and, eq, isNull } from 'drizzle-orm'
import { readProjectId } from './documents'
import { readLinks, readRelationships } from './metadata'
import { addQueueItem } from './queue'
import { getReadableBackupSettings } from './settings'
import { scheduleWorker } from './worker'

type RelationshipRow = typeof relationshipsTable.$inferSelect

/*
 * What other areas call when they change a document, inside their transaction or after it: only ids
 * are queued, and the worker reads later. None of these throws, since the next start catches up with a
 * copy that was not queued.
 */

/** After a rename, the documents whose copies name it are queued too. */
export function queueReadableBackupDocument(
  document: LinkSource,
  { isRenamed = false } = {},
): void {
  queueInProject(
    () => readProjectId(document.type, document.id),
    projectId => [document, ...(isRenamed ? namedBy(projectId, document) : [])],
  )
}

/** Only the copies of concepts list attributes. Dates that count from the owner's change with them. */
attributeChanges.subscribe(owner =>
  queueInProject(
    () => readProjectId(owner.type, owner.id),
    () => [owner, ...dependentOwners(owner)].filter(({ type }) => type === 'concept'),
  ),
)

calendarChanges.subscribe(projectId => queueInProject(() => projectId, datedConcepts))

export function queueReadableBackupForRelationship(relationship: RelationshipRow): void {
  for (const concept of conceptsIn(relationship)) queueReadableBackupDocument(concept)
}

export function queueReadableBackupForNoteUsage(noteId: number): void {
  queueReadableBackupDocument({ type: 'note', id: noteId })
}

/** The copies of all segments below a folder have its name in their path. */
export function queueReadableBackupsForSegmentFolder(folderId: number): void {
  queueInProject(
    () =>
      getDb()
        .select({ id: foldersTable.project_id })
        .from(foldersTable)
        .where(eq(foldersTable.id, folderId))
        .get()?.id,
    projectId => segmentsBelow(projectId, folderId),
  )
}

/** The copies of all concepts below a type have its name in their path. */
export function queueReadableBackupsForConceptType(typeId: number): void {
  const { id, project_id, parent_type_id } = entityTypesTable
  queueInProject(
    () =>
      getDb().select({ project_id }).from(entityTypesTable).where(eq(id, typeId)).get()?.project_id,
    projectId => {
      const types = getDb()
        .select({ id, parent_type_id })
        .from(entityTypesTable)
        .where(eq(project_id, projectId))
        .all()
      const isBelow = isOneOf(conceptsTable.type_id, collectTypeSubtreeIds(types, typeId))
      return getDb()
        .select({ id: conceptsTable.id })
        .from(conceptsTable)
        .where(and(isLiveConceptOf(projectId), isBelow))
        .all()
        .map(concept => ({ type: 'concept', id: concept.id }))
    },
  )
}

function queueInProject(
  findProjectId: () => number | undefined,
  listDocuments: (projectId: number) => readonly LinkSource[],
): void {
  try {
    const projectId = findProjectId()
    if (projectId === undefined) return
    const { enabled, destinationPath, debounceMs } = getReadableBackupSettings(projectId)
    if (!enabled || !destinationPath) return
    for (const { type, id } of listDocuments(projectId)) {
      addQueueItem({ projectId, entityType: type, entityId: id, priority: 'dirty' })
    }
    scheduleWorker(debounceMs)
  } catch (error) {
    debugLogger.backup('error', 'Could not queue a readable backup', error)
  }
}

function dependentOwners(owner: DocumentOwner): DocumentOwner[] {
  const own = readAttributes(getDb(), isOwnedBy(owner)).map(({ attribute }) => attribute.id)
  return findDependents(getDb(), own).map(({ attribute }) => ownerOf(attribute))
}

function datedConcepts(projectId: number): LinkSource[] {
  const { entity_type, entity_id, attribute_type } = attributesTable
  return getDb()
    .selectDistinct({ id: conceptsTable.id })
    .from(conceptsTable)
    .innerJoin(attributesTable, and(eq(entity_type, 'concept'), eq(entity_id, conceptsTable.id)))
    .where(and(isLiveConceptOf(projectId), eq(attribute_type, 'date')))
    .all()
    .map(({ id }) => ({ type: 'concept', id }))
}

/** Those that link to it or, in the copies of concepts, have a relationship with it. */
const namedBy = (projectId: number, { type, id }: LinkSource): LinkSource[] => [
  ...readLinks('target', { projectId, entityType: type, entityId: id }).map(link => ({
    type: link.source_type,
    id: link.source_id,
  })),
  ...(type === 'note' ? [] : readRelationships({ type, id }).flatMap(({ row }) => conceptsIn(row))),
]

/** Only the copies of concepts list their relationships. */
const conceptsIn = (relationship: RelationshipRow): LinkSource[] =>
  [
    { type: relationship.source_type, id: relationship.source_id },
    { type: relationship.target_type, id: relationship.target_id },
  ].filter(({ type }) => type === 'concept')

function segmentsBelow(projectId: number, folderId: number): LinkSource[] {
  const folders = getDb()
    .select({ id: foldersTable.id, parent_folder_id: foldersTable.parent_folder_id })
    .from(foldersTable)
    .where(and(eq(foldersTable.project_id, projectId), isNull(foldersTable.deleted_at)))
    .all()
  const folderIds = collectSubtreeIds(folders, [folderId])
  return getDb()
    .select({ id: segmentsTable.id, folderId: segmentsTable.folder_id })
    .from(segmentsTable)
    .where(isLiveSegmentOf(projectId))
    .all()
    .filter(segment => segment.folderId !== null && folderIds.has(segment.folderId))
    .map(({ id }) => ({ type: 'segment', id }))
}
