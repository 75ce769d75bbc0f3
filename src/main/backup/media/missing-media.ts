import { dirname } from 'node:path'
import type { BackupRecord } from '../backup-record'
import { readUsableMediaList } from './media-list'
import { isStored, listStoredMedia, type StoredMedia } from './media-store'

export type BackupWithMedia = BackupRecord & {
  /** How many pictures and songs it lacks; null when it holds the texts alone. */
  readonly missingMedia: number | null
}

/** Looks at the files themselves, so that no backup is ever taken for whole that isn't. */
export async function withMissingMedia(
  backups: readonly BackupRecord[],
): Promise<BackupWithMedia[]> {
  const [first] = backups
  if (!first) return []
  // pictures that can't be read now are missing, and must not hide the texts
  const present = await listStoredMedia(dirname(first.path)).catch(() => new Map<string, number>())
  const described: BackupWithMedia[] = []
  // one after the other: each list may name thousands of pictures, and other requests go through between them
  for (const backup of backups) {
    described.push({ ...backup, missingMedia: await countMissingMedia(backup, present) })
  }
  return described
}

async function countMissingMedia({ path, scope }: BackupRecord, present: StoredMedia) {
  if (scope === 'workspace') return 0
  const files = await readUsableMediaList(path).catch(() => null)
  return files?.filter(file => !isStored(file, present)).length ?? null
}
