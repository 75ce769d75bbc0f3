import '@pages/foundation/data/window-api'
import { launchProgram } from '../tests/lib/program'
import type { Benchmark } from './lib/compare'
import { makeNovel } from './lib/novel'
import { workMeterFor } from './lib/page-work'

const ROUNDS = 12
const WARM_UPS = 3
/** No page has these addresses, so there is nothing to draw but a line. */
const [EMPTY, OTHER_EMPTY] = ['/nothing', '/nothing-else']

/**
 * What the page works when the writer comes back to a tab, for the slowest of these pages, over the same
 * for a tab with nothing on its page.
 */
export default {
  limit: 6.7,
  async measure() {
    const program = await launchProgram()
    try {
      const { id, openAt } = await makeNovel(program)
      const conceptId = await (await program.mainPage()).evaluate(async () => {
        const [book] = await window.api.getAllProjects()
        return (await window.api.createConcept(book!.id, null, 'Mara')).id
      })
      // each with what is there once it is drawn
      const tabs = [
        { name: 'baseline', url: EMPTY, sign: 'body' },
        { name: 'manuscript', url: `/manuscripts/${id}`, sign: '.pag-page > *' },
        { name: 'settings', url: '/settings', sign: '[data-testid="settings-page"]' },
        { name: 'concept', url: `/concepts/${conceptId}`, sign: '.tiptap > *' },
        { name: 'newPage', url: '/new-page', sign: '.new-page' },
      ]
      const page = await openAt([OTHER_EMPTY, ...tabs.map(({ url }) => url)])
      const buttons = page.getByRole('button', { name: /^Open tab / })
      const measured: Record<string, number> = {}
      for (const [at, { name, sign }] of tabs.entries()) {
        const work = await workMeterFor(page, WARM_UPS)
        for (let round = 0; round < ROUNDS; round += 1) {
          await buttons.first().click()
          await work.measure(() => buttons.nth(at + 1).evaluate(openTab, sign))
        }
        measured[`${name}Ms`] = work.typical()
      }
      const { baselineMs = Number.NaN, ...others } = measured
      const subjectMs = Math.max(...Object.values(others))
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs, ...others }
    } finally {
      await program.dispose()
    }
  },
} satisfies Benchmark

/** Runs in the page. */
async function openTab(tab: Element, sign: string): Promise<void> {
  const start = performance.now()
  ;(tab as HTMLElement).click()
  do {
    if (performance.now() - start > 10_000) throw new Error(`There is no ${sign}`)
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  } while (!document.querySelector(sign))
}
