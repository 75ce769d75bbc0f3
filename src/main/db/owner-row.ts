import { conceptsTable } from '@shared/db/schemas/concept'
import { segmentsTable } from '@shared/db/schemas/segment'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { eq } from 'drizzle-orm'
import type { DatabaseReader } from './database'

export const ownerTables = { segment: segmentsTable, concept: conceptsTable } as const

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
