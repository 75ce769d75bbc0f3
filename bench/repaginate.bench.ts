/*
 * Compares durations that the page itself records under the measure `paginate`: some after an
 * edit, some after the reader's tab is opened. measureNovel launches its own program, takes the
 * openings first and the edits after them, and disposes of the program even when a step fails. The
 * benchmark runs it twice, first without and then with a list at the opening of the novel, and
 * keeps just the ratio of the second run.
 */
import type { RichContentNode } from '@shared/content/rich-content'
import { node, paragraph } from '@shared/content/testing/documents'
import type { Page } from 'playwright-core'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, median } from './lib/compare'
import { makeNovel } from './lib/novel'

const OPENINGS = 3
const EDITS = 5

/**
 * The reader's pages after a word is typed into the last chapter beside it, over all pages of a reader
 * that is opened for the first time after a start. Both count from the stored texts to the numbered pages.
 */
export default {
  limit: 0.03,
  async measure() {
    const list = node(
      'bulletList',
      ...['Rope', 'Tar', 'Lamp oil'].map(item => node('listItem', paragraph(item))),
    )
    return { ...(await measureNovel([])), ratioWithList: (await measureNovel([list])).ratio }
  },
} satisfies Benchmark

async function measureNovel(opening: readonly RichContentNode[]) {
  const program = await launchProgram()
  try {
    const { id, segmentIds, openAt } = await makeNovel(program, opening)
    const reader = `/manuscripts/${id}`
    const [edits, openings]: [number[], number[]] = [[], []]
    while (openings.length < OPENINGS) {
      const page = await openAt(['/new-page', reader])
      const tab = page.getByRole('button', { name: /^Open tab / }).last()
      openings.push(await paginationAfter(page, () => tab.click()))
    }
    const [left, right] = [`/segments/${segmentIds.at(-1)}`, reader].map(url => ({
      url,
      name: url,
    }))
    const page = await openAt([left!.url], { workspaceLayout: { mode: 'split', left, right } })
    // Without this wait, the reader's first pagination could be taken for that of the first edit.
    await page.locator('.pag-page').first().waitFor()
    while (edits.length < EDITS) {
      await page.locator('.ProseMirror > p').last().click()
      edits.push(await paginationAfter(page, () => page.keyboard.insertText(' tide ')))
    }
    const [subjectMs, baselineMs] = [median(edits), median(openings)]
    return { ratio: subjectMs / baselineMs, subjectMs, baselineMs }
  } finally {
    await program.dispose()
  }
}

async function paginationAfter(page: Page, act: () => Promise<void>) {
  // Old entries have to go first: the wait below takes entry 0, which would otherwise still be
  // that of an earlier action.
  await page.evaluate(() => performance.clearMeasures('paginate'))
  await act()
  // While there is no entry this gives undefined, which is falsy, so the polling goes on.
  const measured = await page.waitForFunction(
    () => performance.getEntriesByName('paginate')[0]?.duration,
  )
  return (await measured.jsonValue())!
}
