/*
 * Visits each address from openAllPages, looks for unclear fields there, then hands openPopups a
 * check to run on what it opens. Findings gather in one list that is asserted only at the end, so
 * one failure shows all places together.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults, findUnclearFields } from './lib/accessibility'
import { openAllPages } from './lib/all-pages'
import { openPopups } from './lib/popups'

/** Changes the theme under an open popup, which choosing another in the menu would close. */
const setTheme = (page: Page, appearance: 'light' | 'dark') =>
  page.evaluate(appearance => {
    const { dataset } = document.documentElement
    dataset.appearance = appearance
    dataset.theme = appearance === 'dark' ? 'beta-dark' : 'beta'
  }, appearance)

const POPUP_HOST = '[data-base-ui-portal]'

test('nobody is kept from any menu or dialog that a button opens, and each field has a name of its own', async () => {
  const { page, urls, show, faults } = await openAllPages()
  // Made outside the loop, so its entries outlast a single page.
  const opened = new Set<string>()
  for (const url of urls) {
    await show(url)
    faults.push({ place: `fields of ${url}`, found: await findUnclearFields(page) })
    const check = async (name: string) => {
      const found = await findUnclearFields(page, POPUP_HOST)
      // Fields are searched once, but faults are gathered in both themes.
      for (const appearance of ['dark', 'light'] as const) {
        await setTheme(page, appearance)
        found.push(...(await findSeriousFaults(page, POPUP_HOST)))
      }
      faults.push({ place: `${url} > ${name}`, found })
    }
    await openPopups(page, check, opened)
  }
  // Places with nothing found are dropped.
  expect(faults.filter(({ found }) => found.length > 0)).toEqual([])
})
