import { createRequire } from 'node:module'
import type { AxeResults } from 'axe-core'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, test } from 'vitest'
import { openGallery } from '../scripts/lib/gallery.mjs'

const axeScript = createRequire(import.meta.url).resolve('axe-core/axe.min.js')

let gallery: Awaited<ReturnType<typeof openGallery>>
beforeAll(async () => {
  gallery = await openGallery()
})
afterAll(() => gallery?.close())

/** What would keep somebody from using the page, each with the elements it concerns. */
async function findSeriousFaults(page: Page) {
  const { violations } = await page.evaluate(() =>
    (globalThis as unknown as { axe: { run(): Promise<AxeResults> } }).axe.run(),
  )
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(node => node.html)])
}

const press = (name: string) => (page: Page) =>
  page.getByRole('button', { name, exact: true }).click()

const popups: [string, (page: Page) => Promise<void>][] = [
  ['a menu', press('Actions')],
  ['a popover', press('Editor settings')],
  ['a dialog', press('Delete segment')],
  ['the command palette', press('Open palette')],
  ['a list to choose from', page => page.getByLabel('Text font').first().click()],
  ['a list that narrows', page => page.getByLabel('Point of view').click()],
]

describe.each(['beta', 'beta-dark'])('in the theme %s', theme => {
  let page: Page
  beforeAll(async () => {
    page = await gallery.openPage(theme)
    await page.addScriptTag({ path: axeScript })
  })

  test('nobody is kept from using the kit', async () => {
    expect(await findSeriousFaults(page)).toEqual([])
  })

  test.each(popups)('nor %s', async (_, open) => {
    await open(page)
    await page.waitForTimeout(300) // what still fades in has too little contrast
    expect(await findSeriousFaults(page)).toEqual([])
    await page.keyboard.press('Escape')
    await page.waitForTimeout(300)
  })
})
