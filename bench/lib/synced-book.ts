import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { getSetupStore } from '@main/storage/setup-record'
import { initializeSyncRuntime } from '@main/sync/state/staging'
import { publish } from '@main/sync/testing/computers'

/** Gives the open workspace a sync folder and makes the launch's first publish. Returns the clean-up. */
export async function startPublishing(): Promise<() => void> {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-sync-'))
  initializeSyncRuntime(join(folder, 'user'))
  getSetupStore().set('localBackupCopyFolder', folder)
  await publish()
  return () => rmSync(folder, { recursive: true })
}
