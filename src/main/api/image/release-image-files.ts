import { existsSync, rmSync } from 'node:fs'
import { type DatabaseReader, inTransaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { hasHistory } from '@main/db/owner-row'
import { cleanUpAfterOffers } from '@main/db/removal-offers'
import { storedTexts, TEXT_TYPES } from '@main/db/stored-texts'
import { isImageInDocumentHistory } from '@main/document-history/image-references'
import { resolveCandidate, resolveStoredImagePathForDeletion } from '@main/storage/image-path'
import { getProjectDirSync } from '@main/storage/setup-record'
import { debugLogger } from '@main/utils/logger'
import { runPostCommitSideEffects } from '@main/utils/post-commit'
import { imagesTable } from '@shared/db/schemas/media'
import { isNotNull, or, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'

type ImageRow = typeof imagesTable.$inferSelect

/** Texts without a history: the pictures that they show stand in them alone. */
const textsWithoutHistory = TEXT_TYPES.filter(type => !hasHistory(type)).map(
  type => storedTexts[type].column,
)

/**
 * Removes the files of deleted images that nothing shows any more: no revision of a document, no text
 * without revisions, and no live image that has the same file. To be called once an image or a text has
 * gone for good. An edit that takes a picture out of a text releases nothing: the writer may undo it.
 */
export const releaseImageFiles = (context: string) =>
  cleanUpAfterOffers('image files', () =>
    runPostCommitSideEffects(context, [
      () => inTransaction(transaction => removeUnusedFiles(transaction, getProjectDirSync())),
    ]),
  )

function removeUnusedFiles(database: DatabaseReader, workspaceFolder: string): void {
  const released = database
    .select()
    .from(imagesTable)
    .where(isNotNull(imagesTable.deleted_at))
    .all()
    .filter(image => hasFile(image, workspaceFolder) && !isShown(database, image))
  const files = released.flatMap(filesOf)
  if (files.length === 0) return
  const stillNeeded = database
    .select()
    .from(imagesTable)
    .where(hasFileAmong(files))
    .all()
    .filter(image => !image.deleted_at || isShown(database, image))
  const kept = new Set(stillNeeded.flatMap(filesOf))
  removeStoredImageFiles(
    files.filter(url => !kept.has(url)),
    workspaceFolder,
  )
}

export function removeStoredImageFiles(urls: readonly string[], workspaceFolder: string): void {
  for (const url of new Set(urls)) {
    try {
      const path = resolveStoredImagePathForDeletion(url, workspaceFolder)
      if (path) rmSync(path, { force: true })
    } catch (error) {
      debugLogger.file('warn', 'Could not remove image file', error)
    }
  }
}

const hasFile = ({ url }: ImageRow, workspaceFolder: string) =>
  existsSync(resolveCandidate(url, workspaceFolder) ?? '')

const filesOf = ({ url, thumbnail_url }: ImageRow) => [url, thumbnail_url]

const hasFileAmong = (urls: readonly string[]) =>
  or(isOneOf(imagesTable.url, urls), isOneOf(imagesTable.thumbnail_url, urls))

const isShown = (database: DatabaseReader, image: ImageRow): boolean =>
  isImageInDocumentHistory(database, image) ||
  textsWithoutHistory.some(text => isShownIn(text, database, image))

function isShownIn(
  text: SQLiteColumn,
  database: DatabaseReader,
  { id, url, thumbnail_url }: ImageRow,
): boolean {
  const row = database
    .select({ text })
    .from(text.table)
    .where(
      or(
        sql`instr(${text}, ${url}) > 0`,
        sql`instr(${text}, ${thumbnail_url}) > 0`,
        sql`instr(${text}, ${`"imageId":${id},`}) > 0`,
        sql`instr(${text}, ${`"imageId":${id}}`}) > 0`,
      ),
    )
    .limit(1)
    .get()
  return row !== undefined
}
