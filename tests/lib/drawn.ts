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
