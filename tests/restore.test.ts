/*
 * Checks that words typed just before a restore can still be fetched from the backup that the
 * restore itself makes first. The first start only creates the project and stores a tab layout,
 * and the second opens with the text and the backup settings side by side. From there a backup is
 * made, words are typed, and two restores follow, the second of which brings the words back.
 */
import { expect, test } from 'vitest'
import { makeSampleProject } from './lib/sample-project'
import { startProgram } from './lib/start-program'

test('a restore from the settings loses nothing that was typed beside them', async () => {
  const environment = { LARKSPINE_E2E_DISABLE_APP_RESTART: '1' }
  const program = await startProgram({ environment })
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const { uuid, segmentId } = await makeSampleProject(landing)
  const left = { url: `/segments/${segmentId}`, name: 'Segment' }
  const right = { url: '/settings/backups-sync', name: 'Settings' }
  const workspaceLayout = { mode: 'split', left, right, focused: 'left', ratio: 0.5 }
  // The layout is stored under the project's `uuid` before the window closes, so that the next
  // start finds it. `as const` keeps the pair a tuple, which gives `key` and `tabs` their types.
  await landing.evaluate(([key, tabs]) => localStorage.setItem(key, tabs), [
    `workspaceTabs:${uuid}`,
    JSON.stringify([{ id: 1, ...left, active: true, workspaceLayout }]),
  ] as const)
  await program.closeWindow()
  await program.start()

  const page = await program.mainPage()
  const readText = async () => {
    const segment = await page.evaluate(id => window.api.getSegmentById(id), segmentId)
    return JSON.stringify(segment.description)
  }
  await page.getByTestId('create-backup-button').click()
  const backup = page.getByRole('row', { name: 'Made by hand' })
  await backup.waitFor()
  await page.locator('[contenteditable="true"]').click()
  await page.keyboard.type('Nineteen bells')
  // Nothing waits for the typed words to be saved. The restore has to take them into its own
  // backup even when it follows at once.
  await backup.getByRole('button', { name: 'Restore backup' }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Restore backup' }).click()
  await page.getByText('Backup restored.').waitFor()
  expect(await readText()).not.toContain('Nineteen bells')

  const backups = await page.evaluate(() => window.api.listBackups())
  const before = backups.find(({ kind }) => kind === 'pre_restore')
  await page.evaluate(id => window.api.restoreBackup(id), before?.id ?? '')
  expect(await readText()).toContain('Nineteen bells')
})
