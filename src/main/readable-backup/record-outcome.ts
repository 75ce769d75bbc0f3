import { readableMessageOf } from '@main/storage/file-errors'
import { runBackupOperation } from '@main/storage/operation-queue'
import { debugLogger } from '@main/utils/logger'
import { countOwed } from './queue'
import { getReadableBackupSettings, writeSettings } from './settings'

/**
 * Stores how a batch ended. It waits its turn in the operation queue, since any row written during a
 * restore or a sync install aborts that.
 */
export function recordOutcome(projectId: number, failures: readonly unknown[]): Promise<void> {
  return runBackupOperation(() =>
    failures.length > 0
      ? markProjectError(projectId, failures.at(-1))
      : markProjectProgress(projectId),
  ).catch(error =>
    debugLogger.backup('error', 'Could not record readable backup error', { projectId, error }),
  )
}

/** An error stays on show until its document has been copied too. */
function markProjectProgress(projectId: number): void {
  const now = new Date()
  const initial_sync_status =
    getReadableBackupSettings(projectId).initialSyncTotal > 0 ? 'complete' : 'idle'
  const recovered =
    countOwed(projectId) === 0 && ({ last_error: null, initial_sync_status } as const)
  writeSettings(projectId, { last_run_at: now, last_success_at: now, ...recovered })
}

/** A retry that fails as before writes nothing: sync would publish every one. */
function markProjectError(projectId: number, error: unknown): void {
  const last_error = readableMessageOf(error)
  if (getReadableBackupSettings(projectId).lastError === last_error) return
  writeSettings(projectId, { last_error, initial_sync_status: 'paused' })
}
