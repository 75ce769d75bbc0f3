import { resolve } from 'node:path'
import { getSqliteConnection } from '@main/db/database'
import { initializeDatabaseRuntime } from '@main/db/database-runtime'
import { runMigrate } from '@main/db/migrate'
import { initializeSetupStoreRuntime } from '@main/storage/setup-record'
import { openSetupStore } from '@main/storage/setup-store'
import { runDataMigrations } from '@main/upgrade/data-migrations'

/** Upgrades a workspace, and kills itself before its nth writing statement. Prints how many it ran if it lives. */
const [settingsFolder = '', backup = '', killAt = '0'] = process.argv.slice(2)

initializeSetupStoreRuntime(openSetupStore(settingsFolder))
initializeDatabaseRuntime({
  migrationsFolder: resolve('migrations'),
  migrationDebugInfo: {},
  runDataMigrations,
})

let steps = 0
const connection = getSqliteConnection()
const methods = [
  [Object.getPrototypeOf(connection), 'exec'],
  // BEGIN and COMMIT are run as statements too
  [Object.getPrototypeOf(connection.prepare('SELECT 1')), 'run'],
]
for (const [prototype, name] of methods) {
  const original = prototype[name]
  prototype[name] = function (this: unknown, ...args: unknown[]) {
    if (++steps === Number(killAt)) process.kill(process.pid, 'SIGKILL')
    return original.apply(this, args)
  }
}

await runMigrate({ verifiedStartupBackupPath: backup })
console.log(steps)
