import { execFile } from 'node:child_process'
import { mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { vi } from 'vitest'
import { pdfText } from './libreoffice'

export const run = async (command: string, ...args: string[]) =>
  (await promisify(execFile)(command, args)).stdout

const plainText = (format: string) => (file: string) =>
  run('pandoc', '--from', format, '--to', 'plain', '--wrap', 'none', file)

/** The words of an exported file, in their order. */
export const textReaders = {
  /** By way of HTML, since plain text would leave out the HTML that Markdown may hold. */
  Markdown: (file: string) =>
    run('pandoc', '--from', 'gfm-gfm_auto_identifiers', '--to', 'html', file),
  Word: plainText('docx'),
  HTML: plainText('html'),
  EPUB: plainText('epub'),
  PDF: (file: string) => pdfText(file, '-raw'),
}

/** A folder where the program saves without asking, once `environment` is given to it. */
export function makeExportFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-exports-'))
  const saved = join(folder, 'saved')
  mkdirSync(saved)
  return {
    folder,
    environment: { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${saved}/` },
    /** Moved to a folder of its own, so that the next export finds none. */
    async exported(choose: () => Promise<void>) {
      await choose()
      const name = await vi.waitUntil(
        () => readdirSync(saved).find(name => /^[^.].*\.(md|docx|pdf|html|epub)$/.test(name)),
        60_000,
      )
      const file = join(mkdtempSync(join(folder, 'export-')), name)
      renameSync(join(saved, name), file)
      return file
    },
    remove: () => rmSync(folder, { recursive: true, force: true }),
  }
}
