import { randomUUID } from 'node:crypto'
import { constants, copyFileSync } from 'node:fs'
import { copyFile } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { getDb } from '@main/db/database'
import { resolveStoredImagePath, resolveStoredImagePathSync } from '@main/storage/image-path'
import { chunksOf } from '@main/utils/chunks'
import { imagesTable } from '@shared/db/schemas/media'
import { imageProtocol, parseBuiltInImageUrl, storedImageUrl } from '@shared/images/built-in-images'
import { eq } from 'drizzle-orm'
import { IMAGES, type StagedFiles, THUMBNAILS } from '../staged-files'

/** Disks that can, share the bytes of a copy until one of the two changes. */
const COPY_MODE = constants.COPYFILE_FICLONE
const FILES_AT_ONCE = 8

type SourceFile = {
  readonly url: string
  readonly place: string
  /** What the writer calls it; null for one in the trash, which may be missing. */
  readonly neededName: string | null
}

/** Copies the files of all image rows to the staging folder. Their keys are the stored URLs. */
export async function stageProjectImages(
  projectId: number,
  staged: StagedFiles,
  workspaceFolder: string,
): Promise<void> {
  for (const files of chunksOf(listSourceFiles(projectId), FILES_AT_ONCE)) {
    await Promise.all(files.map(file => stageFile(staged, file, workspaceFolder)))
  }
}

/** Gives the URL of the copied file. One that no image row names is copied now. */
export function copyImageUrl(
  staged: StagedFiles,
  url: string,
  newProjectId: number,
  workspaceFolder: string,
): string {
  if (!url.startsWith(imageProtocol) || parseBuiltInImageUrl(url)) return url
  const place = staged.places.get(url) ?? stageFileNow(staged, url, workspaceFolder)
  return place ? storedImageUrl(`${newProjectId}/${place}`) : url
}

/** A picture that serves as its own thumbnail is one file. */
function listSourceFiles(projectId: number): SourceFile[] {
  const images = getDb()
    .select()
    .from(imagesTable)
    .where(eq(imagesTable.project_id, projectId))
    .all()
  const files = images.flatMap(({ url, thumbnail_url, file_name, deleted_at, name: title }) => {
    const name = randomUUID() + (extname(file_name) || '.png')
    const neededName = deleted_at === null ? title : null
    return [
      { url, place: `${IMAGES}/${name}`, neededName },
      { url: thumbnail_url, place: `${THUMBNAILS}/${name}`, neededName },
    ]
  })
  const firstOfEach = new Map(files.toReversed().map(file => [file.url, file]))
  return [...firstOfEach.values()]
}

async function stageFile(
  { folder, places }: StagedFiles,
  { url, place, neededName }: SourceFile,
  workspaceFolder: string,
): Promise<void> {
  if (!url.startsWith(imageProtocol) || parseBuiltInImageUrl(url)) return
  const path = await resolveStoredImagePath(url, workspaceFolder)
  if (path) {
    await copyFile(path, join(folder, place), COPY_MODE)
    places.set(url, place)
  } else if (neededName !== null) {
    throw new Error(`Could not resolve image file path: ${neededName}`)
  }
}

function stageFileNow(
  { folder, places }: StagedFiles,
  url: string,
  workspaceFolder: string,
): string | null {
  const path = resolveStoredImagePathSync(url, workspaceFolder)
  if (!path) return null
  const place = `${IMAGES}/${randomUUID()}${extname(path) || '.png'}`
  copyFileSync(path, join(folder, place), COPY_MODE)
  places.set(url, place)
  return place
}
