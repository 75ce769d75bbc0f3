import { navigationTexts } from '@content/english/navigation'
import { pageList } from '@pages/workspace/pages/page-table'
import { settingsPath, settingsSections } from '@pages/workspace/pages/settings-sections'
import { entityPath, type PageEntity } from '@shared/content/entity-path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { leaveTabsOpen, makeSampleProject } from './lib/sample-project'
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

test('nobody is kept from using any page, by day or by night', async () => {
  const program = await startProgram()
  const errors: string[] = []
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const faults = [{ place: 'landing', found: await findSeriousFaults(landing) }]

  const book = await makeSampleProject(landing)
  const ids: Partial<Record<PageEntity, number>> = {
    segment: book.segmentId,
    folder: book.folderId,
    concept: await landing.evaluate(
      async id => (await window.api.createConcept(id)).id,
      book.projectId,
    ),
    manuscript: await landing.evaluate(async ({ projectId, segmentId }) => {
      const manuscript = await window.api.createManuscript(projectId, 'First Draft')
      const entry = { entry_type: 'segment', segment_id: segmentId, title: '' } as const
      await window.api.createManuscriptEntry({ ...entry, manuscript_id: manuscript.id })
      return manuscript.id
    }, book),
  }
  await landing.evaluate(async ({ projectId, segmentId }) => {
    for (const name of ['Revise', 'Second draft']) {
      const { id } = await window.api.createLabel({ projectId, name, color: '#c2703d' })
      await window.api.addEntityLabel({ entityType: 'segment', entityId: segmentId, labelId: id })
    }
  }, book)
  const urls = [
    ...pageList.map(page => (page.entity ? entityPath(page.entity, ids[page.entity]!) : page.path)),
    ...settingsSections.map(({ id }) => settingsPath(id)),
  ]
  await leaveTabsOpen(landing, book.uuid, urls)
  await program.closeWindow()
  await program.start()

  const page = await program.mainPage()
  collectErrors(page, errors)
  const tabs = page.getByRole('navigation', { name: 'Tabs' }).getByRole('button', {
    name: /^Open tab /,
  })
  for (const mode of ['Light', 'Dark'] as const) {
    await chooseMode(page, mode)
    for (const [index, url] of urls.entries()) {
      await tabs.nth(index).click()
      await page.locator('main [aria-busy="true"]').waitFor({ state: 'detached' })
      expect(await page.getByText(navigationTexts.navigation.pageNotFound).count(), url).toBe(0)
      faults.push({ place: `${url}, ${mode}`, found: await findSeriousFaults(page) })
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
