import { getSqliteConnection } from '@main/db/database'
import { debugLogger } from '@main/utils/logger'
import { warnOnFailure } from '../common/warn-on-failure'
import { readWorkspaceUuid } from '../format/database-facts'
import { tipWithSettledDivergence } from '../format/lineage'
import { syncThread } from '../worker/sync-thread'
import { hashLiveDatabase } from './live-hash'
import { syncStateStore } from './sync-state'
import { syncPreference } from './sync-stores'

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
export const recordRestoreForSync = (restoredFrom: number) =>
  warnOnFailure('Could not note the restore for sync', () => {
    const workspace = readWorkspaceUuid(getSqliteConnection())
    if (!syncPreference.isEnabled()) return
    const { tip = null, localSha256 } = syncStateStore.get(workspace) ?? {}
    syncStateStore.set(workspace, { tip, localSha256, restoredFrom })
  })
