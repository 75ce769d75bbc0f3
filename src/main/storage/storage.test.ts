import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { writeFileAtomic, writeFileAtomicSync } from './atomic-write'
import { retryFilesystemOperation } from './filesystem-retry'
import { isWritableFolder, readDirNames } from './folder-access'
import { runBackupOperation } from './operation-queue'
import { flushFile } from './paths'

vi.mock('node:timers/promises', () => ({ setTimeout: () => Promise.resolve() }))

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'larkspine-storage-'))
})
afterEach(() => {
  rmSync(folder, { recursive: true })
})

const failure = (code: string) => Object.assign(new Error(code), { code })

describe('atomic writes', () => {
  it('create missing folders and leave nothing but the file', async () => {
    await writeFileAtomic(join(folder, 'a', 'b', 'note.json'), 'new')
    writeFileAtomicSync(join(folder, 'a', 'b', 'note.json'), 'newer')
    expect(readFileSync(join(folder, 'a', 'b', 'note.json'), 'utf8')).toBe('newer')
    expect(readdirSync(join(folder, 'a', 'b'))).toEqual(['note.json'])
  })

  it('leave the old content and no leftovers when they fail', async () => {
    writeFileSync(join(folder, 'file'), 'old')
    const unwritable = join(folder, 'file', 'below-a-file')
    await expect(writeFileAtomic(unwritable, 'x')).rejects.toThrow()
    expect(() => writeFileAtomicSync(unwritable, 'x')).toThrow()
    expect(readFileSync(join(folder, 'file'), 'utf8')).toBe('old')
    expect(readdirSync(folder)).toEqual(['file'])
  })
})

describe('retryFilesystemOperation', () => {
  it.each([
    { name: 'waits for a busy file', codes: ['EBUSY', 'EBUSY'], calls: 3, fails: false },
    { name: 'fails at once when waiting cannot help', codes: ['ENOENT'], calls: 1, fails: true },
    {
      name: 'gives up after the seventh try',
      codes: Array(7).fill('EPERM'),
      calls: 7,
      fails: true,
    },
  ])('$name', async ({ codes, calls, fails }) => {
    const operation = vi.fn(() => {
      const code = codes[operation.mock.calls.length - 1]
      if (code) throw failure(code)
      return 'done'
    })
    const outcome = retryFilesystemOperation(operation).catch(error => error.code)
    expect(await outcome).toBe(fails ? codes.at(-1) : 'done')
    expect(operation).toHaveBeenCalledTimes(calls)
  })
})

it('flushes a file that may not be written', async () => {
  // nobody may write to a program that runs, not even root
  await flushFile(process.execPath)
})

it('lists a missing folder as empty and calls it not writable', async () => {
  expect(await readDirNames(join(folder, 'missing'))).toEqual([])
  expect(await isWritableFolder(join(folder, 'missing'))).toBe(false)
})

it('runs queued operations one at a time, also behind a failed one', async () => {
  const order: string[] = []
  const step =
    (name: string, fails = false) =>
    async () => {
      order.push(`${name} starts`)
      await Promise.resolve()
      order.push(`${name} ends`)
      if (fails) throw new Error(name)
      return name
    }
  const outcomes = await Promise.allSettled([
    runBackupOperation(step('first')),
    runBackupOperation(step('second', true)),
    runBackupOperation(step('third')),
  ])
  expect(outcomes.map(outcome => outcome.status)).toEqual(['fulfilled', 'rejected', 'fulfilled'])
  expect(order.filter((_, index) => index % 2 === 0)).toEqual([
    'first starts',
    'second starts',
    'third starts',
  ])
})
