/*
 * Takes an update from the card on the first page to the point where it can be installed, with the
 * updater's scenario set by an environment variable. The restart in the middle shows that the
 * dismissal outlasts the program, while the settings go on offering the update.
 */
import { expect, it } from 'vitest'
import { leaveTabsOpen, makeSampleProject } from './lib/sample-project'
import { startProgram } from './lib/start-program'

it('offers an update on a card and in the settings, and remembers a dismissal', async () => {
  const program = await startProgram({
    environment: { LARKSPINE_E2E_UPDATER_SCENARIO: 'available' },
  })
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const { uuid } = await makeSampleProject(landing)
  // The settings tab is left open so that the next start shows it without any navigation.
  await leaveTabsOpen(landing, uuid, ['/settings/updates'])
  const card = landing.getByRole('region', { name: 'A new version is here' })
  await card.waitFor()
  await card.getByRole('button', { name: 'Dismiss' }).click()
  await program.closeWindow()

  await program.start()
  const page = await program.mainPage()
  await page.getByRole('heading', { name: 'Larkspine 9.9.9 is available' }).waitFor()
  // The heading above has appeared by now, so the missing card is not just a page still loading.
  expect(await page.getByRole('region', { name: 'A new version is here' }).count()).toBe(0)
  await page.getByRole('button', { name: 'Download update' }).click()
  await page.getByRole('button', { name: 'Restart and install' }).waitFor()
  await page.getByText('Version 9.9.9 is ready to install.').first().waitFor()

  await page.getByText('Changelog').first().click()
  await page.getByRole('heading', { name: 'Larkspine v0.1.0' }).waitFor()
})
