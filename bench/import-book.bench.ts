import '@pages/foundation/data/window-api'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Page } from 'playwright-core'
import { launchProgram } from '../tests/lib/program'
import { chooseFiles, openSettings } from '../tests/lib/settings'
import { writeWordNovel } from '../tests/lib/word-novel'
import { type Benchmark, compare } from './lib/compare'

const converterScript = () =>
  readFileSync(createRequire(import.meta.url).resolve('mammoth/mammoth.browser.min.js'), 'utf8')

/**
 * From choosing a Word file of 150,000 words to its 60 chapters stored, over the Word converter alone on
 * the same file in a bare page. Also reports the longest time for which the window did not answer.
 */
export default {
  limit: 4,
  async measure() {
    const { bytes } = await writeWordNovel()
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
      const barePage = await page.context().newPage()
      await barePage.evaluate(`${converterScript()}; undefined`)
      await barePage.evaluate(base64 => {
        Reflect.set(
          window,
          'file',
          Uint8Array.from(atob(base64), char => char.charCodeAt(0)).buffer,
        )
      }, bytes.toString('base64'))
      await page.evaluate(watchLongTasks)
      const times = await compare({
        rounds: 3,
        warmUps: 1,
        baseline: async () => {
          await barePage.bringToFront()
          await barePage.evaluate('mammoth.convertToHtml({ arrayBuffer: file }).then(() => {})')
        },
        subject: () => importBook(page, bytes),
      })
      return { ...times, longestFreezeMs: await page.evaluate<number>('window.longestTask') }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark

async function importBook(page: Page, bytes: Buffer) {
  await page.bringToFront()
  await chooseFiles(page.getByText('Choose files'), { 'Novel.docx': bytes })
  await page.evaluate(importWhenRead)
  return () => page.getByRole('button', { name: 'Remove from the list' }).click()
}

/** Runs in the page: Playwright polls too rarely to time with. */
async function importWhenRead(): Promise<void> {
  const find = async (selector: string) => {
    for (;;) {
      const found = document.querySelector<HTMLElement>(selector)
      if (found) return found
      if (document.querySelector('li[data-status=error]')) throw new Error('The import failed')
      await new Promise(resolve => setTimeout(resolve, 10))
    }
  }
  ;(await find('li[data-status=ready] button')).click()
  await find('li[data-status=imported]')
}

/** Runs in the page. */
function watchLongTasks(): void {
  let longest = 0
  Reflect.set(window, 'longestTask', longest)
  new PerformanceObserver(list => {
    longest = Math.max(longest, ...list.getEntries().map(({ duration }) => duration))
    Reflect.set(window, 'longestTask', longest)
  }).observe({ type: 'longtask' })
}
