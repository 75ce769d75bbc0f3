import { renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { moveDeviceCopies } from '@main/backup/copies/copy-folder'
import {
  getBackupCopyDeviceFolder,
  rotateBackupCopyDeviceFolder,
} from '@main/backup/copies/copy-preferences'
import { getProjectDirSync } from '@main/storage/setup-record'
import { EARLIER_TIP_FILE, WORKSPACE_TIP_FILE } from '@main/storage/workspace-paths'
import { debugLogger } from '@main/utils/logger'
import {
  type SnapshotTip,
  type SyncWorkspaceState,
  snapshotTipSchema,
} from '@shared/sync/snapshot-records'
import { z } from 'zod'
import { PENDING_SUFFIX } from '../common/constants'
import { readRecordFile, toReadableJson } from '../common/record-files'
import { warnOnFailure } from '../common/warn-on-failure'
import { foldIntoTip } from '../format/lineage'
import { storedMap, syncReplacedDevicesStore } from './sync-stores'

const MAX_WORKSPACE_TIP_BYTES = 256 * 1024

const workspaceTipSchema = z.object({
  format: z.literal(1),
  workspace: z.string().min(1),
  device: z.string().min(1),
  tip: snapshotTipSchema,
  merged: snapshotTipSchema.optional(),
  restoredFrom: z.int().nonnegative().optional(),
})

/** For a computer that loses its application data. */
const getWorkspaceTipPath = () => join(getProjectDirSync(), WORKSPACE_TIP_FILE)

async function readTipIn(folder: string, workspace: string) {
  for (const name of [WORKSPACE_TIP_FILE, EARLIER_TIP_FILE]) {
    const path = join(folder, name)
    const record = await readRecordFile(path, workspaceTipSchema, MAX_WORKSPACE_TIP_BYTES)
    if (record?.workspace === workspace) return record
  }
  return null
}

const states = storedMap('syncWorkspaces')

export const syncStateStore = {
  get: states.get,
  /** Replaces the whole record: each writer drops the fields that no longer hold. */
  set(uuid: string, state: SyncWorkspaceState): void {
    // Were the program ended between the two, an outdated one would make the workspace look like an older copy.
    removeTipBesideDatabase()
    states.set(uuid, state)
    recordTipBesideDatabase(uuid, state)
  },
}

function removeTipBesideDatabase(): void {
  try {
    rmSync(getWorkspaceTipPath(), { force: true })
    rmSync(join(getProjectDirSync(), EARLIER_TIP_FILE), { force: true })
  } catch (error) {
    debugLogger.backup('warn', 'Could not remove an outdated sync tip', error)
  }
}

/** Notes that the workspace now covers `other`, and whatever was settled before and not published. */
export function recordSettledDivergence(uuid: string, other: SnapshotTip): void {
  const state = syncStateStore.get(uuid) ?? { tip: null }
  syncStateStore.set(uuid, { ...state, merged: foldIntoTip(other, state.merged) })
}

function recordTipBesideDatabase(workspace: string, state: SyncWorkspaceState): void {
  const { tip, merged, restoredFrom } = state
  if (!tip) return
  try {
    const path = getWorkspaceTipPath()
    const device = getBackupCopyDeviceFolder()
    writeFileSync(
      path + PENDING_SUFFIX,
      toReadableJson({ format: 1, workspace, device, tip, merged, restoredFrom }),
    )
    renameSync(path + PENDING_SUFFIX, path)
  } catch (error) {
    debugLogger.backup('warn', 'Could not record the sync tip beside the database', error)
  }
}

/**
 * The tip file tells where the database stands when this computer's own record doesn't: it is gone, or
 * an older copy of the workspace was put back. Without it the others would meet a stranger, or take that
 * older copy for new work and follow it.
 */
export async function recoverSyncState(uuid: string): Promise<void> {
  const readKnownTip = () => states.get(uuid)?.tip?.reference.id
  const known = readKnownTip()
  if (!known && states.get(uuid)) return
  const record = await readTipIn(getProjectDirSync(), uuid)
  if (!record || record.tip.reference.id === known) return
  // Another step may have moved on meanwhile, the record with it.
  if (readKnownTip() !== known) return
  const { tip, merged, restoredFrom, device } = record
  if (known) return goOnFromOlderTip(uuid, { tip, merged })
  const replaced = device === getBackupCopyDeviceFolder() ? null : device
  if (replaced) syncReplacedDevicesStore.record(uuid, { device: replaced, at: Date.now() })
  syncStateStore.set(uuid, { tip, merged, restoredFrom })
  const details = { workspace: uuid, tip: tip.reference.id, replaced }
  debugLogger.backup('info', 'Recovered the sync tip recorded beside the database', details)
}

/**
 * For a backup that took the place of a lost database, or with which a workspace begins here. One from before
 * the workspace was synced stands nowhere: the writer is asked how it goes on.
 */
export async function goOnFromBackup(uuid: string, backupFolder: string): Promise<void> {
  const { tip = null, merged, restoredFrom } = (await readTipIn(backupFolder, uuid)) ?? {}
  const known = states.get(uuid)?.tip?.reference.id
  if (known && known !== tip?.reference.id) goOnFromOlderTip(uuid, { tip, merged })
  else if (tip) syncStateStore.set(uuid, { tip, merged, restoredFrom })
}

/**
 * For a database that is older than what this computer published last. That lies in its old folder, and
 * comes back from there like another computer's work.
 */
function goOnFromOlderTip(uuid: string, state: SyncWorkspaceState): void {
  const device = getBackupCopyDeviceFolder()
  rotateBackupCopyDeviceFolder()
  syncReplacedDevicesStore.record(uuid, { device, at: Date.now() })
  syncStateStore.set(uuid, state)
  void warnOnFailure('Could not take the backup copies along', () => moveDeviceCopies(device))
  const details = { workspace: uuid, tip: state.tip?.reference.id, device }
  debugLogger.backup('info', 'The workspace is an older one, and catches up', details)
}
