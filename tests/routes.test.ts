import { navigationTexts } from '@content/english/navigation'
import { pageList } from '@pages/workspace/pages/page-table'
import { settingsPath, settingsSections } from '@pages/workspace/pages/settings-sections'
import { entityPath } from '@shared/content/entity-path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults, findUnclearFields } from './lib/accessibility'
import { openPopups } from './lib/popups'
import { leaveTabsOpen } from './lib/sample-project'
import { startProgram } from './lib/start-program'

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

/** Changes the theme under an open popup, which choosing another in the menu would close. */
const wearTheme = (page: Page, appearance: 'light' | 'dark') =>
  page.evaluate(appearance => {
    const { dataset } = document.documentElement
    dataset.appearance = appearance
    dataset.theme = appearance === 'dark' ? 'beta-dark' : 'beta'
  }, appearance)

const POPUP_HOST = '[data-base-ui-portal]'

/** The template story with a tab for every page and every section of the settings. */
async function openAllPages() {
  const program = await startProgram()
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const faults = [{ place: 'landing', found: await findSeriousFaults(landing) }]
  const uuid = await landing.evaluate(async () => {
    const { id, uuid } = await window.api.createTemplateProject()
    localStorage.setItem('currentProjectId', String(id))
    return uuid
  })
  const urls = [
    ...pageList.map(page => (page.entity ? entityPath(page.entity, 1) : page.path)),
    ...settingsSections.map(({ id }) => settingsPath(id)),
  ]
  await leaveTabsOpen(landing, uuid, urls)
  await program.closeWindow()
  await program.start()

  const page = await program.mainPage()
  const tabs = page.getByRole('navigation', { name: 'Tabs' }).getByRole('button', {
    name: /^Open tab /,
  })
  const show = async (url: string) => {
    await tabs.nth(urls.indexOf(url)).click()
    await page.locator('main [aria-busy="true"]').waitFor({ state: 'detached' })
  }
  return { program, page, urls, show, faults }
}

test('nobody is kept from using any page, by day or by night', async () => {
  const { program, page, urls, show, faults } = await openAllPages()
  const errors: string[] = []
  collectErrors(page, errors)
  for (const mode of ['Light', 'Dark'] as const) {
    await chooseMode(page, mode)
    for (const url of urls) {
      await show(url)
      expect(await page.getByText(navigationTexts.navigation.pageNotFound).count(), url).toBe(0)
      for (const size of [1.5, 1]) {
        await setTextSize(page, size)
        const place = `${url}, ${mode}, text at ${100 * size} %`
        faults.push({ place, found: await findSeriousFaults(page) })
      }
    }
  }

  await page.evaluate(() => window.api.setTutorialCompleted(false))
  await program.closeWindow()
  await program.start()
  const tutorial = await program.mainPage()
  collectErrors(tutorial, errors)
  await tutorial.getByRole('heading').first().waitFor()
  faults.push({ place: 'tutorial', found: await findSeriousFaults(tutorial) })

  expect(faults.filter(({ found }) => found.length > 0)).toEqual([])
  expect(errors).toEqual([])
})

test('nor any menu or dialog that a button opens, and each field has a name of its own', async () => {
  const { page, urls, show, faults } = await openAllPages()
  const opened = new Set<string>()
  for (const url of urls) {
    await show(url)
    faults.push({ place: `fields of ${url}`, found: await findUnclearFields(page) })
    const check = async (name: string) => {
      const found = await findUnclearFields(page, POPUP_HOST)
      for (const appearance of ['dark', 'light'] as const) {
        await wearTheme(page, appearance)
        found.push(...(await findSeriousFaults(page, POPUP_HOST)))
      }
      faults.push({ place: `${url} > ${name}`, found })
    }
    await openPopups(page, check, opened)
  }
  expect(faults.filter(({ found }) => found.length > 0)).toEqual([])
})
