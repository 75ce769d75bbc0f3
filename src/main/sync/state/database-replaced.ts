import type { RestoredBackup } from '@main/backup/restore/restore-backup'
import { getSqliteConnection } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { warnOnFailure } from '../common/warn-on-failure'
import { readWorkspaceUuid } from '../format/database-facts'
import { tipWithSettledDivergence } from '../format/lineage'
import { recordReplacedHistory } from '../merge/replaced-history'
import { syncThread } from '../worker/sync-thread'
import { hashLiveDatabase } from './live-hash'
import { goOnFromBackup, recoverSyncState, syncStateStore } from './sync-state'

/** Launch migrations rewrite the database; the next pull must not read that as the writer's work. */
export const keepSyncTipAcrossMigration = (backupDatabasePath: string) =>
  warnOnFailure('Could not keep the sync tip across launch migrations', async () => {
    const workspace = readWorkspaceUuid(getSqliteConnection())
    const state = syncStateStore.get(workspace)
    const tip = tipWithSettledDivergence(state)
    if (!state || !tip) return
    const before = await syncThread.run('hashFile', backupDatabasePath)
    if (before !== (state.localSha256 ?? tip.reference.databaseSha256)) return
    syncStateStore.set(workspace, { ...state, localSha256: await hashLiveDatabase() })
    debugLogger.backup('info', 'Sync tip kept across launch migrations', { workspace })
  })

/** The tip stays: the restored database is published as a change on top of it, marked as a restore. */
export const recordRestoreForSync = ({ takenAt, replacedDatabase }: RestoredBackup) =>
  warnOnFailure('Could not note the restore for sync', async () => {
    const workspace = readWorkspaceUuid(getSqliteConnection())
    if (!syncStateStore.get(workspace)) await recoverSyncState(workspace)
    const state = syncStateStore.get(workspace)
    if (!state) return
    // Also while sync is off: it may go on later, and the others must not go back unasked.
    const { tip, localSha256 } = state
    syncStateStore.set(workspace, { tip, localSha256, restoredFrom: takenAt })
    const agreed = localSha256 ?? tip?.reference.databaseSha256
    // Nobody else knows what was written since the tip.
    if (!tip || !replacedDatabase || (await hashLiveDatabase()) === agreed) return
    recordReplacedHistory(replacedDatabase)
  })

/**
 * A backup that takes the place of a lost database is no decision to go back. This computer catches up from
 * where the backup stood, and the others keep what they wrote since.
 */
export const recordRecoveryForSync = ({ folder }: RestoredBackup) =>
  warnOnFailure('Could not note the recovery for sync', () =>
    goOnFromBackup(readWorkspaceUuid(getSqliteConnection()), folder),
  )
