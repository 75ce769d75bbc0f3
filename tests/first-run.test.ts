import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { describe, expect, it } from 'vitest'
import { createWorkspace } from './lib/program'
import { startProgram } from './lib/start-program'

describe('the first run', () => {
  it('says what is wrong with a name, then makes the workspace and goes over to it', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const page = await program.setupPage()
    const create = page.getByRole('button', { name: 'Create workspace' })
    await page.getByLabel('Author Name').fill('Ada')
    await page.getByLabel('Workspace name').fill('Tides/Ebb')
    await create.click()
    await page.getByRole('alert').getByText('not allowed in folder names').waitFor()

    await page.getByLabel('Workspace name').fill('Tides')
    const hasClosed = page.waitForEvent('close')
    await create.click()
    const workspace = join(program.documents, 'Tides')
    await (await program.mainPage()).getByRole('heading', { name: workspace }).waitFor()
    await hasClosed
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
    await (await program.mainPage()).getByRole('heading', { name: program.workspace }).waitFor()
  })
})
