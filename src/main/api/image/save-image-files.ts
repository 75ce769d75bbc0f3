import { constants } from 'node:fs'
import { copyFile, stat, writeFile } from 'node:fs/promises'
import { basename, parse } from 'node:path'
import { debugLogger } from '@main/utils/logger'
import { toFileName } from '@shared/storage/file-name'
import { assertProjectExists, createImageFiles, insertImageRow } from './image-files'
import { makeThumbnail, openPicture, type PictureFacts, readPictureFacts } from './picture'

export type SavedImage = {
  readonly id: number
  readonly image: string
  readonly thumbnail: string
}

type ReadPicture = PictureFacts & { readonly thumbnail: Buffer }

/**
 * Copies picture files that the writer chose into a project, one after the other. A broken file doesn't
 * keep out those after it; the error at the end names all that could not be read.
 */
export async function saveImages(
  filePaths: readonly string[],
  projectId: number,
  onSaved: (image: SavedImage) => void = () => {},
): Promise<SavedImage[]> {
  assertProjectExists(projectId)
  const saved: SavedImage[] = []
  const unreadable: string[] = []
  for (const path of filePaths) {
    const picture = await readPicture(path)
    if (picture) {
      const image = await saveImageFile(path, picture, projectId)
      saved.push(image)
      onSaved(image)
    } else {
      unreadable.push(`“${basename(path)}”`)
    }
  }
  if (unreadable.length) throw new Error(unreadableMessage(unreadable))
  return saved
}

const unreadableMessage = (names: readonly string[]) =>
  names.length === 1
    ? `${names[0]} can't be read as a picture. It may be damaged.`
    : `These files can't be read as pictures: ${names.join(', ')}. They may be damaged.`

/** Null for a file that is damaged or no picture. */
async function readPicture(path: string): Promise<ReadPicture | null> {
  try {
    const picture = await openPicture(path)
    const facts = await readPictureFacts(picture)
    const thumbnail = await makeThumbnail(picture, facts.format === 'gif' ? 'png' : undefined)
    return { ...facts, thumbnail }
  } catch (error) {
    debugLogger.file('warn', 'A chosen picture cannot be read', { path, error })
    return null
  }
}

async function saveImageFile(
  path: string,
  { format, width, height, thumbnail }: ReadPicture,
  projectId: number,
): Promise<SavedImage> {
  const isAnimation = format === 'gif'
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
