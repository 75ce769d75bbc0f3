/**
 * What sync has to know of backups and restores. There is no sync yet: it is off for every workspace,
 * so there is nobody to tell and nothing of it on the disk.
 */
export const recordRestoreForSync = (_restoredFrom: number): void => {}

/** The folder of the backup copies is also the one that computers sync through. */
export const onSyncFolderChanged = (): void => {}

/** The folder that the computers of this workspace share. */
export const findWorkspaceSyncDir = (): string | null => null
