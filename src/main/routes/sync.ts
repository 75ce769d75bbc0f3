/*
 * Builds the table of sync requests: status and switch, joining or opening a shared workspace,
 * choosing between versions, conflicts and computers. Most entries check their arguments and hand
 * them to a sync function. The shell is needed only for picking a backup folder, and the door for
 * the operations that leave or enter a workspace.
 */
import type { Shell } from '@desktop-shell'
import { pickLocalBackupCopyFolder } from '@main/api/backup/choose-copy-folder'
import type { WorkspaceDoor } from '@main/api/setup/enter-workspace'
import { checked } from '@main/ipc/handler-table'
import { dismissSyncConflict } from '@main/sync/merge/sync-conflicts'
import { getSyncSetupCheck, moveWorkspaceAndTurnOnSync } from '@main/sync/setup/leave-cloud-folder'
import { openSharedWorkspace } from '@main/sync/setup/open-shared-workspace'
import { setSyncEnabled, turnOnSync } from '@main/sync/setup/sync-switch'
import { chooseWorkspaceToJoin, resolveWorkspaceCopy } from '@main/sync/setup/workspace-questions'
import { getSyncStatus, removeComputer, runSyncNow, syncPuller } from '@main/sync/sync-services'
import { uuidSchema } from '@shared/sync/snapshot-records'
import { SYNC_VERSION_CHOICES, SYNC_WORKSPACE_COPY_CHOICES } from '@shared/sync/sync-status'
import { z } from 'zod'
import { positiveIdSchema } from './arguments'

/**
 * Methods of `syncPuller` are put into the table by themselves, so they have to work without
 * `syncPuller` as their `this`.
 */
export const createSyncIpcHandlers = (shell: Shell, door: WorkspaceDoor) => ({
  getSyncStatus,
  setSyncEnabled: checked([z.boolean()], setSyncEnabled),
  getSyncSetupCheck,
  // The picker is passed as a function, so `turnOnSync` decides whether and when the writer is
  // asked.
  turnOnSync: () => turnOnSync(() => pickLocalBackupCopyFolder(shell)),
  moveWorkspaceAndTurnOnSync: checked([z.string().min(1)], destination =>
    moveWorkspaceAndTurnOnSync(destination, door.flush),
  ),
  syncNow: runSyncNow,
  adoptPreparedSnapshot: syncPuller.adoptPrepared,
  chooseSyncVersion: checked(
    [z.enum(SYNC_VERSION_CHOICES), uuidSchema.optional()],
    syncPuller.chooseVersion,
  ),
  chooseSyncWorkspace: checked([uuidSchema], chooseWorkspaceToJoin),
  openSharedWorkspace: checked([uuidSchema], uuid => openSharedWorkspace(uuid, door)),
  resolveSyncWorkspaceCopy: checked([z.enum(SYNC_WORKSPACE_COPY_CHOICES)], resolveWorkspaceCopy),
  dismissSyncConflict: checked([positiveIdSchema], branchId => {
    // Dismissing comes first so that the refresh can take it into account. If it throws, the
    // refresh is skipped.
    dismissSyncConflict(branchId)
    syncPuller.refreshConflicts()
  }),
  markSyncRestoreSeen: syncPuller.markRestoreSeen,
  removeSyncDevice: checked([z.string().min(1)], removeComputer),
})
