import type { Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, describe, expect, test } from 'vitest'
import { openGallery } from '../scripts/lib/gallery.mjs'
import { findSeriousFaults } from './lib/accessibility'

let gallery: Awaited<ReturnType<typeof openGallery>>
beforeAll(async () => {
  gallery = await openGallery()
})
afterAll(() => gallery?.close())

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
    page.setDefaultTimeout(10_000)
  })
  afterEach(async () => {
    await page.keyboard.press('Escape')
    const popup = page.locator('[data-base-ui-portal] > :not(.toaster)').first()
    await popup.waitFor({ state: 'hidden' })
  })
  afterAll(() => page?.close())

  test('nobody is kept from using the kit', async () => {
    expect(await findSeriousFaults(page)).toEqual([])
  })

  test.each(popups)('nor %s', async (_, open) => {
    await open(page)
    expect(await findSeriousFaults(page, '[data-base-ui-portal]')).toEqual([])
  })
})
