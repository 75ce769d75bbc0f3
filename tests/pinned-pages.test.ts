/*
 * Pins a segment to the rail, opens it from there and then deletes it, to show that the pin marks
 * the open page and goes when its segment goes.
 */
import { test } from 'vitest'
import { deleteRow } from './lib/delete-row'
import { openSampleSegment } from './lib/sample-project'
import { shareProgram } from './lib/start-program'

const program = shareProgram()

test('a pinned segment opens from the rail, and leaves it with the segment', async () => {
  const { page } = await openSampleSegment(program())
  const rail = page.locator('.rail-pages')
  const pin = rail.getByRole('button', { name: 'New Segment' })

  await rail.getByRole('button', { name: 'Add a page' }).click()
  await page.getByRole('menuitem', { name: 'Pin a segment or concept' }).click()
  await page.getByRole('dialog').getByRole('combobox').fill('new seg')
  await page.getByRole('option', { name: 'New Segment' }).click()
  // Leaves for another page first, so that the click on the pin has something to open.
  await rail.getByRole('button', { name: 'Study' }).click()
  await pin.click()
  await page.getByRole('textbox', { name: 'New Segment' }).waitFor()
  // The same button must also carry aria-current, not just exist.
  await pin.and(page.locator('[aria-current="page"]')).waitFor()

  await deleteRow(page, 'New Segment')
  await pin.waitFor({ state: 'detached' })
})
