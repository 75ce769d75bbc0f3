import { readFileSync, rmSync } from 'node:fs'
import type { SqliteConnection } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'
import {
  resolveBuiltInImagePath,
  resolveStoredImagePathForDeletion,
  resolveStoredImagePathSync,
} from '@main/storage/image-path'
import { debugLogger } from '@main/utils/logger'
import {
  builtInCloudImages,
  builtInImageUrl,
  imageProtocol,
  parseBuiltInImageUrl,
} from '@shared/images/built-in-images'
import type { ImageRow } from './images'
import type { DataMigration } from './migration'
import { rowsOf } from './stored-documents'

const urlsOf = ({ url, thumbnail_url }: ImageRow) => [url, thumbnail_url]

/** Projects once got copies of the shipped cloud scenes. Their rows now name the shipped files, and the copies go. */
export const runBuiltInCloudImagesV1Migration: DataMigration = ({ sqlite, projectDir }) => {
  const shipped = new Map<string, Buffer>()
  for (const { fileName } of builtInCloudImages) {
    const path = resolveBuiltInImagePath(fileName)
    if (!path) {
      debugLogger.database('warn', 'Built-in cloud images unavailable', { fileName })
      return 'postponed'
    }
    shipped.set(fileName, readFileSync(path))
  }
  const copies = [...rowsOf<ImageRow>(sqlite, 'images')].filter(image =>
    isCopy(image, shipped.get(image.file_name), projectDir),
  )
  const referenced = findUrlsReferencedOutsideImages(sqlite, copies.flatMap(urlsOf))
  const convertible = copies.filter(image => !urlsOf(image).some(url => referenced.has(url)))
  const write = sqlite.prepare('UPDATE images SET url = @url, thumbnail_url = @url WHERE id = @id')
  for (const { id, file_name } of convertible) write.run({ id, url: builtInImageUrl(file_name) })
  const isHeld = sqlite.prepare('SELECT 1 FROM images WHERE ? IN (url, thumbnail_url)')
  const unused = new Set(convertible.flatMap(urlsOf).filter(url => !isHeld.get(url)))
  return () => {
    for (const url of unused) removeCopy(url, projectDir)
  }
}

/** After an older backup is restored the copy is gone already; then its name and size must do. */
function isCopy(
  { url, file_size }: ImageRow,
  original: Buffer | undefined,
  projectDir: string,
): boolean {
  if (!original || parseBuiltInImageUrl(url)) return false
  const path = resolveStoredImagePathSync(url, projectDir)
  try {
    return path ? readFileSync(path).equals(original) : file_size === original.length
  } catch {
    return false
  }
}

function removeCopy(url: string, projectDir: string): void {
  try {
    const path = resolveStoredImagePathForDeletion(url, projectDir)
    if (path) rmSync(path, { force: true })
  } catch (error) {
    debugLogger.file('warn', 'Could not remove copied cloud image', { error })
  }
}

/** Revisions are compressed, but name their pictures in `document_revision_images`, which is read like any table. */
function findUrlsReferencedOutsideImages(
  sqlite: SqliteConnection,
  urls: readonly string[],
): Set<string> {
  const found = new Set<string>()
  if (urls.length === 0) return found
  const columns = sqlite
    .prepare<[], { owner: string; name: string }>(
      `SELECT owner.name AS owner, info.name FROM sqlite_master AS owner JOIN pragma_table_info(owner.name) AS info
      WHERE owner.type = 'table' AND owner.name NOT LIKE 'sqlite_%' AND owner.sql NOT LIKE 'CREATE VIRTUAL%'
        AND owner.name NOT IN ('images', '__drizzle_migrations') AND (info.type = '' OR info.type LIKE '%text%')`,
    )
    .all()
  for (const { owner, name } of columns) {
    const column = quoteIdentifier(name)
    const values = sqlite
      .prepare(`SELECT ${column} FROM ${quoteIdentifier(owner)} WHERE instr(${column}, ?)`)
      .pluck()
    for (const value of values.iterate(imageProtocol)) {
      for (const url of urls) if (String(value).includes(url)) found.add(url)
    }
  }
  return found
}
