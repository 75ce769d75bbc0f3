/*
 * Covers the first start without a workspace: creating one, refusing a bad name, restoring an
 * existing folder and choosing among several. The tests start with a program that has no
 * workspace, work in its setup window, and let finishSetup lead them to the main window. The first
 * test uses the keyboard throughout and therefore also checks where the focus is after the steps.
 * The others look at the disk or ask the program which folder it has opened.
 */
import { existsSync, utimesSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import { pressByKeyboard } from './lib/keyboard'
import { createWorkspace } from './lib/program'
import { startProgram } from './lib/start-program'

/** As a writer does it who never touches the mouse. */
async function answerWithKeyboard(page: Page, workspaceName: string) {
  const name = page.getByLabel('Workspace name')
  // The field must get the focus by itself. It is polled, as the form may still be opening.
  await expect.poll(() => name.evaluate(field => field === document.activeElement)).toBe(true)
  // The field may hold a suggestion or the name from an earlier try, and typing would add to it.
  await name.fill('')
  await page.keyboard.type(workspaceName)
  // Relies on the author's name being the next field.
  await page.keyboard.press('Tab')
  await page.keyboard.type('Ada')
  await page.keyboard.press('Enter')
}

describe('the first run', () => {
  it('leads to the first sentence of a first book with the keyboard alone', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const setup = await program.setupPage()
    await pressByKeyboard(setup, 'Change theme: Beta')
    await setup.getByRole('menuitemradio', { name: 'Beta', exact: true }).press('Escape')
    // Closing the menu must give the focus back to the button that opened it.
    await setup.locator(':focus').getByText('Beta').waitFor()
    await pressByKeyboard(setup, 'Get Started')
    await answerWithKeyboard(setup, 'Tides')
    await pressByKeyboard(setup, 'Choose a folder')
    const create = setup.getByRole('button', { name: 'Create workspace' })
    // The second argument replaces the click, so this step too is done with the keyboard.
    const page = await program.finishSetup(create, () => pressByKeyboard(setup, 'Create workspace'))
    await page.locator('#tutorial-title:focus').waitFor()
    // Leads to page 2. The button keeps the focus, so Enter alone is enough for the rest.
    await pressByKeyboard(page, 'Next')
    // the same key turns all pages, and each is announced
    for (let at = 2; at < 8; at++) {
      await page
        .getByRole('status')
        .filter({ hasText: `${at}/8` })
        .waitFor()
      await page.keyboard.press('Enter')
    }
    await pressByKeyboard(page, 'Get Started')
    await pressByKeyboard(page, 'No, thanks')
    await pressByKeyboard(page, 'New project')
    const name = page.getByLabel('Edit project name')
    await expect.poll(() => name.evaluate(field => field === document.activeElement)).toBe(true)
    await page.keyboard.type('Slack Water')
    await page.keyboard.press('Enter')
    await pressByKeyboard(page, 'Write the first segment')

    const editor = page.locator('[contenteditable="true"]')
    // The editor must be ready for typing without a click.
    await expect.poll(() => editor.evaluate(text => text === document.activeElement)).toBe(true)
    await page.keyboard.type('The tide was late.')
    // Asks the database and not the screen. While there is no project or no result yet, the list
    // does not match and the poll goes on.
    const findSentence = () =>
      page.evaluate(async () => {
        const [project] = await window.api.getAllProjects()
        // The two words do not stand side by side in the sentence, so the search has to find them
        // separately.
        const found = project && (await window.api.globalSearch(project.id, 'tide late'))
        return [project?.name, found?.length]
      })
    await expect.poll(findSentence).toEqual(['Slack Water', 1])
  })

  it('says what is wrong with a name, then makes the workspace and goes over to it', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const page = await program.setupPage()
    await page.getByRole('button', { name: 'Get Started' }).press('Enter')
    // The slash cannot be part of a folder name, and the setup must say so and stay on the form.
    await answerWithKeyboard(page, 'Tides/Ebb')
    await page.getByRole('alert').getByText('not allowed in folder names').waitFor()

    // The same form is used again, so the refused name is cleared first and the focus must be back
    // in its field.
    await answerWithKeyboard(page, 'Tides')
    await page.getByRole('button', { name: 'Choose a folder' }).press('Enter')
    // Matches the button once it is enabled, and so waits until a folder has been chosen.
    const create = page.getByRole('button', { name: 'Create workspace', disabled: false })
    await program.finishSetup(create)
    const workspace = join(program.documents, 'Tides')
    // The workspace gets a folder of its own, named after it, inside the chosen one.
    expect(existsSync(join(workspace, 'Larkspine Rorar', 'larkspine-data.db'))).toBe(true)
  })

  it('refuses a folder without a workspace, and restores one that has come back', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const page = await program.setupPage()
    const restore = page.getByRole('button', { name: 'Restore from existing folder' })
    await restore.click()
    await page.getByRole('alert').getByText('No workspace data found').waitFor()

    // Now the same folder holds a workspace, and the same button, still on the page, must accept
    // it.
    createWorkspace(program.workspace)
    const main = await program.finishSetup(restore)
    const { projectPath } = await main.evaluate(() => window.api.getSetup())
    expect(projectPath).toBe(program.workspace)
  })

  it('offers several workspaces, the one that was written in last first', async () => {
    const program = await startProgram({ hasWorkspace: false })
    const [novel, tides] = ['Novel', 'Tides'].map(name => join(program.documents, name))
    for (const path of [novel!, tides!]) createWorkspace(path)
    // Sets the file back to one second after the start of 1970, so Tides is the later one whatever
    // the order of creation.
    utimesSync(join(novel!, 'Larkspine Rorar', 'larkspine-data.db'), 1, 1)
    const page = await program.setupPage()
    await page.getByRole('button', { name: 'Restore from existing folder' }).click()
    await page.getByRole('heading', { name: 'Which workspace?' }).waitFor()
    // The workspace written to last is already chosen.
    expect(await page.getByRole('radio', { checked: true }).inputValue()).toBe(tides)
    // Takes the other one, so the check at the end shows that the choice counts and not the
    // default.
    await page.getByRole('radio', { name: novel! }).check()
    const main = await program.finishSetup(page.getByRole('button', { name: 'Open workspace' }))
    const { projectPath } = await main.evaluate(() => window.api.getSetup())
    expect(projectPath).toBe(novel)
  })
})
