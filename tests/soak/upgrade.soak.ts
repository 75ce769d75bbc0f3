/*
 * Runs the upgrade in a child process, once to its end and then again and again with a kill at a
 * chosen step and a second start, and compares the rows of all tables. The unbroken run comes
 * first, as it gives both the rows to match and the number of steps to choose from. Each round
 * gets a workspace of its own, so nothing carries over.
 */
import { deepStrictEqual } from 'node:assert'
import { spawnSync } from 'node:child_process'
import { dirname, join, resolve } from 'node:path'
import { clearDbInstance, getSqliteConnection } from '@main/db/database'
import { assertDatabaseIntegrity } from '@main/db/integrity'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { makeWorkspaceOld } from '@main/upgrade/testing/older-workspace'
import { type Soak, type SoakOptions, seededRandom } from './lib/soak'

/** Kills the upgrade of an old workspace at one step or another; the next start must end where an unbroken one does. */
const soak: Soak = { usualTimes: 250, run }
export default soak

async function run({ times, seed }: SoakOptions) {
  const { buildTool } = await import(resolve('scripts/lib/build.mjs'))
  const upgrader: string = await buildTool('tests/soak/lib/upgrader.ts')
  const random = seededRandom(seed)
  const unbroken = upgrade(upgrader)
  // With 30 steps and 250 rounds, rounds 1 to 30 take the steps in order and the others draw one.
  // With fewer rounds than steps, all are drawn.
  for (let round = 1; round <= times; round += 1) {
    // with enough rounds, every step has its turn
    const step =
      times >= unbroken.steps && round <= unbroken.steps
        ? round
        : 1 + random.integer(unbroken.steps)
    deepStrictEqual(upgrade(upgrader, step).rows, unbroken.rows, `Killed at step ${step}`)
  }
}

function upgrade(upgrader: string, killAt?: number) {
  const workspace = createTestWorkspace()
  const [settings, backup] = ['settings', 'before.db'].map(name =>
    join(dirname(workspace.projectPath), name),
  )
  makeWorkspaceOld(getSqliteConnection(), dirname(workspace.databasePath))
  getSqliteConnection().prepare('VACUUM INTO ?').run(backup)
  clearDbInstance()
  const start = (step = 0) =>
    spawnSync(process.execPath, [upgrader, settings!, backup!, String(step)], { encoding: 'utf8' })
  // A process that finished or failed by itself reports no signal, so a kill that did not happen
  // cannot pass for one that did.
  if (killAt && start(killAt).signal !== 'SIGKILL')
    throw new Error(`The upgrade was not killed at step ${killAt}`)
  const { status, stdout, stderr } = start()
  if (status !== 0) throw new Error(`The upgrade failed: ${stderr}`)
  assertDatabaseIntegrity(workspace.databasePath, 'source')
  const rows = readRows()
  workspace.close()
  // The step count is the last line of output. Without the trim, a closing line break would leave
  // an empty last entry, which Number reads as 0.
  return { rows, steps: Number(stdout.trim().split('\n').at(-1)) }
}

/** Without identities and times, which differ from run to run. */
function readRows() {
  const sqlite = getSqliteConnection()
  const tables = sqlite
    .prepare<[], string>("SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY name")
    .pluck()
    .all()
  // In columns ending in `uuid` or `_at`, just the presence of a value is compared: any
  // `deleted_at` gives false, a null gives true.
  const comparable = (row: object) =>
    Object.entries(row).map(([column, value]) => [
      column,
      /uuid$|_at$/.test(column) ? value === null : value,
    ])
  return tables.map(table => [
    table,
    sqlite.prepare<[], object>(`SELECT * FROM "${table}"`).all().map(comparable),
  ])
}
