import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, resolve } from 'node:path'
import { initializeEditorRecoveryRuntime } from '@main/api/editor-save/recovery-copies'
import { initializeLocalBackupCopyRuntime } from '@main/backup/copies/copy-preferences'
import { clearDbInstance, getSqliteConnection } from '@main/db/database'
import { initializeDatabaseRuntime } from '@main/db/database-runtime'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import {
  getProjectDirSync,
  getSetupStore,
  initializeSetupStoreRuntime,
} from '@main/storage/setup-record'
import { openSetupStore } from '@main/storage/setup-store'
import { manifestPathOf, snapshotsDirOf } from '../common/folder-layout'
import { readWorkspaceUuid } from '../format/database-facts'
import type { SnapshotManifest } from '../format/manifest'
import { publishWorkspaceSnapshot } from '../publish/publish-pass'
import { adoptPreparedSnapshot } from '../pull/install-snapshot'
import type { PullOutcome } from '../pull/pull-outcome'
import { pullWorkspace } from '../pull/pull-pass'
import { initializeSyncRuntime } from '../state/staging'
import { findWorkspaceSyncDir } from '../state/sync-folder'
import { syncPreference } from '../state/sync-stores'

/*
 * A computer is a folder with settings, staging and a workspace. The main process keeps its state in
 * modules, so one process plays one computer at a time.
 */

/** An empty workspace with sync turned on. Returns the computer's folder. */
export function createComputer(name: string, syncFolder: string): string {
  const folder = dirname(createTestWorkspace().projectPath)
  getSetupStore().set('localBackupCopyFolder', syncFolder)
  getSetupStore().set('localBackupCopyDeviceFolder', name)
  syncPreference.setEnabled(readWorkspaceUuid(getSqliteConnection()), true)
  return folder
}

/** Closes the previous computer's database, and reads this one's settings as a start would. */
export function loadComputerSettings(folder: string): void {
  const userData = join(folder, 'settings')
  clearDbInstance()
  initializeDatabaseRuntime({ migrationsFolder: resolve('migrations'), migrationDebugInfo: {} })
  initializeSetupStoreRuntime(openSetupStore(userData))
  initializeLocalBackupCopyRuntime(userData)
  initializeEditorRecoveryRuntime(userData)
  initializeSyncRuntime(userData)
}

export function switchTo(folder: string): void {
  loadComputerSettings(folder)
  getSqliteConnection().pragma('synchronous = OFF')
}

/** Computers that see one sync folder. `on(name)` switches to one, and makes it on first use. */
export function createSyncGroup() {
  const syncFolder = mkdtempSync(join(tmpdir(), 'larkspine-sync-'))
  const computers = new Map<string, string>()
  return {
    syncFolder,
    folderOf: (name: string) => computers.get(name) ?? '',
    on(name: string): void {
      const folder = computers.get(name) ?? createComputer(name, syncFolder)
      computers.set(name, folder)
      switchTo(folder)
    },
    close(): void {
      clearDbInstance()
      for (const folder of [syncFolder, ...computers.values()]) {
        rmSync(folder, { recursive: true, force: true })
      }
    },
  }
}

export type SyncGroup = ReturnType<typeof createSyncGroup>

/** With a writer who loads a version that was chosen over theirs, once they have read of it. */
export async function pull({ installs = true } = {}): Promise<PullOutcome> {
  const outcome = await pullWorkspace({ canInstall: () => installs, prepared: null })
  if (!installs || outcome.status !== 'ready') return outcome
  return { ...outcome, ...(await adoptPreparedSnapshot(outcome.prepared)) }
}

/** Fails when there was nothing to publish. */
export async function publish(): Promise<SnapshotManifest> {
  const result = await publishWorkspaceSnapshot()
  if (result.status !== 'published') throw new Error(`Nothing was published: ${result.status}`)
  return result.manifest
}

export const deviceDirOf = (device: string) => join(findWorkspaceSyncDir() ?? '', device)

export const snapshotFile = (device: string, name: string) =>
  join(snapshotsDirOf(deviceDirOf(device)), name)

export const listSnapshotFiles = (device: string) => readdirSync(snapshotFile(device, '')).sort()

export function rewriteManifest(manifest: SnapshotManifest, change: object): void {
  const path = manifestPathOf(deviceDirOf(manifest.device), manifest.id)
  writeFileSync(path, JSON.stringify({ ...manifest, ...change }))
}

export const mediaPath = (path: string) => join(getProjectDirSync(), path)
export const readMedia = (path: string) => readFileSync(mediaPath(path), 'utf8')

export function writeMedia(path: string, contents: string): void {
  mkdirSync(dirname(mediaPath(path)), { recursive: true })
  writeFileSync(mediaPath(path), contents)
}
