import { readdirSync, renameSync, rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { debugLogger } from '../utils/logger'
import { DATABASE_RUNTIME_FILES } from './database-files'
import { isNotFoundError } from './folder-access'
import { WORKSPACE_DB_FILE } from './setup-record'

/** A name that a swap moved aside, and the live name it belongs to. */
export type UndoneMove = { readonly from: string; readonly to: string }

/** `.<live name>.<process>-<time>-<random>.previous` */
const MOVED_ASIDE = /^\.(.+)\.(\d+-(\d+)-[a-z0-9]+)\.previous$/
const STAGED = /^\.larkspine-data\.db\.(\d+)-\d+-[a-z0-9]+\.pending(?:-wal|-shm)?$/

/**
 * Puts back a database that an interrupted replacement left moved aside. Runs before anything opens
 * its path. A replacement gets the live name last, so whatever has that name is whole.
 */
export function recoverInterruptedDatabaseSwap(databasePath: string): void {
  const folder = dirname(databasePath)
  const moves = findInterruptedSwap(namesIn(folder))
  // with the database there, the next recovery would no longer look for its log
  const inOrder = [...moves].sort((a, b) => b.to.length - a.to.length)
  for (const { from, to } of inOrder) renameSync(join(folder, from), join(folder, to))
  if (moves.length > 0) {
    const files = moves.map(({ to }) => to)
    debugLogger.database('warn', 'Recovered the database after an interrupted replacement', files)
  }
  removeLeftoverStagedDatabases(folder)
}

/** What undoes the newest swap that has moved the database aside and put none in its place. */
export function findInterruptedSwap(names: readonly string[]): UndoneMove[] {
  if (names.includes(WORKSPACE_DB_FILE)) return []
  const swaps = new Map<string, { readonly time: number; readonly moves: UndoneMove[] }>()
  for (const from of names) {
    const [, to = '', token = '', time] = MOVED_ASIDE.exec(from) ?? []
    const isLiveName = DATABASE_RUNTIME_FILES.includes(to)
    if (!isLiveName || names.includes(to)) continue
    const swap = swaps.get(token) ?? { time: Number(time), moves: [] }
    swap.moves.push({ from, to })
    swaps.set(token, swap)
  }
  const interrupted = [...swaps.values()]
    .filter(({ moves }) => moves.some(({ to }) => to === WORKSPACE_DB_FILE))
    .sort((a, b) => b.time - a.time)
  return interrupted[0]?.moves ?? []
}

/** A swap of this very process may still need its own. */
export const findLeftoverStagedDatabases = (names: readonly string[], processId: number) =>
  names.filter(name => {
    const owner = STAGED.exec(name)?.[1]
    return owner !== undefined && Number(owner) !== processId
  })

function removeLeftoverStagedDatabases(folder: string): void {
  for (const name of findLeftoverStagedDatabases(namesIn(folder), process.pid)) {
    try {
      rmSync(join(folder, name), { force: true })
      debugLogger.database('info', 'Removed a leftover staged database', { name })
    } catch (error) {
      debugLogger.database('warn', 'Could not remove a leftover staged database', { name, error })
    }
  }
}

/** A workspace that isn't there has nothing to put back. */
function namesIn(folder: string): string[] {
  try {
    return readdirSync(folder)
  } catch (error) {
    if (isNotFoundError(error)) return []
    throw error
  }
}
