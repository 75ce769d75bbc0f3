import type { Page } from 'playwright-core'

/**
 * Until the page has drawn what the last event led to. A drag does so in tasks of its own: only then does
 * it listen to the arrow keys, and drop where the pointer has gone.
 */
export const drawn = (page: Page) =>
  page.evaluate(async () => {
    for (let round = 0; round < 4; round += 1) {
      await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    }
  })

/**
 * Carries what is held to a place. A busy machine may report the whole way as one move, which only begins the drag:
 * the last step makes another one of it.
 */
export async function carryTo(page: Page, { x, y }: { readonly x: number; readonly y: number }) {
  await page.mouse.move(x, y - 1, { steps: 8 })
  await drawn(page)
  await page.mouse.move(x, y)
  await drawn(page)
}
