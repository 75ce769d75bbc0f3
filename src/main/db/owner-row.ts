import { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'
import type { DatabaseReader } from './database'

/** The documents with a history: older versions and branches. */
export const ownerTables = { segment: segmentsTable, concept: conceptsTable } as const

export const hasHistory = (type: string): type is DocumentOwner['type'] => type in ownerTables

export type OwnerRow = NonNullable<ReturnType<typeof readOwner>>

/** What the history needs of a segment or concept, in the trash or not. */
export function readOwner(database: DatabaseReader, { type, id }: DocumentOwner) {
  const table = ownerTables[type]
  return database
    .select({
      project_id: table.project_id,
      name: table.name,
      description: table.description,
      word_count: table.word_count,
      readonly: table.readonly,
      deleted_at: table.deleted_at,
    })
    .from(table)
    .where(eq(table.id, id))
    .get()
}
