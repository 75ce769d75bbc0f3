import { existsSync } from 'node:fs'
import { lstat, mkdir, open, realpath, rm } from 'node:fs/promises'
import { basename, dirname, join, resolve } from 'node:path'
import { retryFilesystemOperation } from './filesystem-retry'
import { isNotFoundError } from './folder-access'

/** True also for a link that leads nowhere: something has the name. */
export async function pathExists(path: string): Promise<boolean> {
  try {
    await lstat(path)
    return true
  } catch (error) {
    if (isNotFoundError(error)) return false
    throw error
  }
}

/** Of a path that doesn't exist yet, the part that does. */
export async function toRealPath(path: string): Promise<string> {
  try {
    return await realpath(resolve(path))
  } catch (error) {
    const parent = dirname(path)
    if (!isNotFoundError(error) || parent === path) throw error
    return join(await toRealPath(parent), basename(path))
  }
}

/** Removes a file, or a folder with all that is in it. One that is gone already is fine. */
export const removePath = (path: string): Promise<void> =>
  retryFilesystemOperation(() => rm(path, { recursive: true, force: true }))

/**
 * Returns once the disk has the whole file, so that a power cut can't leave half of it. Copies of
 * write-protected pictures are write-protected too. Windows alone can't flush them; they go without.
 */
export async function flushFile(path: string): Promise<void> {
  const isWindows = process.platform === 'win32'
  const file = await open(path, isWindows ? 'r+' : 'r').catch(error => {
    if (isWindows && error.code === 'EPERM') return null
    throw error
  })
  try {
    await file?.sync()
  } finally {
    await file?.close()
  }
}

/**
 * Creates a folder and those above it. Node's own recursive way never ends where a place answers that
 * what is there does not exist.
 */
export async function createFolder(folder: string): Promise<void> {
  const parent = dirname(folder)
  if (parent !== folder && !existsSync(parent)) await createFolder(parent)
  await mkdir(folder).catch(error => {
    if (error.code !== 'EEXIST') throw error
  })
}

/** Creates `folder` below `root`, but never `root` itself: that may be a drive that is unplugged. */
export async function createFolderBelow(root: string, folder: string): Promise<void> {
  if (!(await pathExists(root))) {
    throw new Error(`The folder ${root} is not available. It may have been moved or unplugged.`)
  }
  await mkdir(folder, { recursive: true })
}
