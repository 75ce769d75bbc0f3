/*
 * Checks on a temporary tree which places for a workspace are refused because they lie in the
 * program's folder.
 */
import { mkdirSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished } from 'vitest'
import { refuseProgramFolder } from './workspace-folder'

it('keeps workspaces out of the folder of the program, which updates and writers clear', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-program-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const program = join(folder, 'Larkspine')
  mkdirSync(join(program, 'versions'), { recursive: true })
  // The path through this link doesn't name the program's folder, yet leads into it.
  symlinkSync(program, join(folder, 'shortcut'))
  const check = (...names: string[]) => refuseProgramFolder(join(folder, ...names), program)
  for (const names of [['Larkspine'], ['Larkspine', 'versions', 'Books'], ['shortcut', 'Books']])
    await expect(check(...names), names.join('/')).rejects.toThrow('own folder')
  // "Larkspine Books" merely begins like the program's folder, and the last path doesn't exist
  // yet; both must pass.
  for (const names of [['Books'], ['Larkspine Books'], ['not', 'yet', 'there']])
    await check(...names)
})
