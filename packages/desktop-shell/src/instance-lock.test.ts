import { mkdtempSync, rmSync } from 'node:fs'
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
  await vi.waitFor(() => expect(onSecondInstance).toHaveBeenCalledOnce(), 30_000)
  first!.release()
  const next = await takeInstanceLock(folder, () => {})
  expect(next).not.toBe(null)
  next?.release()
})
