/*
 * Visits every address that `openAllPages` returns, in both themes and at two text sizes, then the
 * tutorial after a restart. Accessibility faults and logged errors are gathered on the way and
 * compared only at the end, so that one run reports them all. Only an address that leads to no
 * page ends the round early.
 */
import { navigationTexts } from '@content/english/navigation'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { openAllPages } from './lib/all-pages'

const chooseMode = async (page: Page, mode: 'Light' | 'Dark') => {
  await page.getByRole('button', { name: 'Change theme' }).click()
  await page.getByRole('menuitemradio', { name: mode, exact: true }).click()
  await page.keyboard.press('Escape')
}

/** What a page logs as an error, or throws, from now on. */
function collectErrors(page: Page, errors: string[]) {
  page.on('console', message => {
    if (message.type() === 'error') errors.push(message.text())
  })
  page.on('pageerror', error => errors.push(error.stack ?? error.message))
}

/** As the settings do it for good. */
const setTextSize = (page: Page, scale: number) =>
  page.evaluate(
    scale => document.documentElement.style.setProperty('--ui-text-scale', String(scale)),
    scale,
  )

test('nobody is kept from using any page, by day or by night', async () => {
  const { program, page, urls, show, faults } = await openAllPages()
  const errors: string[] = []
  collectErrors(page, errors)
  for (const mode of ['Light', 'Dark'] as const) {
    await chooseMode(page, mode)
    for (const url of urls) {
      await show(url)
      expect(await page.getByText(navigationTexts.navigation.pageNotFound).count(), url).toBe(0)
      // The large size comes first, so that the text is back at its normal size when the next page
      // is shown. The places read 150 % and then 100 %.
      for (const size of [1.5, 1]) {
        await setTextSize(page, size)
        const place = `${url}, ${mode}, text at ${100 * size} %`
        faults.push({ place, found: await findSeriousFaults(page) })
      }
    }
  }

  // This has to be stored before the window closes, since it is the next start that shows the
  // tutorial.
  await page.evaluate(() => window.api.setTutorialCompleted(false))
  await program.closeWindow()
  await program.start()
  const tutorial = await program.mainPage()
  // The listeners belong to the first window's page, so the new one needs its own. Both add to the
  // same list.
  collectErrors(tutorial, errors)
  await tutorial.getByRole('heading').first().waitFor()
  faults.push({ place: 'tutorial', found: await findSeriousFaults(tutorial) })

  // Places without faults are dropped, so a failure names just the pages, themes and sizes
  // concerned.
  expect(faults.filter(({ found }) => found.length > 0)).toEqual([])
  expect(errors).toEqual([])
})
