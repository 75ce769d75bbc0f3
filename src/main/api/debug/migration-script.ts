import { createRequire } from 'node:module'
import { dirname } from 'node:path'
import { pathToFileURL } from 'node:url'
import { recordMigration } from '@main/db/migration-history'
import type { SqliteConnection } from '@main/db/open-database'

type ScriptContext = {
  readonly sqlite: SqliteConnection
  readonly dbPath: string
  readonly projectDir: string
  readonly markApplied: () => void
}

type Runner = (context: ScriptContext) => unknown

const isRunner = (value: unknown): value is Runner => typeof value === 'function'

/** Runs the file's top-level code. The hash keeps a changed file from being served from Node's cache. */
export async function loadRunner(scriptPath: string, hash: string): Promise<Runner> {
  // CommonJS files are cached by path, whatever the URL's query
  const require = createRequire(import.meta.url)
  delete require.cache[require.resolve(scriptPath)]
  const url = `${pathToFileURL(scriptPath).href}?larkspineMigrationHash=${hash}`
  const module = await import(/* @vite-ignore */ url)
  const runner = [module.run, module.default, module.default?.run].find(isRunner)
  if (runner) return runner
  throw new Error('Migration file must export a function as default export or named export `run`.')
}

/** Runs inside the caller's transaction. Returns the number of rows changed, without the marker's. */
export function applyRunner(sqlite: SqliteConnection, runner: Runner, marker: string): number {
  const totalChanges = () => sqlite.prepare<[], number>('SELECT total_changes()').pluck().get()!
  const before = totalChanges()
  let markerRows: number | undefined
  const markApplied = () => {
    markerRows ??= recordMigration(sqlite, marker).changes
  }
  const dbPath = sqlite.name
  refuseAsync(runner({ sqlite, dbPath, projectDir: dirname(dbPath), markApplied }))
  markApplied()
  return Math.max(0, totalChanges() - before - (markerRows ?? 0))
}

function refuseAsync(outcome: unknown): void {
  if (typeof (outcome as PromiseLike<unknown> | undefined)?.then !== 'function') return
  // The rest of the script meets a closed connection; that must not count as an uncaught error.
  Promise.resolve(outcome).catch(() => {})
  throw new Error(
    'Imported migration runner must be synchronous. Async migrations are not supported.',
  )
}
