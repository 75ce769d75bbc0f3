import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { SYNC_DIR_NAME } from './constants'
import { manifestPathOf } from './folder-layout'
import { publishFile } from './publish-file'

it('creates its own folders, but never the chosen folder once that has gone', async () => {
  const chosen = mkdtempSync(join(tmpdir(), 'larkspine-chosen-'))
  const unplug = () => rmSync(chosen, { recursive: true, force: true })
  onTestFinished(unplug)
  const deviceDir = join(chosen, SYNC_DIR_NAME, 'workspace', 'Attic')
  const publish = (id: string) =>
    publishFile(deviceDir, manifestPathOf(deviceDir, id), { contents: id })

  await publish('first')
  expect(readFileSync(manifestPathOf(deviceDir, 'first'), 'utf8')).toBe('first')

  unplug()
  await expect(publish('second')).rejects.toThrow('not available')
  expect(existsSync(chosen)).toBe(false)
})
