import { join } from 'node:path'
import { BACKUP_DIR_NAME } from '@main/backup/backup-folders'
import { findBackupsBelow, type OfferedBackup } from '@main/backup/offered-backups'
import { appDirectoryName } from '@main/storage/setup-record'

/** What a folder holds in place of a workspace that opens. */
export type BackupOffer = {
  /** The workspace that the backups lie in, and that does not open; null where there is none. */
  readonly projectPath: string | null
  /** Why it does not open. */
  readonly reason: string | null
  readonly backups: readonly OfferedBackup[]
}

let offer: BackupOffer | null = null

export const offerBackupsOf = (projectPath: string, reason: string) =>
  makeOffer(join(projectPath, appDirectoryName, BACKUP_DIR_NAME), { projectPath, reason })

export const offerBackupsIn = (folder: string) =>
  makeOffer(folder, { projectPath: null, reason: null })

/** Null when there is no backup to offer. */
async function makeOffer(folder: string, about: Omit<BackupOffer, 'backups'>) {
  const backups = await findBackupsBelow(folder)
  offer = backups.length > 0 ? { ...about, backups } : null
  return offer
}

/** A page can't name any other folder of this computer. */
export function findOffered(path: string) {
  const backup = offer?.backups.find(offered => offered.path === path)
  if (!offer || !backup)
    throw new Error('This backup is no longer offered. Choose its folder again.')
  return { backup, projectPath: offer.projectPath }
}
