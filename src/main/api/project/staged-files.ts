import { randomUUID } from 'node:crypto'
import { mkdirSync, renameSync, rmSync } from 'node:fs'
import { mkdir, readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { inTransaction, type Transaction } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { readProject } from './get-project'

/** Where pictures lie below the folder of a project. */
export const IMAGES = 'images'
export const THUMBNAILS = 'images/thumbnails'

const STAGING_PREFIX = '.copy-'
const openFolders = new Set<string>()

/**
 * The picture files of a new project. They wait in a folder of their own until the project has an id,
 * since pictures take their time and the database must not be held for so long.
 */
export type StagedFiles = {
  readonly folder: string
  /** Where each file goes, below the folder of the new project. The key is what its maker knows it by. */
  readonly places: Map<string, string>
}

/** Gives `work` a folder to stage files in, and clears away what it leaves there. */
export async function withStagedFiles<Result>(
  workspaceFolder: string,
  work: (staged: StagedFiles) => Promise<Result>,
): Promise<Result> {
  await removeLeftFolders(workspaceFolder)
  const folder = join(workspaceFolder, STAGING_PREFIX + randomUUID())
  openFolders.add(folder)
  try {
    await mkdir(join(folder, THUMBNAILS), { recursive: true })
    return await work({ folder, places: new Map() })
  } finally {
    await removeFolder(folder)
    openFolders.delete(folder)
  }
}

/** Writes a project and moves its files to it: all of it or nothing. `create` returns the new id. */
export function createProjectWithFiles(
  { folder, places }: StagedFiles,
  workspaceFolder: string,
  create: (transaction: Transaction) => number,
) {
  const moved: string[] = []
  try {
    return inTransaction(transaction => {
      const projectId = create(transaction)
      const projectFolder = join(workspaceFolder, `${projectId}`)
      mkdirSync(join(projectFolder, THUMBNAILS), { recursive: true })
      for (const place of places.values()) {
        renameSync(join(folder, place), join(projectFolder, place))
        moved.push(join(projectFolder, place))
      }
      return readProject(projectId, transaction).projects
    })
  } catch (error) {
    for (const path of moved) rmSync(path, { force: true })
    throw error
  }
}

/** A program that ended in the middle could not clean up after itself. */
async function removeLeftFolders(workspaceFolder: string): Promise<void> {
  const names = await readdir(workspaceFolder)
  const left = names
    .filter(name => name.startsWith(STAGING_PREFIX))
    .map(name => join(workspaceFolder, name))
    .filter(folder => !openFolders.has(folder))
  for (const folder of left) await removeFolder(folder)
}

async function removeFolder(folder: string): Promise<void> {
  try {
    await rm(folder, { recursive: true, force: true })
  } catch (error) {
    debugLogger.file('warn', 'Failed to remove staged pictures', { folder, error })
  }
}
