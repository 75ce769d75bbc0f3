import { existsSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { createWorkspace } from './lib/program'
import { startProgram } from './lib/start-program'

/** As a writer does it who never touches the mouse. */
async function answerWithKeyboard(page: Page, workspaceName: string) {
  const name = page.getByLabel('Workspace name')
  await expect.poll(() => name.evaluate(field => field === document.activeElement)).toBe(true)
  await name.fill('')
  await page.keyboard.type(workspaceName)
  await page.keyboard.press('Tab')
  await page.keyboard.type('Ada')
  await page.keyboard.press('Enter')
}

describe('the first run', () => {
  it('says what is wrong with a name, then makes the workspace and goes over to it', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const page = await program.setupPage()
    await page.getByRole('button', { name: 'Get Started' }).press('Enter')
    await answerWithKeyboard(page, 'Tides/Ebb')
    await page.getByRole('button', { name: 'Choose a folder' }).press('Enter')
    const create = page.getByRole('button', { name: 'Create workspace' })
    await create.press('Enter')
    await page.getByRole('alert').getByText('not allowed in folder names').waitFor()

    await page.getByRole('button', { name: 'Back' }).press('Enter')
    await answerWithKeyboard(page, 'Tides')
    const hasClosed = page.waitForEvent('close')
    await create.press('Enter')
    await program.mainPage()
    await hasClosed
    const workspace = join(program.documents, 'Tides')
    expect(existsSync(join(workspace, 'Larkspine Rorar', 'larkspine-data.db'))).toBe(true)
  })

  it('refuses a folder without a workspace, and restores one that has come back', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const page = await program.setupPage()
    const restore = page.getByRole('button', { name: 'Restore from existing folder' })
    await restore.click()
    await page.getByRole('alert').getByText('No workspace data found').waitFor()

    createWorkspace(program.workspace)
    await restore.click()
    const main = await program.mainPage()
    const { projectPath } = await main.evaluate(() => window.api.getSetup())
    expect(projectPath).toBe(program.workspace)
  })
})
