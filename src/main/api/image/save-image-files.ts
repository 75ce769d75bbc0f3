import { basename, parse } from 'node:path'
import { debugLogger } from '@main/utils/logger'
import { assertProjectExists } from './image-files'
import { type ReadPicture, readPicture, storePicture } from './store-picture'

export type SavedImage = {
  readonly id: number
  readonly image: string
  readonly thumbnail: string
}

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
    const picture = await readChosenFile(path)
    if (picture) {
      const names = { fileName: basename(path), name: parse(path).name }
      const { id, url, thumbnail_url } = await storePicture(picture, projectId, names)
      const image = { id, image: url, thumbnail: thumbnail_url }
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
async function readChosenFile(path: string): Promise<ReadPicture | null> {
  try {
    return await readPicture(path)
  } catch (error) {
    debugLogger.file('warn', 'A chosen picture cannot be read', { path, error })
    return null
  }
}
