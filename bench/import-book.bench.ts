/*
 * Times the import of one generated Word novel against LibreOffice's conversion of the same bytes,
 * then times a single import of 2,000 small Markdown files. The first start of the program serves
 * to create a project and put its id into localStorage; the work is done in the page of the second
 * start. Both imports drive that same page, so the novel's import returns a clean-up that takes
 * its row off the list again. The watcher for long tasks has to be installed before the rounds,
 * because its result is read from the window after them.
 */
import '@pages/foundation/data/window-api'
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { convertToPdf } from '../tests/lib/libreoffice'
import { launchProgram } from '../tests/lib/program'
import { chooseFiles, openSettings } from '../tests/lib/settings'
import { writeWordNovel } from '../tests/lib/word-novel'
import { type Benchmark, compare, timed } from './lib/compare'

/**
 * From choosing a Word file of 150,000 words to its 60 chapters stored, over LibreOffice turning that file into a
 * PDF. Also reports the longest time for which the window did not answer, and how long 2,000 short files take.
 */
export default {
  limit: 0.25,
  otherLimits: { diaryMinutes: 1 },
  async measure() {
    const { bytes } = await writeWordNovel()
    const folder = mkdtempSync(join(tmpdir(), 'larkspine-import-book-'))
    const file = join(folder, 'Novel.docx')
    writeFileSync(file, bytes)
    const program = await launchProgram()
    try {
      await (await program.mainPage()).evaluate(async () => {
        const { id } = await window.api.createProject(null)
        localStorage.setItem('currentProjectId', String(id))
      })
      await program.closeWindow()
      await program.start()
      const page = await program.mainPage()
      await openSettings(page, 'import')
      await page.evaluate(watchLongTasks)
      const times = await compare({
        rounds: 3,
        warmUps: 1,
        baseline: () => convertToPdf(file),
        subject: () => importBook(page, bytes),
      })
      // Read before the diary is imported, so that long tasks of that import don't count. Those of
      // the warm-up do.
      const longestFreezeMs = await page.evaluate<number>('window.longestTask')
      // From milliseconds to minutes, as the limit is in minutes: 45,000 ms give 0.75.
      const diaryMinutes = (await timed(() => importDiary(page))) / 60_000
      return { ...times, longestFreezeMs, diaryMinutes }
    } finally {
      await program.dispose()
      rmSync(folder, { recursive: true, force: true })
    }
  },
} satisfies Benchmark

async function importBook(page: Page, bytes: Buffer) {
  await chooseFiles(page.getByText('Choose files'), { 'Novel.docx': bytes })
  // Playwright sends the function to the page as source text, so it can use nothing from this
  // module's scope.
  await page.evaluate(importWhenRead)
  // Called by compare once the clock has stopped. If the row stayed, the next round would find it
  // already marked as imported and end too early.
  return () => page.getByRole('button', { name: 'Remove from the list' }).click()
}

/** A file for each of 2,000 days. */
async function importDiary(page: Page) {
  const days = Array.from({ length: 2000 }, (_, day) => [
    `Day ${day}.md`,
    'The tide came in, and nobody on the quay looked up. '.repeat(20),
  ])
  // The names become the keys of an object, so they have to differ for 2,000 files to arrive.
  await chooseFiles(page.getByText('Choose files'), Object.fromEntries(days))
  await page.getByRole('button', { name: 'Import all' }).click()
  await page.getByText('Imported 2000 files.').waitFor({ timeout: 600_000 })
}

/** Runs in the page: Playwright polls too rarely to time with. */
async function importWhenRead(): Promise<void> {
  const find = async (selector: string) => {
    for (;;) {
      const found = document.querySelector<HTMLElement>(selector)
      if (found) return found
      // Rejects the evaluate call; otherwise a failed import would be polled for without end.
      if (document.querySelector('li[data-status=error]')) throw new Error('The import failed')
      await new Promise(resolve => setTimeout(resolve, 10))
    }
  }
  ;(await find('li[data-status=ready] button')).click()
  await find('li[data-status=imported]')
}

/** Runs in the page. */
function watchLongTasks(): void {
  // Published at once as 0, so that a run without long tasks still reports a number.
  let longest = 0
  Reflect.set(window, 'longestTask', longest)
  new PerformanceObserver(list => {
    longest = Math.max(longest, ...list.getEntries().map(({ duration }) => duration))
    Reflect.set(window, 'longestTask', longest)
  }).observe({ type: 'longtask' })
}
