/*
 * Starts the program, checks the landing page for faults, then creates the template project and
 * opens its pages and settings sections as tabs. The caller gets the running program with a show
 * function that brings one of the urls to the front.
 */
import { pageList } from '@pages/workspace/pages/page-table'
import { settingsPath, settingsSections } from '@pages/workspace/settings/settings-sections'
import { entityPath } from '@shared/content/entity-path'
import { findSeriousFaults } from './accessibility'
import { openTabs } from './sample-project'
import { startProgram } from './start-program'

/** The template story with a tab for every page and every section of the settings. */
export async function openAllPages() {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  // Checked now, because the tabs opened below take the place of this page.
  const faults = [{ place: 'landing', found: await findSeriousFaults(page) }]
  const uuid = await page.evaluate(async () => {
    const { id, uuid } = await window.api.createTemplateProject()
    localStorage.setItem('currentProjectId', String(id))
    return uuid
  })
  // Pages about an entity are opened for the one with id 1.
  const urls = [
    ...pageList.map(page => (page.entity ? entityPath(page.entity, 1) : page.path)),
    ...settingsSections.map(({ id }) => settingsPath(id)),
  ]
  await openTabs(page, uuid, urls)
  const tabs = page.getByRole('navigation', { name: 'Tabs' }).getByRole('button', {
    name: /^Open tab /,
  })
  const show = async (url: string) => {
    // Tabs are found by position, so their order must match urls, and url must be one of its
    // entries.
    await tabs.nth(urls.indexOf(url)).click()
    await page.locator('main [aria-busy="true"]').first().waitFor({ state: 'detached' })
  }
  return { program, page, urls, show, faults }
}
