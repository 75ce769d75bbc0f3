/*
 * Checks moving files to the trash inside a temporary data folder, so the real trash stays
 * untouched.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { moveToHomeTrash } from './linux-trash'

let folder: string
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'larkspine-trash-'))
  vi.stubEnv('XDG_DATA_HOME', folder)
})
afterEach(() => {
  rmSync(folder, { recursive: true })
  vi.unstubAllEnvs()
})

it('keeps things of one name apart, and remembers where each came from', async () => {
  const inTrash = (...path: string[]) => readFileSync(join(folder, 'Trash', ...path), 'utf8')
  // Both files are called `old.db` and contain the name of their folder, which tells them apart in
  // the trash.
  for (const place of ['first', 'zweites Büro']) {
    mkdirSync(join(folder, place))
    writeFileSync(join(folder, place, 'old.db'), place)
    await moveToHomeTrash(join(folder, place, 'old.db'))
  }
  expect([inTrash('files', 'old.db'), inTrash('files', 'old.db 2')]).toEqual([
    'first',
    'zweites Büro',
  ])
  expect(inTrash('info', 'old.db 2.trashinfo')).toMatch(
    /^\[Trash Info\]\nPath=.*\/zweites%20B%C3%BCro\/old\.db\nDeletionDate=\d{4}-\d\d-\d\dT[\d:]{8}\n$/,
  )
  // The file was moved away above, so a second move must fail with the error of the rename.
  await expect(moveToHomeTrash(join(folder, 'first', 'old.db'))).rejects.toThrow('ENOENT')
})
