/*
 * Checks that the documents folder is taken from the desktop's settings file, and is the English
 * one without it.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { homedir, tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, it, onTestFinished, vi } from 'vitest'
import { linuxDocumentsFolder } from './linux-documents'

it('finds the documents of a desktop in another language', () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-config-'))
  vi.stubEnv('XDG_CONFIG_HOME', folder)
  onTestFinished(() => {
    vi.unstubAllEnvs()
    rmSync(folder, { recursive: true })
  })
  // The settings folder is still empty here, so this is the fallback; the same call after the
  // write must give the named folder.
  expect(linuxDocumentsFolder()).toBe(join(homedir(), 'Documents'))
  writeFileSync(join(folder, 'user-dirs.dirs'), '# set\nXDG_DOCUMENTS_DIR="$HOME/Dokumente"\n')
  expect(linuxDocumentsFolder()).toBe(join(homedir(), 'Dokumente'))
})
