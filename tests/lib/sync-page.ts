/*
 * Works the sync feature through the page's own controls, for tests that then look at the outcome.
 * `startWithSyncFolder` yields a page that has shown its first heading, and `turnOnSync` must come
 * next, since the rest goes through the status element and the dialog behind it. `loadChanges`
 * combines the two lower steps: an action in that dialog, and the page load that follows from it.
 */
import type { Page } from 'playwright-core'
import { startProgram } from './start-program'

/** A snapshot is published, carried, noticed by the program, and verified. */
export const ON_ITS_WAY = { timeout: 300_000 }

/** A program whose dialogs for folders answer `folder`. */
export async function startWithSyncFolder(
  folder: string,
  environment: Readonly<Record<string, string>> = {},
) {
  // The caller's `environment` is spread last, so a test can replace either default.
  // `startProgram` registers hooks for the running test, so this must be called from within one.
  const program = await startProgram({
    environment: {
      LARKSPINE_E2E_OPEN_DIALOG_PATH: folder,
      LARKSPINE_E2E_DISABLE_APP_RESTART: '1',
      ...environment,
    },
  })
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  return { program, page }
}

export async function turnOnSync(page: Page) {
  await page.getByRole('link', { name: 'Settings' }).click()
  await page.getByRole('link', { name: 'Backups' }).click()
  await page.getByTestId('sync-enabled').click()
  await page.getByTestId('sync-setting-status').waitFor()
}

export const syncFace = (page: Page) => page.getByTestId('connectivity-status')

export async function syncNow(page: Page) {
  const answer = page.getByText('Synced.').first()
  // that of the last time must not pass for this one
  await answer.waitFor({ state: 'detached' })
  await syncFace(page).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Sync now' }).click()
  await answer.waitFor()
  await page.keyboard.press('Escape')
}

export async function actOnSync(page: Page, state: string, action: string) {
  await syncFace(page).locator(`[data-connectivity-state="${state}"]`).waitFor(ON_ITS_WAY)
  await syncFace(page).click()
  await page.getByRole('dialog').getByRole('button', { name: action }).click()
}

export async function afterReload(page: Page, act: () => Promise<unknown>) {
  // The wait is set up before `act` runs; a load that came during the act would otherwise be
  // missed.
  await Promise.all([page.waitForEvent('load', ON_ITS_WAY), act()])
}

export const loadChanges = (page: Page) =>
  afterReload(page, () => actOnSync(page, 'sync-ready', 'Load changes'))
