import { rmSync } from 'node:fs'
import type { DatabaseReader } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { hasHistory } from '@main/db/owner-row'
import { storedTexts, TEXT_TYPES } from '@main/db/stored-texts'
import { isImageInDocumentHistory } from '@main/document-history/image-references'
import { resolveStoredImagePathForDeletion } from '@main/storage/image-path'
import { debugLogger } from '@main/utils/logger'
import { imagesTable } from '@shared/db/schemas/media'
import { and, isNotNull, or, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'

type ImageRow = typeof imagesTable.$inferSelect

/** Texts without a history: the pictures that they show stand in them alone. */
const textsWithoutHistory = TEXT_TYPES.filter(type => !hasHistory(type)).map(
  type => storedTexts[type].column,
)

/**
 * Removes the files of deleted images that nothing shows any more: no revision of a document, no text
 * without revisions, and no live image that has the same file. References are "id:" with an image's id
 * or "url:" with a stored URL, as revisions keep them.
 */
export function releaseHistoryImageFiles(
  database: DatabaseReader,
  references: readonly string[],
  workspaceFolder: string,
): void {
  const valuesOf = (prefix: string) =>
    references.filter(text => text.startsWith(prefix)).map(text => text.slice(prefix.length))
  const urls = valuesOf('url:')
  const released = database
    .select()
    .from(imagesTable)
    .where(
      and(
        isNotNull(imagesTable.deleted_at),
        or(isOneOf(imagesTable.id, valuesOf('id:').map(Number)), hasFileAmong(urls)),
      ),
    )
    .all()
    .filter(image => !isShown(database, image))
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
