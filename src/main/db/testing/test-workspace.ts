/*
 * Builds throwaway workspaces, each in a temporary folder of its own, and makes the newest the one
 * that the program's global database functions use. The setup record and the database runtime are
 * put in place first, then the path is asked for and the file written, and only then is the
 * connection opened. The migrations run once, into a template whose bytes every workspace copies.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, resolve } from 'node:path'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { initializeSetupStoreRuntime } from '../../storage/setup-record'
import { openSetupStore } from '../../storage/setup-store'
import { buildDatabase } from '../create-workspace-database'
import { clearDbInstance, getSqliteConnection } from '../database'
import { getDatabasePath } from '../database-path'
import { initializeDatabaseRuntime } from '../database-runtime'

export type TestWorkspace = {
  /** The folder that the writer chose; the data folder lies in it. */
  readonly projectPath: string
  readonly databasePath: string
  /** Closes the database and removes the folder. */
  readonly close: () => void
}

/** Tests, benchmarks and soaks all start in the project's folder. */
const migrationsFolder = resolve('migrations')

/**
 * Filled by the first workspace and kept while this module is loaded.
 */
let template: Buffer | null = null

/** A set-up workspace in a temporary folder, its database migrated, empty and behind `getDb()`. */
export function createTestWorkspace(): TestWorkspace {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-workspace-'))
  const projectPath = join(folder, 'Books')
  completeSetup(join(folder, 'settings'), projectPath)
  initializeDatabaseRuntime({ migrationsFolder, migrationDebugInfo: {} })
  const databasePath = getDatabasePath()
  mkdirSync(dirname(databasePath), { recursive: true })
  template ??= buildTemplate()
  // Has to precede `getSqliteConnection()`, which should find a migrated file.
  writeFileSync(databasePath, template)
  const connection = getSqliteConnection()
  // Doesn't wait for the disk: a crash could cost data, but nobody needs it after the test.
  connection.pragma('synchronous = OFF')
  // Copies of the template would otherwise all share one name, and two workspaces in a test could
  // not be told apart by it.
  connection.prepare('UPDATE workspace_identity SET uuid = ?').run(uuidV7())
  const close = () => {
    // Closed before the removal, since Windows doesn't delete files that are open.
    clearDbInstance()
    rmSync(folder, { recursive: true, force: true })
  }
  return { projectPath, databasePath, close }
}

function completeSetup(settingsFolder: string, projectPath: string) {
  const store = openSetupStore(settingsFolder)
  store.set('setup', {
    setupComplete: true,
    theme: 'beta-test',
    name: 'Ada',
    projectPath,
    joinedAt: 1_700_000_000_000,
  })
  initializeSetupStoreRuntime(store)
}

function buildTemplate(): Buffer {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-template-'))
  const path = join(folder, 'template.db')
  buildDatabase(path, migrationsFolder)
  const bytes = readFileSync(path)
  rmSync(folder, { recursive: true })
  return bytes
}
