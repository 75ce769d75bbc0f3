import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { AxeResults } from 'axe-core'
import type { Page } from 'playwright-core'

const axeScript = readFileSync(
  createRequire(import.meta.url).resolve('axe-core/axe.min.js'),
  'utf8',
)

/** What would keep somebody from using the page or a part of it, each fault with the elements it concerns. */
export async function findSeriousFaults(page: Page, part = 'html') {
  // What still fades in has too little contrast, and one change may begin the next.
  await page.evaluate(async () => {
    const findMoving = () =>
      document
        .getAnimations()
        // what follows the scrolling of a part may never come to its end
        .filter(
          ({ timeline, playState }) => timeline === document.timeline && playState === 'running',
        )
        .filter(animation => animation.effect?.getComputedTiming().endTime !== Infinity)
    for (let moving = findMoving(); moving.length > 0; moving = findMoving()) {
      await Promise.allSettled(moving.map(({ finished }) => finished))
    }
  })
  await page.evaluate(axeScript)
  const { violations } = await page.evaluate(
    selector =>
      (globalThis as unknown as { axe: { run(part: string): Promise<AxeResults> } }).axe.run(
        selector,
      ),
    part,
  )
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(node => node.html)])
}
