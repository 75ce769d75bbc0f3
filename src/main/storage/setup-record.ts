import { join } from 'node:path'
import { debugLogger } from '../utils/logger'
import type { SetupRecord, SetupStore } from './setup-store'

/** The folder inside the workspace folder that holds the database and all media files. */
export const appDirectoryName = 'Larkspine Rorar'
export const WORKSPACE_DB_FILE = 'larkspine-data.db'

let store: SetupStore | null = null

export function initializeSetupStoreRuntime(setupStore: SetupStore): void {
  store = setupStore
}

export function getSetupStore(): SetupStore {
  if (!store) throw new Error('Setup store runtime has not been initialized')
  return store
}

export type Setup = SetupRecord & {
  readonly currentProjectId: number | null
  readonly setupCompleted: boolean
}

export function getSetupFromStore(): Setup {
  const record = getSetupStore().get('setup')
  if (!record?.setupComplete) throw new Error('Setup is not complete')
  return {
    ...record,
    currentProjectId: record.currentProjectId ?? null,
    setupCompleted: record.setupComplete,
  }
}

/** Changes some fields of the record and keeps the others. */
export function updateSetupRecord(change: Partial<SetupRecord>): void {
  const settings = getSetupStore()
  const record = settings.get('setup')
  if (!record) throw new Error('Setup is not initialized')
  settings.set('setup', { ...record, ...change })
}

export function checkSetup(): boolean {
  try {
    return getSetupStore().get('setup')?.setupComplete ?? false
  } catch (error) {
    debugLogger.system('error', 'Error checking setup', error)
    return false
  }
}

/**
 * The workspace data folder. Only set-up creates it: were it made here, a workspace on a drive that
 * is not plugged in would open as an empty one.
 */
export function getProjectDirSync(): string {
  return join(getSetupFromStore().projectPath, appDirectoryName)
}

export async function getProjectDir(): Promise<string> {
  return getProjectDirSync()
}
