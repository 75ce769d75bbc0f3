import { constants } from 'node:fs'
import { copyFile, stat, writeFile } from 'node:fs/promises'
import { parse } from 'node:path'
import {
  makeThumbnail,
  openPicture,
  type PictureFacts,
  readPictureFacts,
} from '@main/pictures/picture'
import { toFileName } from '@shared/storage/file-name'
import { createImageFiles, type ImageRow, insertImageRow } from './image-files'

/** What browsers show. A picture in one of these stays the file that it was. */
const STORED_EXTENSIONS: Readonly<Record<string, string>> = {
  png: '.png',
  jpeg: '.jpg',
  webp: '.webp',
  gif: '.gif',
}

export type ReadPicture = PictureFacts & {
  /** A path, or the bytes themselves. */
  readonly source: string | Uint8Array
  readonly thumbnail: Buffer
}

/** Fails for what is damaged or no picture. Nothing is written yet. */
export async function readPicture(source: string | Uint8Array): Promise<ReadPicture> {
  const picture = await openPicture(source)
  const facts = await readPictureFacts(picture)
  if (!(String(facts.format) in STORED_EXTENSIONS)) {
    return readPicture(await picture.png().toBuffer())
  }
  const thumbnail = await makeThumbnail(picture, facts.format === 'gif' ? 'png' : undefined)
  return { ...facts, source, thumbnail }
}

type Names = {
  /** What the picture's file is named after. */
  readonly fileName: string
  /** Else the name of the new file. */
  readonly name?: string
}

/** Adds a picture to a project. */
export async function storePicture(
  { source, format = 'png', width, height, thumbnail }: ReadPicture,
  projectId: number,
  names: Names,
): Promise<ImageRow> {
  const files = await createImageFiles({
    projectId,
    fileName: storableName(names.fileName, STORED_EXTENSIONS[format]!),
    thumbnailNameOf: fileName => (format === 'gif' ? `${fileName}.thumbnail.png` : fileName),
    writeImage: target =>
      typeof source === 'string'
        ? copyFile(source, target, constants.COPYFILE_EXCL)
        : writeFile(target, source, { flag: 'wx' }),
    writeThumbnail: target => writeFile(target, thumbnail, { flag: 'wx' }),
  })
  const { size } = await stat(files.imagePath)
  return insertImageRow(files, {
    project_id: projectId,
    name: names.name || parse(files.fileName).name,
    file_size: size,
    mime_type: `image/${format}`,
    width,
    height,
  })
}

/** The chosen name may be one that another system refuses, and pictures travel by sync. */
function storableName(fileName: string, extension: string): string {
  const { name, ext } = parse(fileName)
  const isPictureName = /^\.(png|jpe?g|webp|gif|tiff?)$/i.test(ext)
  return toFileName(isPictureName ? name : fileName, 'image', extension)
}
