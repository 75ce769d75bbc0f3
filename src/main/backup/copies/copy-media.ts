import { dirname, join } from 'node:path'
import { writeFileAtomic } from '../../storage/atomic-write'
import { readDirNames, readOptionalFile } from '../../storage/folder-access'
import { takeMedia } from '../../storage/media-files'
import { removePath } from '../../storage/paths'
import type { BackupRecord } from '../backup-record'
import { listBackupsUnsafe } from '../catalog'
import { type BackupMediaFile, mediaListPath, readUsableMediaList } from '../media/media-list'
import {
  isStored,
  listStoredMedia,
  type StoredMedia,
  storedContent,
  storedMediaPath,
} from '../media/media-store'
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
    for (const [stored, file] of await findUncopiedMedia(backup, copied)) {
      const source = storedMediaPath(dirname(backup.path), stored)
      const target = storedMediaPath(folder, stored)
      const isCopied = await tryMediaFile(async () => {
        if (await takeMedia(source, target, storedContent(stored, file))) return true
        // damaged on the disk: without it, the next pass stores the picture again
        await removePath(source)
        return false
      })
      if (isCopied) copied.set(stored, file.size)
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
  copied: StoredMedia,
): Promise<Map<string, BackupMediaFile>> {
  const present = await listStoredMedia(dirname(path))
  const uncopied = new Map<string, BackupMediaFile>()
  for (const file of (await readUsableMediaList(path)) ?? []) {
    const isUncopied = isStored(file, present) && !isStored(file, copied)
    if (file.stored && isUncopied) uncopied.set(file.stored, file)
  }
  return uncopied
}
