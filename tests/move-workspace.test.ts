import { existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { startProgram } from './lib/start-program'

async function openStorageSettings(page: Page, folder: string) {
  await page.getByRole('link', { name: 'Settings' }).first().click()
  await page.getByRole('link', { name: 'Backups' }).first().click()
  await page.getByTestId('workspace-folder-path').getByText(folder).waitFor()
}

test('a workspace is renamed and moved, and its book comes along', {
  timeout: 180_000,
}, async () => {
  const shelf = mkdtempSync(join(tmpdir(), 'larkspine-shelf-'))
  onTestFinished(() => rmSync(shelf, { recursive: true, force: true }))
  const environment = { LARKSPINE_E2E_WORKSPACE_RELOCATION_DIALOG_PATH: shelf }
  const program = await startProgram({ environment })
  // A program that has started itself again is no child of the test, and can't be killed as one.
  onTestFinished(async () => void (await program.closeWindow()))
  let page = await program.mainPage()
  const confirm = async (testId: string) => {
    await program.followRelaunch(() => page.getByTestId(testId).click({ noWaitAfter: true }))
    page = await program.mainPage()
  }
  await page.getByRole('heading', { level: 1 }).waitFor()
  const { id } = await page.evaluate(() => window.api.createProject(null))

  await openStorageSettings(page, program.workspace)
  await page.getByTestId('workspace-folder-menu').click()
  await page.getByTestId('workspace-route-rename-button').click()
  await page.getByTestId('workspace-route-name-input').fill('Tides')
  await confirm('workspace-route-confirm-rename-button')

  const renamed = join(program.documents, 'Tides')
  await openStorageSettings(page, renamed)
  await page.getByTestId('workspace-route-browse-button').click()
  await page.getByTestId('workspace-route-confirm-input').fill('Tides')
  await confirm('workspace-route-confirm-move-button')

  await openStorageSettings(page, join(shelf, 'Tides'))
  expect([program.workspace, renamed].filter(existsSync)).toEqual([])
  expect(await page.evaluate(id => window.api.createFolder(id), id)).toMatchObject({
    project_id: id,
  })
})
