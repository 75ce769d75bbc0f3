import { refreshMentions } from '@main/api/derived-data/refresh-mentions'
import { restoreBackup } from '@main/backup/backups'
import { isDamagedBackupError } from '@main/backup/damaged-backup'
import { IncompleteRollbackError } from '@main/backup/restore/replace-database'
import { readOpenDatabaseChangeCount } from '@main/db/database'
import { UnknownSchemaError } from '@main/db/known-schema'
import { getHumanReadableSqliteErrorMessage, isStorageError } from '@main/db/readable-errors'
import { isSqliteCorruptionError } from '@main/db/sqlite-errors'
import { catchUpReadableBackups } from '@main/readable-backup/catch-up'
import { toReadableFileError } from '@main/storage/file-errors'
import { recordRecoveryForSync, recordRestoreForSync } from '@main/sync/state/database-replaced'
import { syncPublisher } from '@main/sync/sync-services'
import { getAppVersion } from '@main/utils/app-version'
import { messageOf } from '@shared/utils/message-of'

type RestoreFailure = {
  readonly reason: 'storage-access' | 'unknown-schema' | 'damaged-backup' | 'rollback-incomplete'
  readonly message: string
}

type RestoreAnswer = { readonly success: true } | ({ readonly success: false } & RestoreFailure)

/** The page explains what the disk or the system refused, and which backups cannot be used. */
export async function restoreWorkspace(id: string): Promise<RestoreAnswer> {
  // No database is open when the writer recovers a lost one from the set-up page.
  const isOpen = readOpenDatabaseChangeCount() !== undefined
  try {
    const record = isOpen ? recordRestoreForSync : recordRecoveryForSync
    await restoreBackup(id, getAppVersion(), record)
    refreshMentions()
    catchUpReadableBackups()
    // The count of changes, which the publisher goes by, begins anew with the restored database.
    syncPublisher.publishSoon()
    return { success: true }
  } catch (error) {
    console.error('Failed to restore backup:', error)
    const failure = explainFailedRestore(error)
    if (!failure) throw error
    return { success: false, ...failure }
  }
}

/** What the writer can do something about; null for any other error. */
export function explainFailedRestore(error: unknown): RestoreFailure | null {
  const cause = error instanceof Error && error.cause
  if (cause instanceof IncompleteRollbackError) {
    return { reason: 'rollback-incomplete', message: cause.message }
  }
  if (cause instanceof UnknownSchemaError) {
    return { reason: 'unknown-schema', message: cause.message }
  }
  if (isDamagedBackupError(cause)) {
    return {
      reason: 'damaged-backup',
      message:
        'This backup is damaged, or your cloud service is still copying it. Choose another one, or try again later.',
    }
  }
  const message = refusalOf(cause)
  return message ? { reason: 'storage-access', message } : null
}

function refusalOf(cause: unknown): string | undefined {
  if (isSqliteCorruptionError(cause)) return
  if (isStorageError(cause)) return getHumanReadableSqliteErrorMessage(cause)
  const readable = toReadableFileError(cause)
  return readable === cause ? undefined : messageOf(readable)
}
