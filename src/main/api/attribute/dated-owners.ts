/*
 * Looks up the documents that own a list of dates and returns them as maps by id, concepts and
 * segments apart. Each lookup gathers the owner ids of its kind, reads them in one query with the
 * type or folder joined on, and fills in a name where there is none. An owner that isn't found has
 * no entry, so callers must expect a miss.
 */
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import type { DocumentKind } from '@shared/content/rich-content'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { and, eq, isNull } from 'drizzle-orm'
import type { StoredAttribute } from './attribute-rows'

/** The concepts that own some of the dates, by id. */
export function readDatedConcepts(dates: readonly StoredAttribute[]) {
  const { id, name, type_id, color, icon } = conceptsTable
  const types = entityTypesTable
  // Nested under one key, so that drizzle gives null for the whole type when a concept has none.
  const type = { id: types.id, name: types.name, color: types.color, icon: types.icon }
  const rows = getDb()
    .select({ id, name, type_id, color, icon, type })
    .from(conceptsTable)
    .leftJoin(types, eq(types.id, type_id))
    .where(isOneOf(id, ownerIds(dates, 'concept')))
    .all()
  // An empty name gets the fallback too, not just null.
  return new Map(rows.map(row => [row.id, { ...row, name: row.name || 'Untitled Concept' }]))
}

/** The same for segments, each with its folder. */
export function readDatedSegments(dates: readonly StoredAttribute[]) {
  const { id, name, description, word_count, folder_id, project_id } = segmentsTable
  const folder = {
    folderColor: foldersTable.color,
    folderIcon: foldersTable.icon,
    folderName: foldersTable.name,
  }
  // These conditions belong to the join. In the where clause they would drop a segment whose
  // folder is deleted; here the segment stays and its folder fields are null.
  const isItsFolder = and(
    eq(foldersTable.id, folder_id),
    eq(foldersTable.project_id, project_id),
    isNull(foldersTable.deleted_at),
  )
  const rows = getDb()
    .select({ id, name, description, word_count, ...folder })
    .from(segmentsTable)
    .leftJoin(foldersTable, isItsFolder)
    .where(isOneOf(id, ownerIds(dates, 'segment')))
    .all()
  return new Map(rows.map(row => [row.id, { ...row, name: row.name || 'Untitled Segment' }]))
}

/**
 * An owner with several dates appears several times, which makes no difference to a membership
 * test.
 */
const ownerIds = (dates: readonly StoredAttribute[], kind: DocumentKind) =>
  dates.flatMap(({ attribute }) => (attribute.entity_type === kind ? attribute.entity_id : []))
