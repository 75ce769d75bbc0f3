import { constants } from 'node:fs'
import { chmod, copyFile, rename, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { debugLogger } from '../utils/logger'
import { DATABASE_RUNTIME_FILES } from './database-files'
import { retryFilesystemOperation } from './filesystem-retry'
import { flushFile, pathExists, removePath } from './paths'
import { WORKSPACE_DB_FILE } from './setup-record'

/** A file or folder that makes room for its replacement, and where it waits meanwhile. */
export type MovedPath = {
  readonly live: string
  readonly aside: string
  /** For a replacement that has to leave again and can't be removed. */
  readonly quarantine: string
}

/** Marks the names of one swap: by process and time, so that the next start knows whose they are. */
export const makeSwapToken = () =>
  `${process.pid}-${Date.now()}-${Math.random().toString(36).slice(2) || '0'}`

export const movedPathFor = (folder: string, name: string, token: string): MovedPath => ({
  live: join(folder, name),
  aside: join(folder, `.${name}.${token}.previous`),
  quarantine: join(folder, `.${name}.${token}.failed`),
})

export type DatabaseSwap = {
  /** The replacement, until it gets the live name. */
  readonly staged: string
  /** The database, its log and the log's index. */
  readonly files: readonly MovedPath[]
  readonly moved: MovedPath[]
  isInstalled: boolean
}

export const planDatabaseSwap = (folder: string, token: string): DatabaseSwap => ({
  staged: join(folder, `.${WORKSPACE_DB_FILE}.${token}.pending`),
  files: DATABASE_RUNTIME_FILES.map(name => movedPathFor(folder, name, token)),
  moved: [],
  isInstalled: false,
})

/** A backup that comes from a read-only medium is write-protected, which a workspace must not be. */
export async function stageDatabase(source: string, { staged }: DatabaseSwap): Promise<void> {
  await retryFilesystemOperation(() => copyFile(source, staged, constants.COPYFILE_FICLONE))
  const { mode } = await stat(staged)
  // only where it is needed: some network drives refuse every change of permissions
  if (!(mode & OWNER_MAY_WRITE)) await chmod(staged, mode | OWNER_MAY_WRITE)
}

const OWNER_MAY_WRITE = 0o200

/**
 * Gives the staged database the live name. The database must be closed, and the staged file flushed.
 * The old one leaves first and its log after it: at any moment the next start finds either whole.
 */
export async function installStagedDatabase(swap: DatabaseSwap): Promise<void> {
  for (const file of swap.files) {
    if (!(await pathExists(file.live))) continue
    await retryFilesystemOperation(() => rename(file.live, file.aside))
    swap.moved.push(file)
  }
  await retryFilesystemOperation(() => rename(swap.staged, swap.files[0]!.live))
  swap.isInstalled = true
}

/**
 * Puts the old database back. The replacement and its log leave first: beside the old database, that
 * log would be written into it. The old one comes last, since its name makes everything else count.
 */
export async function putDatabaseBack({ files, moved, staged, isInstalled }: DatabaseSwap) {
  if (isInstalled) for (const file of files.toReversed()) await takeOffLiveName(file)
  for (const file of moved.toReversed()) {
    if (file === files[0]) await returnDatabase(file, staged)
    else await returnToLiveName(file)
  }
  await removeQuarantined(files)
}

/** Puts back one file or folder that is no database. */
export async function restoreOriginalPath(path: MovedPath): Promise<void> {
  await takeOffLiveName(path)
  await returnToLiveName(path)
  await removeQuarantined([path])
}

async function takeOffLiveName({ live, quarantine }: MovedPath): Promise<void> {
  try {
    await removePath(live)
  } catch (removal) {
    await retryFilesystemOperation(() => rename(live, quarantine)).catch(failure => {
      throw new Error(`Could not move replacement aside after ${removal}: ${failure}`)
    })
  }
}

const returnToLiveName = ({ aside, live }: MovedPath) =>
  retryFilesystemOperation(() => rename(aside, live))

/** Where a rename is refused a copy may work; it too gets the live name only when it is whole. */
async function returnDatabase(file: MovedPath, staged: string): Promise<void> {
  try {
    await returnToLiveName(file)
  } catch (refusal) {
    try {
      await retryFilesystemOperation(() => copyFile(file.aside, staged))
      await flushFile(staged)
      await retryFilesystemOperation(() => rename(staged, file.live))
    } catch (failure) {
      throw new Error(`Could not put the original database back after ${refusal}: ${failure}`)
    }
  }
}

async function removeQuarantined(paths: readonly MovedPath[]): Promise<void> {
  for (const { quarantine } of paths) {
    await removePath(quarantine).catch(error =>
      debugLogger.backup('warn', `Failed to remove quarantined replacement ${quarantine}`, error),
    )
  }
}
