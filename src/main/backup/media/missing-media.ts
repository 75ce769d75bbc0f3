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
  return Promise.all(
    backups.map(async backup => ({
      ...backup,
      missingMedia: await countMissingMedia(backup, present),
    })),
  )
}

async function countMissingMedia({ path, scope }: BackupRecord, present: StoredMedia) {
  if (scope === 'workspace') return 0
  const files = await readUsableMediaList(path).catch(() => null)
  return files?.filter(file => !isStored(file, present)).length ?? null
}
