import { randomUUID } from 'node:crypto'
import { constants, copyFileSync, mkdirSync, renameSync, rmSync } from 'node:fs'
import { copyFile, mkdir, readdir, rm } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { getDb } from '@main/db/database'
import { resolveStoredImagePath, resolveStoredImagePathSync } from '@main/storage/image-path'
import { chunksOf } from '@main/utils/chunks'
import { debugLogger } from '@main/utils/logger'
import { imageProtocol, parseBuiltInImageUrl, storedImageUrl } from '@shared/built-in-images'
import { imagesTable } from '@shared/db/schemas/media'
import { eq } from 'drizzle-orm'

/** Disks that can, share the bytes of a copy until one of the two changes. */
const COPY_MODE = constants.COPYFILE_FICLONE
const FILES_AT_ONCE = 8

const IMAGES = 'images'
const THUMBNAILS = 'images/thumbnails'

const STAGING_PREFIX = '.copy-'
const openFolders = new Set<string>()

/**
 * The picture files of a copy. They wait in a folder of their own until the copy has an id, since large
 * pictures take their time and the database must not be held for so long.
 */
export type StagedImages = {
  readonly folder: string
  /** Where a stored URL's file goes, below the folder of the new project. */
  readonly places: Map<string, string>
}

type SourceFile = {
  readonly url: string
  readonly place: string
  readonly isTrashed: boolean
}

export async function stageProjectImages(
  projectId: number,
  workspaceFolder: string,
): Promise<StagedImages> {
  await removeLeftFolders(workspaceFolder)
  const folder = join(workspaceFolder, STAGING_PREFIX + randomUUID())
  openFolders.add(folder)
  const staged = { folder, places: new Map<string, string>() }
  await mkdir(join(folder, THUMBNAILS), { recursive: true })
  try {
    for (const files of chunksOf(listSourceFiles(projectId), FILES_AT_ONCE)) {
      await Promise.all(files.map(file => stageFile(staged, file, workspaceFolder)))
    }
    return staged
  } catch (error) {
    await discardStagedImages(staged)
    throw error
  }
}

/** Gives the URL of the copied file. One that no image row names is copied now. */
export function copyImageUrl(
  staged: StagedImages,
  url: string,
  newProjectId: number,
  workspaceFolder: string,
): string {
  if (!url.startsWith(imageProtocol) || parseBuiltInImageUrl(url)) return url
  const place = staged.places.get(url) ?? stageFileNow(staged, url, workspaceFolder)
  return place ? storedImageUrl(`${newProjectId}/${place}`) : url
}

/** Moves the files to the new project, all or none; answers how to take them back. */
export function publishStagedImages(staged: StagedImages, projectFolder: string): () => void {
  const moved: string[] = []
  const takeBack = () => {
    for (const path of moved) rmSync(path, { force: true })
  }
  try {
    mkdirSync(join(projectFolder, THUMBNAILS), { recursive: true })
    for (const place of staged.places.values()) {
      renameSync(join(staged.folder, place), join(projectFolder, place))
      moved.push(join(projectFolder, place))
    }
    return takeBack
  } catch (error) {
    takeBack()
    throw error
  }
}

export async function discardStagedImages({ folder }: StagedImages): Promise<void> {
  try {
    await rm(folder, { recursive: true, force: true })
  } catch (error) {
    debugLogger.file('warn', 'Failed to remove incomplete duplicate images', { folder, error })
  }
  openFolders.delete(folder)
}

/** A program that ended in the middle of a copy could not clean up after itself. */
async function removeLeftFolders(workspaceFolder: string): Promise<void> {
  const names = await readdir(workspaceFolder)
  const left = names
    .filter(name => name.startsWith(STAGING_PREFIX))
    .map(name => join(workspaceFolder, name))
    .filter(folder => !openFolders.has(folder))
  for (const folder of left) await rm(folder, { recursive: true, force: true })
}

/** A picture that serves as its own thumbnail is one file. */
function listSourceFiles(projectId: number): SourceFile[] {
  const images = getDb()
    .select()
    .from(imagesTable)
    .where(eq(imagesTable.project_id, projectId))
    .all()
  const files = images.flatMap(({ url, thumbnail_url, file_name, deleted_at }) => {
    const name = randomUUID() + (extname(file_name) || '.png')
    const isTrashed = deleted_at !== null
    return [
      { url, place: `${IMAGES}/${name}`, isTrashed },
      { url: thumbnail_url, place: `${THUMBNAILS}/${name}`, isTrashed },
    ]
  })
  const firstOfEach = new Map(files.toReversed().map(file => [file.url, file]))
  return [...firstOfEach.values()]
}

async function stageFile(
  { folder, places }: StagedImages,
  { url, place, isTrashed }: SourceFile,
  workspaceFolder: string,
): Promise<void> {
  if (!url.startsWith(imageProtocol) || parseBuiltInImageUrl(url)) return
  const path = await resolveStoredImagePath(url, workspaceFolder)
  if (path) {
    await copyFile(path, join(folder, place), COPY_MODE)
    places.set(url, place)
  } else if (!isTrashed) {
    throw new Error('Could not resolve image file path')
  }
}

function stageFileNow(
  { folder, places }: StagedImages,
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
