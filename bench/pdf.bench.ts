/*
 * Times the program's PDF export of a novel against LibreOffice converting the same novel from
 * Word. Both exports go through one helper, which starts the export from the page and waits until
 * the file exists. The Word export must come first, since its file is what the baseline reads in
 * each round.
 */
import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { convertToPdf } from '../tests/lib/libreoffice'
import { chooseManuscriptExport } from '../tests/lib/make-manuscript'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, compare, timed } from './lib/compare'
import { makeNovel } from './lib/novel'

const GIVE_UP_AFTER_MS = 300_000

/** A novel from the click to its PDF, over LibreOffice turning its Word export into one. */
export default {
  limit: 1.5,
  async measure() {
    const folder = mkdtempSync(join(tmpdir(), 'larkspine-pdf-'))
    const program = await launchProgram({
      environment: { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${folder}/` },
    })
    try {
      const page = await (await makeNovel(program)).openAt(['/new-page'])
      const exportAs = async (format: string, name: string) => {
        const file = join(folder, name)
        // The rounds reuse one name, so a file left from the last round would end the wait at
        // once.
        rmSync(file, { force: true })
        await chooseManuscriptExport(page, format)
        // The file is looked for before the first sleep and then about every 20 ms, so a time can
        // be late by roughly that much.
        for (const end = Date.now() + GIVE_UP_AFTER_MS; !existsSync(file); await sleep(20)) {
          if (Date.now() > end) throw new Error(`No ${name} was written:\n${program.log}`)
        }
      }
      const wordExportMs = await timed(() => exportAs('Word', 'Novel.docx'))
      const measured = await compare({
        subject: () => exportAs('PDF', 'Novel.pdf'),
        baseline: () => convertToPdf(join(folder, 'Novel.docx')),
        rounds: 3,
        warmUps: 1,
      })
      return { ...measured, wordExportMs }
    } finally {
      await program.dispose()
      rmSync(folder, { recursive: true, force: true })
    }
  },
} satisfies Benchmark
