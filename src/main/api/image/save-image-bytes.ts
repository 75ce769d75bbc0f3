import { toFileName } from '@shared/storage/file-name'
import { assertProjectExists, type ImageRow } from './image-files'
import { readPicture, storePicture } from './store-picture'

type NewImage = {
  readonly projectId: number
  readonly bytes: Uint8Array
  readonly fileName?: string
  readonly name?: string
}

/** Keeps a picture that lies in no file of its own: a pasted one, or one of an imported document. */
export async function saveImageBytes({
  projectId,
  bytes,
  fileName,
  name,
}: NewImage): Promise<ImageRow> {
  assertProjectExists(projectId)
  return storePicture(await readPicture(bytes), projectId, {
    fileName: fileName || `pasted-image-${Date.now()}`,
    name: name && toFileName(name, 'Pasted image'),
  })
}
