import { constants } from 'node:fs'
import { copyFile, stat, writeFile } from 'node:fs/promises'
import { parse } from 'node:path'
import { toFileName } from '@shared/storage/file-name'
import { assertProjectExists, createImageFiles, insertImageRow } from './image-files'
import { makeThumbnail, openPicture, readPictureFacts } from './picture'

export type SavedImage = {
  readonly id: number
  readonly image: string
  readonly thumbnail: string
}

/** Copies picture files that the writer chose into a project, one after the other. */
export async function saveImages(
  filePaths: readonly string[],
  projectId: number,
): Promise<SavedImage[]> {
  assertProjectExists(projectId)
  const saved: SavedImage[] = []
  for (const path of filePaths) saved.push(await saveImageFile(path, projectId))
  return saved
}

async function saveImageFile(path: string, projectId: number): Promise<SavedImage> {
  const picture = await openPicture(path)
  const { format, width, height } = await readPictureFacts(picture)
  const isAnimation = format === 'gif'
  const thumbnail = await makeThumbnail(picture, isAnimation ? 'png' : undefined)
  const files = await createImageFiles({
    projectId,
    fileName: storableName(path, format),
    thumbnailNameOf: fileName => (isAnimation ? `${fileName}.thumbnail.png` : fileName),
    writeImage: target => copyFile(path, target, constants.COPYFILE_EXCL),
    writeThumbnail: target => writeFile(target, thumbnail, { flag: 'wx' }),
  })
  const { size } = await stat(files.imagePath)
  const image = await insertImageRow(files, {
    project_id: projectId,
    name: parse(path).name,
    file_size: size,
    mime_type: format && `image/${format === 'jpg' ? 'jpeg' : format}`,
    width,
    height,
  })
  return { id: image.id, image: image.url, thumbnail: image.thumbnail_url }
}

/** The chosen name may be one that another system refuses, and pictures travel by sync. */
function storableName(path: string, format = 'png'): string {
  const { name, ext } = parse(path)
  return toFileName(name, 'image', /^\.[a-z\d]{1,5}$/i.test(ext) ? ext : `.${format}`)
}
