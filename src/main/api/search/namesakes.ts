import { getCurrentNames } from '@main/api/entity-links/current-names'
import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { ownerTables } from '@main/db/owner-row'
import { collapseWhitespace } from '@shared/content/collapse-whitespace'
import { getBoundedRichTextExcerpt } from '@shared/content/excerpt'
import type { DocumentKind } from '@shared/content/rich-content'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { searchIndexTable } from '@shared/db/schemas/search'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { foldName } from '@shared/search/fold-name'
import { groupPairs } from '@shared/utils/group-pairs'
import { and, eq, sql } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'

type Named = {
  readonly id: number
  readonly name: string
  /** The type or folder in which it lies. */
  readonly place: string | null
  readonly deleted_at: Date | null
}

type Hints = { readonly [id: number]: string | undefined }

export type Namesakes = { readonly [kind: string]: Hints | undefined }

const OPENING_LENGTH = 60

/**
 * What tells apart documents of one name: the type or folder, or how the text begins where that is the same, too.
 * Folders and types go by the one around them. Those in the trash don't count for the others.
 */
export const getNamesakes = (projectId: number): Namesakes => ({
  concept: tellDocumentsApart(projectId, 'concept', readConcepts(projectId)),
  segment: tellDocumentsApart(projectId, 'segment', readSegments(projectId)),
  folder: tellApart(readFolders(projectId)).places,
  type: tellApart(readTypes(projectId)).places,
})

function tellDocumentsApart(projectId: number, kind: DocumentKind, all: readonly Named[]): Hints {
  const { places, alike } = tellApart(all)
  const openings = readOpenings(projectId, kind, alike).filter(([, opening]) => opening)
  return { ...places, ...Object.fromEntries(openings) }
}

function tellApart(all: readonly Named[]) {
  const places: [id: number, place: string][] = []
  const alike: number[] = []
  for (const group of groupPairs(all.map(each => [foldName(each.name), each])).values()) {
    if (group.length < 2) continue
    const live = group.filter(({ deleted_at }) => !deleted_at)
    const [ofGroup, ofLive] = [byPlace(group), byPlace(live)]
    for (const { id, place, deleted_at } of group) {
      if (!deleted_at && live.length < 2) continue
      if ((deleted_at ? ofGroup : ofLive).get(place)!.length > 1) alike.push(id)
      if (place) places.push([id, place])
    }
  }
  return { places: Object.fromEntries(places) as Hints, alike }
}

const byPlace = (group: readonly Named[]) => groupPairs(group.map(each => [each.place, each]))

const readConcepts = (projectId: number): Named[] =>
  getDb()
    .select({
      id: conceptsTable.id,
      name: conceptsTable.name,
      place: entityTypesTable.name,
      deleted_at: conceptsTable.deleted_at,
    })
    .from(conceptsTable)
    .leftJoin(entityTypesTable, eq(entityTypesTable.id, conceptsTable.type_id))
    .where(eq(conceptsTable.project_id, projectId))
    .all()

const readSegments = (projectId: number): Named[] =>
  getDb()
    .select({
      id: segmentsTable.id,
      name: segmentsTable.name,
      place: foldersTable.name,
      deleted_at: segmentsTable.deleted_at,
    })
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(eq(segmentsTable.project_id, projectId))
    .all()

function readFolders(projectId: number): Named[] {
  const { id, name, deleted_at, project_id, parent_folder_id } = foldersTable
  const around = alias(foldersTable, 'around')
  return getDb()
    .select({ id, name, place: around.name, deleted_at })
    .from(foldersTable)
    .leftJoin(around, eq(around.id, parent_folder_id))
    .where(eq(project_id, projectId))
    .all()
}

function readTypes(projectId: number): Named[] {
  const { id, name, deleted_at, project_id, parent_type_id } = entityTypesTable
  const around = alias(entityTypesTable, 'around')
  return getDb()
    .select({ id, name, place: around.name, deleted_at })
    .from(entityTypesTable)
    .leftJoin(around, eq(around.id, parent_type_id))
    .where(eq(project_id, projectId))
    .all()
}

/** From the search index, which spares parsing whole chapters. It lacks what lies in the trash. */
function readOpenings(projectId: number, kind: DocumentKind, ids: readonly number[]) {
  if (ids.length === 0) return []
  const { id, description, deleted_at } = ownerTables[kind]
  const { entity_type, entity_id, content_text } = searchIndexTable
  const names = getCurrentNames(projectId)
  return getDb()
    .select({
      id,
      indexed: sql<string | null>`substr(${content_text}, 1, ${OPENING_LENGTH})`,
      trashed: sql<string | null>`iif(${deleted_at} IS NULL, NULL, ${description})`,
    })
    .from(ownerTables[kind])
    .leftJoin(searchIndexTable, and(eq(entity_type, kind), eq(entity_id, id)))
    .where(isOneOf(id, ids))
    .all()
    .map(({ id, indexed, trashed }): [id: number, opening: string] => [
      id,
      collapseWhitespace(indexed ?? getBoundedRichTextExcerpt(trashed, names, OPENING_LENGTH)),
    ])
}
