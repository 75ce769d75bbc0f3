import { lstat } from 'node:fs/promises'
import { join } from 'node:path'
import { isNotFoundError } from '../../storage/folder-access'
import { getProjectDir } from '../../storage/setup-record'
import { getBackupDir } from '../backup-folders'
import { listBackupsUnsafe } from '../catalog'
import { REMOVED_MEDIA_DIR_NAME, REPLACED_MEDIA_DIR_NAME } from '../restore/backup-media'
import {
  type BackupMediaFile,
  readUsableMediaList,
  storedNames,
  withStoredNames,
  writeMediaList,
} from './media-list'
import { isStored, listStoredMedia, storeMedia } from './media-store'
import { tryMediaFile } from './try-media-file'

/**
 * Copies the pictures and songs that backups list and that nobody has stored yet, for as long as the
 * deadline allows. Returns whether all was looked at. What is gone by now stays listed as missing.
 */
export async function storeBackupMediaUnsafe(deadline: number): Promise<boolean> {
  const backupsFolder = await getBackupDir()
  const present = await listStoredMedia(backupsFolder)
  let known: ReadonlyMap<string, string> = new Map()
  for (const { path } of await listBackupsUnsafe()) {
    const listed = await readUsableMediaList(path)
    if (!listed) continue
    const files = withStoredNames(listed, known)
    // also when all are stored by now: the backup's own list has to say so
    if (!listed.every(file => isStored(file, present))) {
      const isDone = await storeFiles({ files, path, backupsFolder, present, deadline })
      if (!isDone) return false
    }
    known = new Map([...known, ...storedNames(files)])
  }
  return true
}

type Pass = {
  /** Each gets its stored name here. */
  readonly files: BackupMediaFile[]
  /** The folder of the backup. */
  readonly path: string
  readonly backupsFolder: string
  readonly present: Map<string, number>
  readonly deadline: number
}

async function storeFiles({ files, path, backupsFolder, present, deadline }: Pass) {
  const dataFolder = await getProjectDir()
  try {
    for (const [at, file] of files.entries()) {
      if (isStored(file, present)) continue
      const stored = await tryMediaFile(async () => {
        const source = await findSource(file, dataFolder, path)
        return source && storeMedia(source, file.size, backupsFolder, present)
      })
      if (!stored) continue
      files[at] = { ...file, stored }
      if (Date.now() >= deadline) return false
    }
    return true
  } finally {
    // also on a full disk: the next pass goes on from here
    await writeMediaList(path, files)
  }
}

/** A version that came from another computer may have moved or replaced the file meanwhile. */
async function findSource(file: BackupMediaFile, dataFolder: string, backupFolder: string) {
  const live = join(dataFolder, file.path)
  if (await isSameFile(live, file, { isUntouched: true })) return live
  for (const name of [REMOVED_MEDIA_DIR_NAME, REPLACED_MEDIA_DIR_NAME]) {
    const kept = join(backupFolder, name, file.path)
    if (await isSameFile(kept, file, { isUntouched: false })) return kept
  }
  return null
}

async function isSameFile(
  path: string,
  { size, modifiedAt }: BackupMediaFile,
  { isUntouched }: { isUntouched: boolean },
): Promise<boolean> {
  try {
    const facts = await lstat(path)
    return facts.isFile() && facts.size === size && (!isUntouched || facts.mtimeMs === modifiedAt)
  } catch (error) {
    if (isNotFoundError(error)) return false
    throw error
  }
}
