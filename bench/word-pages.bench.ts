/*
 * Exports a novel to Word again and again, and compares the life of the worker that estimates its
 * page numbers with a LibreOffice conversion of the exported file. Each round removes the old
 * file, times the worker during the export, waits for the new file and only then converts it.
 * Program and folder are shared by the rounds and cleaned up at the end.
 */
import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import { convertToPdf } from '../tests/lib/libreoffice'
import { chooseManuscriptExport } from '../tests/lib/make-manuscript'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, median, timed } from './lib/compare'
import { makeNovel } from './lib/novel'

const ROUNDS = 3
const PATIENTLY = { timeout: 300_000 }

/** From the start of the estimate's worker to its end, which takes in loading its script and fonts. */
async function timeEstimate(page: Page) {
  const worker = await page.waitForEvent('worker', {
    ...PATIENTLY,
    // The page may start other workers; the address tells this one apart.
    predicate: each => each.url().includes('page-numbers'),
  })
  return timed(() => new Promise(resolve => worker.once('close', resolve)))
}

/** The page numbers of a novel's Word file, over LibreOffice turning that file into a PDF. */
export default {
  limit: 0.35,
  async measure() {
    const folder = mkdtempSync(join(tmpdir(), 'larkspine-word-pages-'))
    const file = join(folder, 'Novel.docx')
    const program = await launchProgram({
      environment: { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${folder}/` },
    })
    try {
      const page = await (await makeNovel(program)).openAt(['/new-page'])
      const ours: number[] = []
      const theirs: number[] = []
      for (let round = 0; round < ROUNDS; round++) {
        // A file left from the round before would end the wait below at once.
        rmSync(file, { force: true })
        // timeEstimate comes first, so that it already listens when the export starts the worker.
        const [estimateMs] = await Promise.all([
          timeEstimate(page),
          chooseManuscriptExport(page, 'Word'),
        ])
        // The worker's end does not say that the file is there, so this looks every 20 ms, for
        // five minutes at most.
        for (const end = Date.now() + PATIENTLY.timeout; !existsSync(file); await sleep(20)) {
          if (Date.now() > end) throw new Error(`No Word file was written:\n${program.log}`)
        }
        ours.push(estimateMs)
        theirs.push(await timed(() => convertToPdf(file)))
      }
      return {
        ratio: median(ours) / median(theirs),
        subjectMs: median(ours),
        baselineMs: median(theirs),
      }
    } finally {
      await program.dispose()
      // Comes after the program has ended, since that writes into this folder.
      rmSync(folder, { recursive: true, force: true })
    }
  },
} satisfies Benchmark
