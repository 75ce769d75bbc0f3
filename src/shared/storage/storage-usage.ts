/** What the workspace keeps on the disk, in the order in which Settings shows it. */
export const STORAGE_CATEGORIES = [
  'database',
  'media',
  'backups',
  'backupCopies',
  'sync',
  'other',
] as const

export type StorageCategory = (typeof STORAGE_CATEGORIES)[number]

export type StorageUsage = {
  readonly workspacePath: string
  readonly bytes: Readonly<Record<StorageCategory, number>>
  /** None when the volume doesn't say. */
  readonly freeBytes: number | null
}

/** Files in the workspace folder that the program never reads. */
export type ReclaimableItem = {
  /** Below the workspace folder, with `/` between the names. */
  readonly path: string
  readonly reason: 'damagedDatabase' | 'unlistedBackup' | 'unusedDatabase'
  readonly bytes: number
  /** The latest change among its files, in milliseconds. */
  readonly modifiedAt: number
}
