import { randomBytes } from 'node:crypto'
import { rm } from 'node:fs/promises'
import { join, parse, posix } from 'node:path'
import { getDb, inTransaction } from '@main/db/database'
import { createFolderBelow, flushFile } from '@main/storage/paths'
import { getProjectDir } from '@main/storage/setup-record'
import { imagesTable } from '@shared/db/schemas/media'
import { projectsTable } from '@shared/db/schemas/project'
import { storedImageUrl } from '@shared/images/built-in-images'
import { cutToBytes } from '@shared/storage/file-name'
import { and, eq, isNull } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export type ImageRow = typeof imagesTable.$inferSelect
type NewImage = typeof imagesTable.$inferInsert

const MAX_ATTEMPTS = 1000
/** Leaves room within 255 bytes for the suffixes of uniqueness, thumbnails and pending copies. */
const MAX_STEM_BYTES = 180

/** Where a project's pictures lie, as parts of a path below the workspace folder. */
const imagesFolder = (projectId: number) => `${projectId}/images`
const thumbnailsFolder = (projectId: number) => `${projectId}/images/thumbnails`

export type ImageFiles = {
  readonly fileName: string
  readonly url: string
  readonly thumbnailUrl: string
  readonly imagePath: string
  readonly thumbnailPath: string
}

export function nameImageFiles(
  workspaceFolder: string,
  projectId: number,
  fileName: string,
  thumbnailName = fileName,
): ImageFiles {
  const image = posix.join(imagesFolder(projectId), fileName)
  const thumbnail = posix.join(thumbnailsFolder(projectId), thumbnailName)
  return {
    fileName,
    url: storedImageUrl(image),
    thumbnailUrl: storedImageUrl(thumbnail),
    imagePath: join(workspaceFolder, image),
    thumbnailPath: join(workspaceFolder, thumbnail),
  }
}

/** The workspace folder, with a place for the project's pictures in it. */
export async function prepareImageFolders(projectId: number): Promise<string> {
  const workspaceFolder = await getProjectDir()
  await createFolderBelow(workspaceFolder, join(workspaceFolder, thumbnailsFolder(projectId)))
  return workspaceFolder
}

/** The id becomes a folder, so it must be that of a project. */
export function assertProjectExists(projectId: number): void {
  const project = getDb()
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
  if (!project) throw new Error(`Project ${projectId} not found.`)
}

type NewFiles = {
  readonly projectId: number
  /** Never used as it is: a name that was used before may still stand in old revisions. */
  readonly fileName: string
  readonly thumbnailNameOf?: (fileName: string) => string
  /** Both create a file and fail when there is one. */
  readonly writeImage: (path: string) => Promise<void>
  readonly writeThumbnail: (path: string) => Promise<void>
}

/** Writes a picture and its thumbnail under a name that nothing else has: both files or neither. */
export async function createImageFiles(files: NewFiles): Promise<ImageFiles> {
  const { projectId, fileName, thumbnailNameOf = name => name } = files
  const workspaceFolder = await prepareImageFolders(projectId)
  const taken = readLiveFileNames(projectId)
  for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt += 1) {
    const candidate = appendFileNameSuffix(fileName, `-${randomBytes(4).toString('hex')}`)
    if (taken.has(candidate)) continue
    const thumbnailName = thumbnailNameOf(candidate)
    const target = nameImageFiles(workspaceFolder, projectId, candidate, thumbnailName)
    if (await writeBoth(files, target)) return target
  }
  throw new Error('Could not allocate a unique image filename')
}

export function appendFileNameSuffix(fileName: string, suffix: string): string {
  const { name, ext } = parse(fileName)
  return cutToBytes(name, MAX_STEM_BYTES) + suffix + ext
}

/** Puts a new picture into the database, or takes its files back. */
export async function insertImageRow(
  files: ImageFiles,
  values: Omit<NewImage, 'url' | 'thumbnail_url' | 'file_name'>,
): Promise<ImageRow> {
  try {
    return inTransaction(transaction => {
      const image = transaction
        .insert(imagesTable)
        .values({
          ...values,
          url: files.url,
          thumbnail_url: files.thumbnailUrl,
          file_name: files.fileName,
        })
        .returning()
        .get()
      touchProjectInDatabase(image.project_id, transaction)
      return image
    })
  } catch (error) {
    await Promise.all([
      rm(files.imagePath, { force: true }),
      rm(files.thumbnailPath, { force: true }),
    ])
    throw error
  }
}

async function writeBoth(
  { writeImage, writeThumbnail }: NewFiles,
  { imagePath, thumbnailPath }: ImageFiles,
): Promise<boolean> {
  if (!(await wasCreated(imagePath, writeImage))) return false
  try {
    if (await wasCreated(thumbnailPath, writeThumbnail)) {
      // a pasted picture lies nowhere else, and its row is on the disk at once
      await Promise.all([imagePath, thumbnailPath].map(flushFile))
      return true
    }
  } catch (error) {
    await Promise.all([imagePath, thumbnailPath].map(path => rm(path, { force: true })))
    throw error
  }
  await rm(imagePath, { force: true })
  return false
}

/** False when a file of that name was there; that file is another's and stays. */
async function wasCreated(path: string, write: NewFiles['writeImage']): Promise<boolean> {
  try {
    await write(path)
    return true
  } catch (error) {
    if (error instanceof Error && 'code' in error && error.code === 'EEXIST') return false
    // a full disk leaves half of it
    await rm(path, { force: true })
    throw error
  }
}

function readLiveFileNames(projectId: number): ReadonlySet<string> {
  const rows = getDb()
    .select({ fileName: imagesTable.file_name })
    .from(imagesTable)
    .where(and(eq(imagesTable.project_id, projectId), isNull(imagesTable.deleted_at)))
    .all()
  return new Set(rows.map(({ fileName }) => fileName))
}
