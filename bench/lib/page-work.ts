import type { Page } from 'playwright-core'
import { percentile } from './compare'

/** Tells how long a page's main thread has worked so far, in milliseconds. Other work of the machine doesn't count. */
export async function meterWork(page: Page): Promise<() => Promise<number>> {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' })
  return async () => {
    const { metrics } = await devtools.send('Performance.getMetrics')
    return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? Number.NaN)
  }
}

/**
 * Measures the same act again and again, and tells what it typically costs once the page is warm. What
 * `prepare` does doesn't count.
 */
export async function workMeterFor(page: Page, warmUps: number) {
  const busyTime = await meterWork(page)
  const times: number[] = []
  return {
    async measure(act: () => Promise<unknown>, prepare?: () => Promise<unknown>) {
      await page.bringToFront()
      // waits for work that the last run has put off
      await page.waitForTimeout(300)
      await prepare?.()
      const before = await busyTime()
      await act()
      times.push((await busyTime()) - before)
    },
    // other work of the machine can only add to the time
    typical: () => percentile(times.slice(warmUps), 0.1),
  }
}
