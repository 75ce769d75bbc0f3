/*
 * Checks that a database replacement can be undone, either by the process that made it or by the
 * next start. The first group passes plain lists of names to the lookup functions and needs no
 * disk. The second runs a swap in a fresh folder, brings it to a chosen state and compares the
 * whole folder with how it began.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  installStagedDatabase,
  makeSwapToken,
  planDatabaseSwap,
  putDatabaseBack,
} from './database-swap'
import {
  findInterruptedSwap,
  findLeftoverStagedDatabases,
  recoverInterruptedDatabaseSwap,
} from './interrupted-swap'

const LIVE = 'larkspine-data.db'
const aside = (name: string, token: string) => `.${name}.${token}.previous`

describe('findInterruptedSwap', () => {
  // A token reads process, time, random: 9-200-b has time 200 and beats 7-100-a with 100, so only
  // its two moves come back. In the last row, x is no process number and .bak follows the expected
  // end of the name.
  it.each([
    [
      'the newest of two',
      [aside(LIVE, '7-100-a'), aside(LIVE, '9-200-b'), aside(`${LIVE}-wal`, '9-200-b')],
      [LIVE, `${LIVE}-wal`],
    ],
    [
      'none without its database',
      [aside(`${LIVE}-wal`, '7-100-a'), aside(`${LIVE}-shm`, '7-100-a')],
      [],
    ],
    [
      'all but a log that never left',
      [aside(LIVE, '7-100-a'), aside(`${LIVE}-wal`, '7-100-a'), `${LIVE}-wal`],
      [LIVE],
    ],
    [
      'nothing beside a live database',
      [LIVE, aside(LIVE, '7-100-a'), aside(`${LIVE}-wal`, '7-100-a')],
      [],
    ],
    [
      'no other file',
      [aside('notes.db', '7-100-a'), aside(LIVE, 'x-100-a'), `${aside(LIVE, '7-100-a')}.bak`],
      [],
    ],
  ])('puts back %s', (_, names, restored) => {
    expect(findInterruptedSwap(names).map(({ to }) => to)).toEqual(restored)
  })

  it('leaves the staged copies of a running swap alone', () => {
    // Carries the process number 42 that is passed below, so it stays, while the copy of process 7
    // and its log are listed.
    const own = `.${LIVE}.42-1-a.pending`
    const others = [`.${LIVE}.7-1-a.pending`, `.${LIVE}.7-1-a.pending-wal`]
    const names = [own, ...others, `.${LIVE}.7-1-a.previous`]
    expect(findLeftoverStagedDatabases(names, 42)).toEqual(others)
  })
})

describe('a swap', () => {
  let folder: string
  beforeEach(() => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    folder = mkdtempSync(join(tmpdir(), 'larkspine-swap-'))
    write(LIVE, 'old')
    write(`${LIVE}-wal`, 'old log')
  })
  afterEach(() => {
    rmSync(folder, { recursive: true })
    vi.restoreAllMocks()
  })

  const write = (name: string, text: string) => writeFileSync(join(folder, name), text)
  // Reads hidden names too, so a forgotten aside, staged or quarantined file would also fail the
  // comparison.
  const files = () =>
    Object.fromEntries(
      readdirSync(folder).map(name => [name, readFileSync(join(folder, name), 'utf8')]),
    )
  const old = { [LIVE]: 'old', [`${LIVE}-wal`]: 'old log' }

  async function swap() {
    const plan = planDatabaseSwap(folder, makeSwapToken())
    writeFileSync(plan.staged, 'new')
    await installStagedDatabase(plan)
    return plan
  }

  it('that is undone leaves no log of the replacement beside the old database', async () => {
    const plan = await swap()
    write(`${LIVE}-wal`, 'new log')
    // The old database had no index to move aside, so this one goes only because undoing clears
    // all the live names, not just those that were moved.
    write(`${LIVE}-shm`, 'new index')
    await putDatabaseBack(plan)
    expect(files()).toEqual(old)
  })

  it('that ended before the new database had its name is undone by the next start', async () => {
    await swap()
    // Leaves the folder as it is between the last move aside and the final rename, but without the
    // staged file, which the swap has already renamed.
    rmSync(join(folder, LIVE))
    recoverInterruptedDatabaseSwap(join(folder, LIVE))
    expect(files()).toEqual(old)
  })
})
