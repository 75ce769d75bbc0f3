export type BackupKind = 'daily' | 'update' | 'pre_restore' | 'pre_adopt' | 'set_aside' | 'manual'

/** `workspace`: an early backup whose own folder holds all that lay beside the database. */
export type BackupScope = 'database' | 'workspace'

export type BackupRecord = {
  /** The name of its folder. */
  readonly id: string
  /** When it was taken, in milliseconds. */
  readonly timestamp: number
  /** Of the program that took it. */
  readonly version: string
  readonly description: string
  /** All bytes in its folder when it was taken. */
  readonly size: number
  readonly path: string
  /** Earlier releases wrote neither kind nor scope. */
  readonly kind?: BackupKind | undefined
  readonly scope?: BackupScope | undefined
  readonly integrityVerifiedAt?: number | undefined
}

export const AUTOMATIC_DAILY_BACKUP_DESCRIPTION = 'Automatic daily backup'
export const UPDATE_BACKUP_DESCRIPTION_PREFIX = 'Automatic backup before update to '
export const PRE_RESTORE_BACKUP_DESCRIPTION_PREFIX = 'Automatic backup before restoring backup '
export const PRE_ADOPT_BACKUP_DESCRIPTION_PREFIX = 'Automatic backup before adopting changes from '
export const SET_ASIDE_OTHER_BACKUP_DESCRIPTION_PREFIX = 'Version set aside from '
export const SET_ASIDE_OWN_BACKUP_DESCRIPTION_PREFIX =
  "This computer's version, set aside for the one from "

export const isAutomaticDailyBackup = ({ kind, description }: BackupRecord) =>
  kind ? kind === 'daily' : description === AUTOMATIC_DAILY_BACKUP_DESCRIPTION

export const isAutomaticUpdateBackup = ({ kind, description }: BackupRecord) =>
  kind ? kind === 'update' : description.startsWith(UPDATE_BACKUP_DESCRIPTION_PREFIX)
