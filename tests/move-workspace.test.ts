import { existsSync, mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { setUpWorkspace } from './lib/program'
import { startProgram } from './lib/start-program'

async function openStorageSettings(page: Page, folder: string) {
  await page.getByRole('link', { name: 'Settings' }).first().click()
  await page.getByRole('link', { name: 'Backups' }).first().click()
  await page.getByTestId('workspace-folder-path').getByText(folder).waitFor()
}

/** A program whose folder dialog answers `shelf`. */
async function startBesideShelf() {
  const shelf = mkdtempSync(join(tmpdir(), 'larkspine-shelf-'))
  onTestFinished(() => rmSync(shelf, { recursive: true, force: true }))
  const environment = { LARKSPINE_E2E_WORKSPACE_RELOCATION_DIALOG_PATH: shelf }
  const program = await startProgram({ environment })
  // A program that has started itself again is no child of the test, and can't be killed as one.
  onTestFinished(async () => void (await program.closeWindow()))
  return { program, shelf }
}

test('a workspace is renamed and moved, and its book comes along', async () => {
  const { program, shelf } = await startBesideShelf()
  let page = await program.mainPage()
  const confirm = async (testId: string) => {
    await program.followRelaunch(page.getByTestId(testId))
    page = await program.mainPage()
  }
  await page.getByRole('heading', { level: 1 }).waitFor()
  const { id } = await page.evaluate(() => window.api.createProject(null))

  await openStorageSettings(page, program.workspace)
  await page.getByTestId('workspace-folder-menu').click()
  await page.getByTestId('workspace-route-rename-button').click()
  const name = page.getByTestId('workspace-route-name-input')
  await name.fill('Tides: Ebb')
  await page.getByTestId('workspace-route-confirm-rename-button').click()
  await page.getByText('not allowed in folder names').first().waitFor()
  expect(await name.inputValue()).toBe('Tides: Ebb')
  await name.fill('Tides')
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

test('a workspace in a cloud folder is moved out of it, and synced through it', async () => {
  const { program, shelf } = await startBesideShelf()
  await program.closeWindow()
  const cloud = join(program.documents, 'Dropbox')
  setUpWorkspace({ userData: program.userData, workspace: join(cloud, 'Books') })
  await program.start()
  let page = await program.mainPage()
  await page.evaluate(() => window.api.createProject(null))

  await openStorageSettings(page, join(cloud, 'Books'))
  await expect.poll(() => page.getByTestId('sync-enabled').isDisabled()).toBe(true)
  await page.getByTestId('sync-move-workspace').click()
  const dialog = page.getByTestId('move-workspace-and-sync-dialog')
  await dialog.getByRole('button', { name: 'Choose folder' }).click()
  await dialog.getByText(shelf).waitFor()
  await dialog.getByTestId('move-workspace-and-sync-confirm-input').fill('Books')
  await program.followRelaunch(dialog.getByTestId('move-workspace-and-sync-confirm'))

  page = await program.mainPage()
  await openStorageSettings(page, join(shelf, 'Books'))
  await page.locator('[data-testid="sync-enabled"][aria-checked="true"]').waitFor()
  expect(existsSync(join(cloud, 'Books'))).toBe(false)
  const hasPublished = () =>
    readdirSync(cloud, { recursive: true, encoding: 'utf8' }).some(path =>
      /snapshots.*\.json$/.test(path),
    )
  await expect.poll(hasPublished).toBe(true)
})
