import { posix, win32 } from 'node:path'
import { tableHasColumn } from '@main/db/schema-queries'
import { appDirectoryName } from '@main/storage/setup-record'
import { decodeImageUrl, imageProtocol, storedImageUrl } from '@shared/images/built-in-images'
import type { DataMigration } from './migration'
import { rowsOf } from './stored-documents'

export type ImageRow = Readonly<{
  id: number
  url: string
  thumbnail_url: string
  file_name: string
  file_size: number | null
}>

/** Concepts once had a single picture. */
export const runConceptImageCanonicalBackfillMigration: DataMigration = ({ sqlite }) => {
  if (
    !['picture_id', 'displayed_image_id'].every(column =>
      tableHasColumn(sqlite, 'concepts', column),
    )
  )
    return
  const hasPicture = 'deleted_at IS NULL AND picture_id IN (SELECT id FROM images)'
  sqlite.exec(`
    INSERT OR IGNORE INTO concept_images (concept_id, image_id, position) SELECT id, picture_id, 0 FROM concepts WHERE ${hasPicture};
    UPDATE concepts SET displayed_image_id = picture_id WHERE displayed_image_id IS NULL AND ${hasPicture}`)
}

/** Absolute paths break when the workspace moves. Trashed images may come back, so theirs are converted too. */
export const runImagePathsRelativeMigration: DataMigration = ({ sqlite, projectDir }) => {
  const write = sqlite.prepare(
    'UPDATE images SET url = ?, thumbnail_url = ?, updated_at = unixepoch() WHERE id = ?',
  )
  for (const image of rowsOf<ImageRow>(sqlite, 'images')) {
    const [url, thumbnail] = [
      toRelativeUrl(image.url, projectDir),
      toRelativeUrl(image.thumbnail_url, projectDir),
    ]
    if (url !== image.url || thumbnail !== image.thumbnail_url) write.run(url, thumbnail, image.id)
  }
}

const withSlashes = (path: string) => posix.normalize(path.replaceAll('\\', '/'))

/** The path may be one of another computer, and of another system. */
function toRelativeUrl(url: string, projectDir: string): string {
  if (!url.startsWith(imageProtocol)) return url
  const stored = decodeImageUrl(url) ?? url.slice(imageProtocol.length)
  if (!win32.isAbsolute(stored)) return url
  const path = withSlashes(stored)
  const root = path.startsWith(`${withSlashes(projectDir)}/`)
    ? `${withSlashes(projectDir)}/`
    : undefined
  const relative = root
    ? path.slice(root.length)
    : path.split(`/${appDirectoryName}/`).slice(1).at(-1)
  return relative ? storedImageUrl(relative) : url
}

/**
 * A picture that lies in a text itself has no file to keep. Revisions once named it among their pictures
 * with all its bytes, which slows each save of a text that shows any picture.
 */
export const runPastedPictureReferencesV1Migration: DataMigration = ({ sqlite }) => {
  sqlite.exec(
    "DELETE FROM document_revision_images WHERE reference >= 'url:data:' AND reference < 'url:data;'",
  )
}

export const runImageTimestampsV1Migration: DataMigration = ({ sqlite }) => {
  sqlite.exec(
    "UPDATE images SET updated_at = unixepoch(updated_at) WHERE typeof(updated_at) = 'text' AND unixepoch(updated_at) IS NOT NULL",
  )
}
