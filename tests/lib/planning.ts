import '@pages/foundation/data/window-api'
import type { Locator, Page } from 'playwright-core'
import { carryTo } from './drawn'

export const noteField = (page: Page) => page.getByRole('textbox', { name: 'Write a note' })

export const storedNotes = (page: Page) =>
  page.evaluate(async () => JSON.stringify(await window.api.getNotesByProject(1)))

/** A card of the board or of the outline. */
export const card = (page: Page, name: string) => page.getByRole('group', { name, exact: true })

/** An outline that doesn't fit the window opens at its parts. */
export const unfoldOutline = (page: Page) =>
  page.getByRole('button', { name: 'Expand all', exact: true }).click()

/** Presses near the top left corner of one element, and drags it over another without letting go. */
export async function carry(page: Page, from: Locator, to: Locator | { x: number; y: number }) {
  await from.hover({ position: { x: 6, y: 6 } })
  await page.mouse.down()
  const box = 'x' in to ? { ...to, width: 0, height: 0 } : (await to.boundingBox())!
  await carryTo(page, { x: box.x + box.width / 2, y: box.y + box.height / 2 })
}
