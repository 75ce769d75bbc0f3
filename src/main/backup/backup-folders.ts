import { join } from 'node:path'
import { getProjectDir } from '../storage/setup-record'

export const BACKUP_DIR_NAME = 'backups'
export const BACKUP_METADATA_FILE = 'backup-metadata.json'
/** The single daily backup that early releases kept. */
export const DAILY_BACKUP_ID = 'daily-backup'
/** Begins the names of folders with databases that a restore replaced and could not back up. */
export const DAMAGED_DATABASE_PREFIX = 'damaged-database-'

/** Asked for anew each time: the workspace may have moved. */
export const getBackupDir = async () => join(await getProjectDir(), BACKUP_DIR_NAME)
export const getBackupMetadataPath = async () => join(await getProjectDir(), BACKUP_METADATA_FILE)
