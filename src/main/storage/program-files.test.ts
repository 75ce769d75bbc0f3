import { mkdirSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { isInProgramFolder } from './program-files'

it('knows what lies in the folder of the program, which updates and writers clear', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-program-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const program = join(folder, 'Larkspine')
  mkdirSync(join(program, 'versions'), { recursive: true })
  symlinkSync(program, join(folder, 'shortcut'))
  const check = (...names: string[]) => isInProgramFolder(join(folder, ...names), program)
  for (const names of [['Larkspine'], ['Larkspine', 'versions', 'Books'], ['shortcut', 'Books']])
    expect(await check(...names), names.join('/')).toBe(true)
  for (const names of [['Books'], ['Larkspine Books'], ['not', 'yet', 'there']])
    expect(await check(...names), names.join('/')).toBe(false)
})
