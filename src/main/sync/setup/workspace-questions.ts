/*
 * Carries out the writer's answers to two questions: which offered workspace to join, and whether
 * a copied folder is the moved workspace or a separate one. Each answer is checked against the
 * current state first, so an outdated one changes nothing; then it is stored, and sync is set
 * going on it.
 */
import { recordFormerUuid } from '@main/backup/backup-owner'
import { getSqliteConnection } from '@main/db/database'
import { WORKSPACE_IDENTITY_ROW_ID } from '@main/db/sync-identities'
import { runBackupOperation } from '@main/storage/operation-queue'
import { debugLogger } from '@main/utils/logger'
import type { WorkspaceCopyChoice } from '@shared/sync/sync-status'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { readWorkspaceUuid } from '../format/database-facts'
import { syncStateStore } from '../state/sync-state'
import { syncPreference, syncWorkspaceFolderStore } from '../state/sync-stores'
import { readWorkspaceFolder, workspaceCopyState } from '../state/workspace-copy'
import { syncPuller } from '../sync-services'
import { syncAnew } from './sync-switch'

/** Only a workspace that the last pull offered, so that a page can't point sync at any folder. */
export function chooseWorkspaceToJoin(uuid: string): 'saved' | 'not-offered' {
  const ownUuid = readWorkspaceUuid(getSqliteConnection())
  const isOffered = syncPuller.getStatus().workspaces.some(offered => offered.uuid === uuid)
  // A tip means this workspace already has a place in a sync history, and the record written below
  // would wipe it.
  if (!isOffered || syncStateStore.get(ownUuid)?.tip) return 'not-offered'
  syncStateStore.set(ownUuid, { tip: null, join: uuid })
  syncPuller.pullSoon()
  return 'saved'
}

/** Queued, so that no publish or pull reads the identity while it changes. */
export const resolveWorkspaceCopy = (choice: WorkspaceCopyChoice) =>
  runBackupOperation(() => {
    if (!workspaceCopyState.get()) return 'nothing-to-resolve' as const
    const connection = getSqliteConnection()
    const former = readWorkspaceUuid(connection)
    const uuid = choice === 'separate' ? uuidV7() : former
    if (choice === 'separate') {
      recordFormerUuid(uuid, former)
      connection
        .prepare('UPDATE workspace_identity SET uuid = ? WHERE id = ?')
        .run(uuid, WORKSPACE_IDENTITY_ROW_ID)
    }
    // With 'separate' the former uuid keeps its own entry, so the original folder stays recorded
    // for the workspace that was copied.
    syncWorkspaceFolderStore.set(uuid, readWorkspaceFolder())
    syncPreference.setEnabled(uuid, true)
    workspaceCopyState.set(null)
    debugLogger.backup('info', 'Settled a copied workspace folder', { choice })
    // Needs the preference set above: syncAnew returns at once while sync is off.
    syncAnew()
    return 'resolved' as const
  })
