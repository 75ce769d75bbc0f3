import { rm } from 'node:fs/promises'
import { storeBackupMediaUnsafe } from '@main/backup/media/store-backup-media'
import { type DatabaseReader, getDb } from '@main/db/database'
import { hasHistory } from '@main/db/owner-row'
import { cleanUpAfterOffers } from '@main/db/removal-offers'
import { storedTexts, TEXT_TYPES } from '@main/db/stored-texts'
import {
  findReferencesInHistory,
  getImageReferences,
  referencesTo,
  type StoredImage,
} from '@main/document-history/image-references'
import { resolveStoredImagePathForDeletion } from '@main/storage/image-path'
import { getProjectDirSync } from '@main/storage/setup-record'
import { debugLogger } from '@main/utils/logger'
import { imagesTable } from '@shared/db/schemas/media'
import { sql } from 'drizzle-orm'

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
export const releaseImageFiles = () =>
  cleanUpAfterOffers('images', () =>
    removeStoredImageFiles(findUnusedFiles(getDb()), getProjectDirSync()),
  )

/** The files of the images that go, or have gone, unless another image or a text has them. */
export function findUnusedFiles(
  database: DatabaseReader,
  isGoing: (image: ImageRow) => boolean = image => image.deleted_at !== null,
): string[] {
  const images = database.select().from(imagesTable).all()
  const going = images.filter(isGoing)
  const shown = new Set([
    ...listReferencesInTexts(database),
    ...findReferencesInHistory(database, going.flatMap(referencesTo)),
  ])
  const unused = new Set(going.filter(image => !referencesTo(image).some(each => shown.has(each))))
  const needed = new Set(images.filter(image => !unused.has(image)).flatMap(filesOf))
  return [...unused].flatMap(filesOf).filter(file => !needed.has(file))
}

/** Lets other requests through after each file. */
export async function removeStoredImageFiles(
  urls: readonly string[],
  workspaceFolder: string,
): Promise<void> {
  let isBackedUp = false
  for (const url of new Set(urls)) {
    const path = resolveStoredImagePathForDeletion(url, workspaceFolder)
    if (!path) continue
    // a backup gets its pictures some time after its texts
    if (!isBackedUp) isBackedUp = await storeBackupMediaUnsafe(Number.POSITIVE_INFINITY)
    await rm(path, { force: true }).catch(error =>
      debugLogger.file('warn', 'Could not remove image file', error),
    )
  }
}

const filesOf = ({ url, thumbnail_url }: StoredImage) => [url, thumbnail_url]

const listReferencesInTexts = (database: DatabaseReader): string[] =>
  textsWithoutHistory
    .flatMap(text =>
      database.select({ text }).from(text.table).where(sql`instr(${text}, '"image"') > 0`).all(),
    )
    .flatMap(row => getImageReferences(row.text as string))
