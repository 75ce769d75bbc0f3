import { dirname, join } from 'node:path'
import { writeFileAtomic } from '../../storage/atomic-write'
import { readDirNames, readOptionalFile } from '../../storage/folder-access'
import { writeMediaFile } from '../../storage/media-files'
import type { BackupRecord } from '../backup-record'
import { listBackupsUnsafe } from '../catalog'
import { mediaListPath, readUsableMediaList } from '../media/media-list'
import { listStoredMedia, storedMediaPath } from '../media/media-store'
import { tryMediaFile } from '../media/try-media-file'
import { getWorkspaceCopyFolder, isChosenCopyFolderMissing } from './copy-folder'
import { getCopyPreference } from './copy-preferences'

/**
 * Gives the copied backups their pictures and songs, for as long as the deadline allows. Returns whether
 * all was looked at.
 */
export async function copyBackupMediaUnsafe(deadline: number): Promise<boolean> {
  const folder = await getWorkspaceCopyFolder()
  if (!folder || !getCopyPreference().enabled || (await isChosenCopyFolderMissing())) return true
  const copies = await readDirNames(folder)
  const copied = await listStoredMedia(folder)
  for (const backup of await listBackupsUnsafe()) {
    if (!copies.includes(backup.id)) continue
    await refreshMediaList(backup, folder)
    for (const stored of await findUncopiedMedia(backup, copied)) {
      const source = storedMediaPath(dirname(backup.path), stored)
      const isCopied = await tryMediaFile(async () => {
        await writeMediaFile(source, storedMediaPath(folder, stored))
        return true
      })
      if (isCopied) copied.add(stored)
      if (isCopied && Date.now() >= deadline) return false
    }
  }
  return true
}

/** The copy may be older than the names of what was stored last. */
async function refreshMediaList({ id, path }: BackupRecord, folder: string): Promise<void> {
  const copy = mediaListPath(join(folder, id))
  const list = await readOptionalFile(mediaListPath(path))
  if (list !== null && list !== (await readOptionalFile(copy))) await writeFileAtomic(copy, list)
}

/** What a backup has and its copy lacks, by stored name. */
export async function findUncopiedMedia(
  { path }: BackupRecord,
  copied: ReadonlySet<string>,
): Promise<string[]> {
  const names = new Set((await readUsableMediaList(path))?.map(({ stored }) => stored))
  const present = await listStoredMedia(dirname(path))
  return [...present].filter(stored => names.has(stored) && !copied.has(stored))
}
