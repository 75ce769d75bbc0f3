/*
 * Times 1,000 window.api calls in the program's page against 1,000 calls of a raw DevTools binding
 * in a separate headless browser. Both sides start their calls at once, wait for all answers and
 * read the clock inside the page. They take turns in each round, and their medians give the ratio.
 */
import '@pages/foundation/data/window-api'
import { mkdtempSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBrowser } from '../packages/desktop-shell/src/browser/browser-process'
import { removeProfile } from '../packages/desktop-shell/src/browser/remove-profile'
import { launchProgram } from '../tests/lib/program'
import { type Benchmark, median } from './lib/compare'

const ROUNDS = 30
const WARM_UPS = 5

/**
 * 1,000 small requests of a page: found in their table, with sender and values checked, over a function
 * of the browser that is called and answered with nothing in between.
 */
export default {
  limit: 0.8,
  async measure() {
    const program = await launchProgram()
    const bare = await openBareTransport()
    try {
      const page = await program.mainPage()
      // Without this wait the first rounds would compete with the loading of the page.
      await page.getByRole('heading').first().waitFor()
      const ours: number[] = []
      const plain: number[] = []
      for (let round = 0; round < ROUNDS + WARM_UPS; round += 1) {
        plain.push(await bare.time())
        ours.push(await page.evaluate(timeRequests))
      }
      // Of 35 timed rounds the first five are dropped, which leaves 30.
      const subjectMs = median(ours.slice(WARM_UPS))
      const baselineMs = median(plain.slice(WARM_UPS))
      return { ratio: subjectMs / baselineMs, subjectMs, baselineMs }
    } finally {
      await bare.close()
      await program.dispose()
    }
  },
} satisfies Benchmark

/** Runs in the page. */
async function timeRequests(): Promise<number> {
  const start = performance.now()
  await Promise.all(Array.from({ length: 1000 }, () => window.api.isWindowMaximized()))
  return performance.now() - start
}

async function openBareTransport() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-bare-'))
  const browser = await startBrowser(folder, ['--headless=new', 'about:blank'])
  const { targetId } = await browser.connection.browser.send('Target.createTarget', {
    url: 'about:blank',
  })
  const page = await browser.connection.attach(targetId)
  // Answers each call from outside the page. For example, ask('7') arrives with the payload 7, and
  // evaluating answer(7) in the calling context resolves waiting[7].
  page.on('Runtime.bindingCalled', ({ payload, executionContextId: contextId }) =>
    page.tell('Runtime.evaluate', { contextId, expression: `answer(${payload})`, silent: true }),
  )
  await page.send('Runtime.enable')
  await page.send('Runtime.addBinding', { name: 'ask' })
  // A binding takes one string, hence String(id). The slots of waiting are reused in each round,
  // which works because a round ends only when all its answers are in.
  await page.evaluate(`
    const waiting = []
    const answer = id => waiting[id]()
    const timeAnswers = async () => {
      const start = performance.now()
      await Promise.all(Array.from({ length: 1000 }, (_, id) => new Promise(resolve => {
        waiting[id] = resolve
        ask(String(id))
      })))
      return performance.now() - start
    }`)
  return {
    time: () => page.evaluate<number>('timeAnswers()'),
    // The browser goes first, since a running one still uses its profile folder.
    close: async () => {
      await browser.close()
      await removeProfile(folder)
    },
  }
}
