import type { Page } from 'playwright-core'
import { vi } from 'vitest'
import { PATIENTLY } from './open-book'

/** Splits a segment where `rightClick` points. The menu of a text loads after the text itself. */
export async function splitSegmentAt(page: Page, rightClick: () => Promise<void>) {
  const split = page.getByRole('menuitem', { name: 'Split segment at the caret' })
  await vi.waitUntil(async () => {
    await rightClick()
    return split.waitFor({ timeout: 3000 }).then(
      () => true,
      () => false,
    )
  }, PATIENTLY)
  await split.click()
}
