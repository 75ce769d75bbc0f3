import '@pages/foundation/data/window-api'
import type { Page } from 'playwright-core'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, median } from './lib/compare'
import { openFilledBook } from './lib/filled-book'
import { TEN_YEARS_OF_WRITING } from './lib/ten-years'

const ROUNDS = 5

/**
 * From the click on the study to its figures, with ten years of writing over a book with one segment.
 * The page is reloaded before each, so nothing is cached. The longest frame and the longest wait for the
 * main process say what a key, and its save, would meet in the other pane meanwhile.
 */
export default {
  limit: 1.35,
  async measure() {
    const programs = [await launchProgram(), await launchProgram()] as const
    try {
      const oldBook = await openFilledBook(programs[0], '/segments/1', TEN_YEARS_OF_WRITING)
      const newBook = await openFilledBook(programs[1], '/segments/1', '')
      const [ours, plain]: [Opening[], Opening[]] = [[], []]
      for (let round = 0; round < ROUNDS; round += 1) {
        plain.push(await measureOpening(newBook))
        ours.push(await measureOpening(oldBook))
      }
      const typical = (openings: Opening[], figure: keyof Opening) =>
        median(openings.map(opening => opening[figure]))
      const [subjectMs, baselineMs] = [typical(ours, 'ms'), typical(plain, 'ms')]
      return {
        ratio: subjectMs / baselineMs,
        subjectMs,
        baselineMs,
        longestFrameMs: typical(ours, 'longestFrameMs'),
        baselineLongestFrameMs: typical(plain, 'longestFrameMs'),
        longestRequestMs: typical(ours, 'longestRequestMs'),
        baselineLongestRequestMs: typical(plain, 'longestRequestMs'),
      }
    } finally {
      await Promise.all(programs.map(program => program.dispose()))
    }
  },
} satisfies Benchmark

type Opening = Awaited<ReturnType<typeof openStudy>>

async function measureOpening(page: Page) {
  await page.locator('[data-to="/segments/1"]').first().click()
  await page.locator('.tiptap').waitFor()
  await Promise.all([page.waitForEvent('load'), page.evaluate(() => void window.api.reloadPage())])
  await page.locator('.tiptap').waitFor()
  // waits for work that the start has put off
  await page.waitForTimeout(1000)
  return page.evaluate(openStudy)
}

/** Runs in the page. */
async function openStudy() {
  const start = performance.now()
  const isShown = () => document.querySelector('[aria-label="Momentum"] dd') !== null
  const longestWait = async (wait: () => Promise<unknown>) => {
    let longest = 0
    while (!isShown()) {
      const before = performance.now()
      if (before - start > 20_000) throw new Error('The study did not open')
      await wait()
      longest = Math.max(longest, performance.now() - before)
    }
    return longest
  }
  const frame = () => new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  document.querySelector<HTMLElement>('.rail [aria-label="Study"]')?.click()
  const [longestFrameMs, longestRequestMs] = await Promise.all([
    longestWait(frame),
    longestWait(() => window.api.getConceptCount(1).then(frame)),
  ])
  return { ms: performance.now() - start, longestFrameMs, longestRequestMs }
}
