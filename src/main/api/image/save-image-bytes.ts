import { getDb } from '@main/db/database'
import { imagesTable } from '@shared/db/schemas/media'
import { toFileName } from '@shared/storage/file-name'
import { and, eq, isNull } from 'drizzle-orm'
import { readImageData } from './image-bytes'
import { assertProjectExists, type ImageRow } from './image-files'
import { readPicture, storePicture } from './store-picture'

type NewImage = {
  readonly projectId: number
  readonly bytes: Uint8Array
  readonly fileName?: string
  readonly name?: string
}

/**
 * Keeps a picture that lies in no file of its own: a pasted one, or one of an imported document. One that the
 * project has already is not stored again: a chapter comes back from an editor with all of its pictures.
 */
export async function saveImageBytes({
  projectId,
  bytes,
  fileName,
  name,
}: NewImage): Promise<ImageRow> {
  assertProjectExists(projectId)
  const known = await findPicture(projectId, bytes)
  if (known) return known
  return storePicture(await readPicture(bytes), projectId, {
    fileName: fileName || `pasted-image-${Date.now()}`,
    name: name && toFileName(name, 'Pasted image'),
  })
}

async function findPicture(projectId: number, bytes: Uint8Array): Promise<ImageRow | null> {
  const ofSameSize = getDb()
    .select()
    .from(imagesTable)
    .where(
      and(
        eq(imagesTable.project_id, projectId),
        eq(imagesTable.file_size, bytes.length),
        isNull(imagesTable.deleted_at),
      ),
    )
    .all()
  for (const image of ofSameSize) {
    // the file of a stored picture can be missing
    const stored = await readImageData(image.id).catch(() => null)
    if (stored && Buffer.compare(stored, bytes) === 0) return image
  }
  return null
}
