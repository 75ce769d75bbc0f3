import { getDb } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { conceptsTable, entityTypesTable } from '@shared/db/schemas/concept'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { type DocumentOwner, documentKey } from '@shared/documents/document-owner'
import { and, eq, isNull } from 'drizzle-orm'

/** A live concept or segment at one end of a relationship, with what it is drawn with. */
export type Endpoint = DocumentOwner & {
  readonly project_id: number
  readonly name: string
  readonly editor_background_color: string | null
  readonly folderColor: string | null
  readonly color?: string | null
  readonly icon?: string | null
  readonly conceptType?: {
    readonly id: number
    readonly icon: string | null
    readonly color: string | null
  }
}

/** Those of the ends that are not in the trash, by `documentKey`. One query for each kind. */
export function getActiveEndpoints(ends: readonly DocumentOwner[]): ReadonlyMap<string, Endpoint> {
  const idsOf = (kind: DocumentOwner['type']) => [
    ...new Set(ends.filter(({ type }) => type === kind).map(({ id }) => id)),
  ]
  const endpoints = [...readConcepts(idsOf('concept')), ...readSegments(idsOf('segment'))]
  return new Map(endpoints.map(endpoint => [documentKey(endpoint), endpoint]))
}

export function getEndpointOrNull(end: DocumentOwner): Endpoint | null {
  return getActiveEndpoints([end]).get(documentKey(end)) ?? null
}

export function getActiveEndpoint(end: DocumentOwner): Endpoint {
  const endpoint = getEndpointOrNull(end)
  if (!endpoint) throw new Error(`${end.type} not found`)
  return endpoint
}

const commonColumns = (table: typeof conceptsTable | typeof segmentsTable) => ({
  id: table.id,
  project_id: table.project_id,
  name: table.name,
  editor_background_color: table.editor_background_color,
  folderColor: foldersTable.color,
})

function readConcepts(ids: readonly number[]): Endpoint[] {
  const { id, icon, color } = entityTypesTable
  return getDb()
    .select({
      ...commonColumns(conceptsTable),
      color: conceptsTable.color,
      icon: conceptsTable.icon,
      conceptType: { id, icon, color },
    })
    .from(conceptsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, conceptsTable.folder_id))
    .leftJoin(entityTypesTable, eq(id, conceptsTable.type_id))
    .where(and(isOneOf(conceptsTable.id, ids), isNull(conceptsTable.deleted_at)))
    .all()
    .map(({ conceptType, ...row }) => ({
      ...row,
      type: 'concept',
      ...(conceptType && { conceptType }),
    }))
}

function readSegments(ids: readonly number[]): Endpoint[] {
  return getDb()
    .select(commonColumns(segmentsTable))
    .from(segmentsTable)
    .leftJoin(foldersTable, eq(foldersTable.id, segmentsTable.folder_id))
    .where(and(isOneOf(segmentsTable.id, ids), isNull(segmentsTable.deleted_at)))
    .all()
    .map(row => ({ ...row, type: 'segment' }))
}
