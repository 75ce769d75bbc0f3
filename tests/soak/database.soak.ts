import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { dirname, join, resolve } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { clearDbInstance } from '@main/db/database'
import { assertDatabaseIntegrity } from '@main/db/integrity'
import { openSqliteDatabase } from '@main/db/open-database'
import { insertProject } from '@main/db/testing/rows'
import { createTestWorkspace } from '@main/db/testing/test-workspace'
import { type Soak, type SoakOptions, seededRandom } from './lib/soak'

/** Kills a process that writes, again and again, and looks for every write it had confirmed. */
const soak: Soak = { usualTimes: 200, run }
export default soak

async function run({ times, seed }: SoakOptions) {
  const random = seededRandom(seed)
  const writer = await buildWriter()
  const workspace = createTestWorkspace()
  insertProject()
  clearDbInstance()
  const settings = join(dirname(workspace.projectPath), 'settings')
  let confirmed = 0
  for (let kill = 1; kill <= times; kill += 1) {
    // now and then it dies while it opens the file and puts the log of the last death in order
    const isOpening = random.integer(4) === 0
    const delay = random.integer(isOpening ? 300 : 80)
    const last = await writeUntilKilled([writer, settings, `${seed + kill}`], isOpening, delay)
    confirmed = Math.max(confirmed, last)
    assertNothingLost(workspace.databasePath, confirmed)
  }
  if (confirmed === 0) throw new Error('The writer never got to write')
  workspace.close()
}

async function buildWriter(): Promise<string> {
  const { buildTool } = await import(resolve('scripts/lib/build.mjs'))
  return buildTool('tests/soak/lib/database-writer.ts')
}

/** Returns the last number that the writer had confirmed. */
async function writeUntilKilled(
  command: readonly string[],
  isOpening: boolean,
  delay: number,
): Promise<number> {
  const child = spawn(process.execPath, command, { stdio: ['ignore', 'pipe', 'inherit'] })
  let output = ''
  child.stdout.on('data', chunk => {
    output += chunk
  })
  const ended = once(child, 'close')
  if (!isOpening) await Promise.race([once(child.stdout, 'data'), ended])
  await sleep(delay)
  child.kill('SIGKILL')
  const [, signal] = await ended
  if (signal !== 'SIGKILL') throw new Error('The writer ended by itself')
  return Number(output.trimEnd().split('\n').at(-1))
}

/** The numbers are without a gap, so the last one stands for all. */
function assertNothingLost(path: string, confirmed: number) {
  assertDatabaseIntegrity(path, 'source')
  const connection = openSqliteDatabase(path, { readonly: true, fileMustExist: true })
  const found = connection
    .prepare(
      `SELECT count(*) AS count, coalesce(max(CAST(name AS integer)), 0) AS last,
        (SELECT library_position FROM projects) AS counted FROM segments`,
    )
    .get() as { count: number; last: number; counted: number }
  connection.close()
  const isWhole = found.count === found.last && found.counted === found.last
  if (isWhole && found.last >= confirmed) return
  throw new Error(`Confirmed up to ${confirmed}, found ${JSON.stringify(found)}`)
}
