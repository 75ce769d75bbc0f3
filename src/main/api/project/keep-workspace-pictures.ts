import type { Transaction } from '@main/db/database'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { and, desc, eq, isNull, ne, sql } from 'drizzle-orm'

/** What shows pictures outside all books: the library page and the writer's profile. */
const SHOWING = [
  ['library_settings', 'background_image_id'],
  ['library_canvas_images', 'image_id'],
  ['workspace_profile', 'avatar_image_id'],
  ['workspace_profile', 'banner_image_id'],
] as const

const isShown = sql.join(
  SHOWING.map(
    ([table, column]) =>
      sql`${imagesTable.id} IN (SELECT ${sql.identifier(column)} FROM ${sql.identifier(table)})`,
  ),
  sql` OR `,
)

/**
 * Every picture belongs to a book, and goes with it. One that the library or the profile shows is taken
 * over by another book, if there is one; most have the shipped pictures themselves.
 */
export function keepWorkspacePictures(transaction: Transaction, projectId: number): void {
  const heir = transaction
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(ne(projectsTable.id, projectId))
    .orderBy(projectsTable.archived, desc(projectsTable.updated_at))
    .get()
  if (!heir) return
  const shown = transaction
    .select({ id: imagesTable.id, url: imagesTable.url })
    .from(imagesTable)
    .where(
      and(eq(imagesTable.project_id, projectId), isNull(imagesTable.deleted_at), sql`(${isShown})`),
    )
    .all()
  for (const { id, url } of shown) {
    const isTwin = and(
      eq(imagesTable.url, url),
      ne(imagesTable.project_id, projectId),
      isNull(imagesTable.deleted_at),
    )
    const twin = transaction
      .select({ id: imagesTable.id })
      .from(imagesTable)
      .where(isTwin)
      .orderBy(imagesTable.id)
      .get()
    if (twin) showInstead(transaction, id, twin.id)
    else
      transaction
        .update(imagesTable)
        .set({ project_id: heir.id })
        .where(eq(imagesTable.id, id))
        .run()
  }
}

function showInstead(transaction: Transaction, imageId: number, otherId: number): void {
  for (const [table, column] of SHOWING) {
    const shownImage = sql.identifier(column)
    transaction.run(sql`
      UPDATE ${sql.identifier(table)} SET ${shownImage} = ${otherId} WHERE ${shownImage} = ${imageId}`)
  }
}
