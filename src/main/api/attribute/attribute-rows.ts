import type { DatabaseReader } from '@main/db/database'
import { ownerTables } from '@main/db/owner-row'
import { dateFields, type WorldDateRange } from '@shared/concepts/attribute-dates'
import { attributesTable, conceptsTable, linkedDatesTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import { relativeDateAttributesTable } from '@shared/db/schemas/timeline'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { and, eq, isNull, type SQL, sql } from 'drizzle-orm'

export type AttributeRow = typeof attributesTable.$inferSelect
export type ExpressionRow = typeof relativeDateAttributesTable.$inferSelect

/** An attribute with all that its date depends on. */
export type StoredAttribute = ReturnType<typeof readAttributes>[number]

const { entity_type, entity_id } = attributesTable
const ofOwner = <Value>(column: 'project_id' | 'name' | 'deleted_at') =>
  sql<Value>`coalesce(${conceptsTable[column]}, ${segmentsTable[column]})`

/** Live attributes in their owner's order, also those of owners in the trash. */
export function readAttributes(database: DatabaseReader, condition: SQL | undefined) {
  return (
    database
      .select({
        attribute: attributesTable,
        shared: linkedDatesTable,
        expression: relativeDateAttributesTable,
        projectId: ofOwner<number>('project_id'),
        ownerName: ofOwner<string>('name'),
        isOwnerLive:
          sql`${ofOwner('project_id')} IS NOT NULL AND ${ofOwner('deleted_at')} IS NULL`.mapWith(
            Boolean,
          ),
      })
      .from(attributesTable)
      .leftJoin(linkedDatesTable, eq(linkedDatesTable.id, attributesTable.linked_date_id))
      .leftJoin(
        relativeDateAttributesTable,
        eq(relativeDateAttributesTable.attribute_id, attributesTable.id),
      )
      .leftJoin(conceptsTable, and(eq(entity_type, 'concept'), eq(conceptsTable.id, entity_id)))
      .leftJoin(segmentsTable, and(eq(entity_type, 'segment'), eq(segmentsTable.id, entity_id)))
      // The plus keeps SQLite from choosing the index of `deleted_at`, which lists every live row.
      .where(and(condition, sql`+${attributesTable.deleted_at} IS NULL`))
      .orderBy(attributesTable.position, attributesTable.id)
      .all()
  )
}

export const readAttribute = (database: DatabaseReader, id: number): StoredAttribute | undefined =>
  readAttributes(database, eq(attributesTable.id, id))[0]

export const isOwnedBy = ({ type, id }: DocumentOwner) =>
  and(eq(entity_type, type), eq(entity_id, id))

export const isOfLiveOwnerIn = (projectId: number) =>
  and(eq(ofOwner('project_id'), projectId), isNull(ofOwner('deleted_at')))

/** The dates of a project's live concepts and segments. */
export const readProjectDates = (database: DatabaseReader, projectId: number) =>
  readAttributes(
    database,
    and(eq(attributesTable.attribute_type, 'date'), isOfLiveOwnerIn(projectId)),
  )

/** An attribute that may be changed: neither it nor its owner is in the trash. */
export function requireAttribute(
  database: DatabaseReader,
  id: number,
  notFound = 'attribute not found',
): StoredAttribute {
  const stored = readAttribute(database, id)
  if (!stored) throw new Error(notFound)
  if (!stored.isOwnerLive) throw new Error(`${stored.attribute.entity_type} not found`)
  return stored
}

/** The project of an owner whose attributes may be changed. */
export function getActiveEntityProject(database: DatabaseReader, { type, id }: DocumentOwner) {
  const table = ownerTables[type]
  const owner = database
    .select({ projectId: table.project_id })
    .from(table)
    .where(and(eq(table.id, id), isNull(table.deleted_at)))
    .get()
  if (!owner) throw new Error(`${type} not found`)
  return owner.projectId
}

export const ownerOf = (attribute: AttributeRow): DocumentOwner => ({
  type: attribute.entity_type,
  id: attribute.entity_id,
})

/** The date as it is stored: the shared one while the attribute is linked. */
export const storedDateOf = ({ attribute, shared }: StoredAttribute): WorldDateRange =>
  dateFields(shared ?? attribute)
