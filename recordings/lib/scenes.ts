/*
 * Steps on the page that several films share, each taking the recording hand and the page so that
 * a film can hand it over as a whole act or call it inside its own. Those that open a panel or
 * build something wait for the result to appear, because the next step of a film acts on it.
 */
import type { Page } from 'playwright-core'
import { manuscriptPanel } from '../../tests/lib/make-manuscript'
import { mapPage } from '../../tests/lib/map-page'
import type { Hand } from './hand'

/** What several films show or begin with. */

export async function beginProject(hand: Hand, page: Page) {
  await hand.click(page.getByRole('button', { name: 'New project' }))
  const name = page.getByLabel('Edit project name')
  await name.waitFor()
  await hand.rest()
  await name.fill('')
  await hand.type('The Fog Pilot')
  await hand.press('Enter')
}

/** From the concept Rook to Emberhaven, by a new type; `nameLabels` fills the rest of its dialog. */
export async function relateToCity(
  hand: Hand,
  page: Page,
  typeName: string,
  nameLabels: () => Promise<unknown> = async () => {},
) {
  // A locator looks the element up when it is used, so it can be made before the dialog is open.
  const dialog = page.getByRole('dialog')
  await hand.click(page.getByRole('button', { name: 'Add Relationship' }).first())
  await hand.click(page.getByRole('combobox', { name: 'Relationship type' }))
  await hand.type(typeName)
  await hand.press('Enter')
  // Runs while the dialog of the new type is open, after its name is entered and before the type
  // is created.
  await nameLabels()
  await hand.click(dialog.getByRole('button', { name: 'Create type' }))
  await hand.click(page.getByRole('combobox', { name: 'Concept or segment to link' }))
  await hand.type('Ember')
  await hand.click(page.getByRole('option', { name: 'Emberhaven' }))
  await hand.click(dialog.getByRole('button', { name: 'Save' }))
}

export async function openManuscript(hand: Hand, page: Page) {
  await hand.click(page.getByRole('button', { name: 'Open manuscript view' }))
  // Counts on a story with a manuscript that holds this chapter; without one the wait times out.
  await manuscriptPanel(page).getByText('Nine Bells').waitFor()
}

export const manuscriptRow = (page: Page, name: string) =>
  manuscriptPanel(page).locator('.manuscript-row-body', { hasText: name })

/** One chapter by the menu, the other by dragging it in. */
export async function assembleManuscript(hand: Hand, page: Page) {
  await hand.click(page.getByRole('button', { name: 'Open manuscript view' }))
  await hand.click(page.getByRole('button', { name: 'Create manuscript' }))
  await hand.click(manuscriptPanel(page).getByRole('button', { name: 'Add Body' }))
  await hand.click(page.getByRole('menuitem', { name: 'Add segment' }))
  await hand.click(page.getByRole('menuitem', { name: 'Nine Bells', exact: true }))
  // This row is the target of the drag below, so it has to exist first.
  await manuscriptRow(page, 'Nine Bells').waitFor()
  const next = page.locator('.sidebar-area').getByText('The Ship That Answered')
  await hand.drag(next, manuscriptRow(page, 'Nine Bells'), { x: 90, y: 34 })
  await manuscriptRow(page, 'The Ship That Answered').waitFor()
}

/** Returns a function that finds a place on the map by fractions of its width and height. */
export async function paintIsland(hand: Hand, page: Page) {
  const { canvas, ready, button } = mapPage(page)
  await ready()
  const box = (await canvas.boundingBox())!
  // On a canvas that begins at x 200 and is 1000 wide, an x of 0.6 gives 800. The box is measured
  // once, so the places are off if the canvas later moves or changes size.
  const at = (x: number, y: number) => ({ x: box.x + x * box.width, y: box.y + y * box.height })
  await hand.click(button('Terrain'))
  await page.getByRole('slider', { name: 'Brush radius' }).fill('110')
  const coast = [at(0.6, 0.38), at(0.64, 0.5), at(0.42, 0.54), at(0.52, 0.46)]
  await hand.stroke(at(0.38, 0.42), ...coast)
  return at
}
