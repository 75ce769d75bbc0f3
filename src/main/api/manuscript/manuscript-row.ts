/*
 * Looks up a manuscript by id in two ways: readManuscript leaves a missing one to the caller as
 * undefined, requireManuscript throws. Given a transaction, both also see what it has written so
 * far.
 */
import type { DatabaseReader } from '@main/db/database'
import { manuscriptsTable } from '@shared/db/schemas/manuscript'
import type { ManuscriptRow } from '@shared/manuscript/records'
import { eq } from 'drizzle-orm'

export const readManuscript = (database: DatabaseReader, id: number): ManuscriptRow | undefined =>
  database.select().from(manuscriptsTable).where(eq(manuscriptsTable.id, id)).get()

export function requireManuscript(
  database: DatabaseReader,
  id: number,
  message = `Manuscript with id ${id} not found`,
): ManuscriptRow {
  const manuscript = readManuscript(database, id)
  if (!manuscript) throw new Error(message)
  return manuscript
}
