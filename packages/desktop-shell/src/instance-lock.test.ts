/*
 * Exercises the lock with real data folders in the system's temporary directory. The first test
 * follows one lock from being taken, through a refused second start, to its release and reuse. The
 * second fakes a crash and lets six starts race for what is left.
 */
import { mkdtempSync, renameSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { takeInstanceLock } from './instance-lock'

it.each([
  ['a short path', 'user'],
  ['a path too long for a socket', 'u'.repeat(150)],
])('locks a data folder with %s until it is released', async (_, name) => {
  const parent = mkdtempSync(join(tmpdir(), 'larkspine-lock-'))
  onTestFinished(() => rmSync(parent, { recursive: true }))
  const folder = join(parent, name)
  const onSecondInstance = vi.fn()
  const first = await takeInstanceLock(folder, onSecondInstance)
  expect(await takeInstanceLock(folder, () => {})).toBe(null)
  // The refused start connects to the holder, whose server runs the callback in its own turn,
  // perhaps after null has come back.
  await vi.waitFor(() => expect(onSecondInstance).toHaveBeenCalledOnce(), 30_000)
  first!.release()
  const next = await takeInstanceLock(folder, () => {})
  expect(next).not.toBe(null)
  next?.release()
})

it('goes to one of several starts at the same moment after a crash', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-lock-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const socket = join(folder, 'instance.sock')
  for (let crash = 0; crash < 30; crash += 1) {
    const crashed = await takeInstanceLock(folder, () => {})
    // Closing a server deletes its socket file. Moved aside meanwhile, the file survives the
    // release and comes back with no listener, as after a crash.
    renameSync(socket, `${socket}.left`)
    crashed!.release()
    renameSync(`${socket}.left`, socket)
    const starts = Array.from({ length: 6 }, async (_, place) => {
      // Spreads the starts: in round 3 the last one waits 15 turns, in round 4 none waits.
      for (let turn = 0; turn < place * (crash % 4); turn += 1) await new Promise(setImmediate)
      return takeInstanceLock(folder, () => {})
    })
    const locks = (await Promise.all(starts)).filter(lock => lock !== null)
    expect(locks).toHaveLength(1)
    locks[0]!.release()
  }
})
