import { toFileName } from '@shared/storage/file-name'
import { assertProjectExists, type ImageRow } from './image-files'
import { readPicture, storePicture } from './store-picture'

const IMAGE_DATA_URL_PATTERN = /^data:image\/[a-z\d.+-]+;base64,/i

type NewImage = {
  readonly projectId: number
  readonly fileName?: string
  readonly name?: string
}

/** Keeps a picture that was pasted or drawn. */
export async function saveDataUrlImage({
  dataUrl,
  ...image
}: NewImage & { readonly dataUrl: string }): Promise<ImageRow> {
  const prefix = IMAGE_DATA_URL_PATTERN.exec(dataUrl)?.[0]
  if (!prefix) throw new Error('Invalid image data')
  return saveImageBytes({ ...image, bytes: Buffer.from(dataUrl.slice(prefix.length), 'base64') })
}

/** Keeps a picture that lies in no file of its own, such as one of an imported document. */
export async function saveImageBytes({
  projectId,
  bytes,
  fileName,
  name,
}: NewImage & { readonly bytes: Uint8Array }): Promise<ImageRow> {
  assertProjectExists(projectId)
  return storePicture(await readPicture(bytes), projectId, {
    fileName: fileName || `pasted-image-${Date.now()}`,
    name: name && toFileName(name, 'Pasted image'),
  })
}
