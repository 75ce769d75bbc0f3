import { writeFile } from 'node:fs/promises'
import { parse } from 'node:path'
import { toFileName, toFileNameWithExtension } from '@shared/storage/file-name'
import { assertProjectExists, createImageFiles, type ImageRow, insertImageRow } from './image-files'
import { makeThumbnail, openPicture, readPictureFacts } from './picture'

const IMAGE_DATA_URL_PATTERN = /^data:image\/[a-z\d.+-]+;base64,/i

export type DataUrlImage = {
  readonly projectId: number
  readonly dataUrl: string
  readonly fileName?: string
  readonly name?: string
}

/** Keeps a picture that was pasted or drawn. It is stored as PNG, whatever it came as. */
export async function saveDataUrlImage(image: DataUrlImage): Promise<ImageRow> {
  const { projectId, dataUrl, name } = image
  const prefix = IMAGE_DATA_URL_PATTERN.exec(dataUrl)?.[0]
  if (!prefix) throw new Error('Invalid image data')
  assertProjectExists(projectId)
  const picture = await openPicture(Buffer.from(dataUrl.slice(prefix.length), 'base64'))
  const { width, height } = await readPictureFacts(picture)
  const [full, thumbnail] = await Promise.all([
    picture.clone().png().toBuffer(),
    makeThumbnail(picture, 'png'),
  ])
  const fileName = image.fileName || `pasted-image-${Date.now()}.png`
  const files = await createImageFiles({
    projectId,
    fileName: toFileNameWithExtension(fileName, 'pasted-image', '.png'),
    writeImage: target => writeFile(target, full, { flag: 'wx' }),
    writeThumbnail: target => writeFile(target, thumbnail, { flag: 'wx' }),
  })
  return insertImageRow(files, {
    project_id: projectId,
    name: toFileName(name || parse(files.fileName).name, 'Pasted image'),
    file_size: full.length,
    mime_type: 'image/png',
    width,
    height,
  })
}
