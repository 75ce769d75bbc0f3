import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { leaveTabsOpen, makeSampleProject } from './lib/sample-project'
import { startProgram } from './lib/start-program'

const settings = ['profile', 'studio', 'commands', 'backups-sync']

const chooseMode = async (page: Page, mode: 'Light' | 'Dark') => {
  await page.getByRole('button', { name: 'Change theme' }).click()
  await page.getByRole('menuitemradio', { name: mode, exact: true }).click()
  await page.keyboard.press('Escape')
}

test('nobody is kept from using any page, by day or by night', { timeout: 400_000 }, async () => {
  const program = await startProgram()
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const faults = [{ place: 'landing', found: await findSeriousFaults(landing) }]

  const { uuid, folderId, segmentId } = await makeSampleProject(landing)
  const urls = [
    ...['/dashboard', '/overview', '/new-page', `/folders/${folderId}`, `/segments/${segmentId}`],
    ...settings.map(section => `/settings/${section}`),
  ]
  await leaveTabsOpen(landing, uuid, urls)
  await program.closeWindow()
  await program.start()

  const page = await program.mainPage()
  const tabs = page.getByRole('navigation', { name: 'Tabs' }).getByRole('button', {
    name: /^Open tab /,
  })
  for (const mode of ['Light', 'Dark'] as const) {
    await chooseMode(page, mode)
    for (const [index, url] of urls.entries()) {
      await tabs.nth(index).click()
      await page.locator('main [aria-busy="true"]').waitFor({ state: 'detached' })
      faults.push({ place: `${url}, ${mode}`, found: await findSeriousFaults(page) })
    }
  }

  await page.evaluate(() => window.api.setTutorialCompleted(false))
  await program.closeWindow()
  await program.start()
  const tutorial = await program.mainPage()
  await tutorial.getByRole('heading').first().waitFor()
  faults.push({ place: 'tutorial', found: await findSeriousFaults(tutorial) })

  expect(faults.filter(({ found }) => found.length > 0)).toEqual([])
})
