/*
 * Checks that text the page has not yet saved survives the end of the program, and that a page
 * which gives no answer cannot hold the window open or lose it silently. The page registers a
 * handler through window.api; closing or quitting makes the program ask it to save and wait for
 * the reply. The outcome is read from the exit code and from the store on disk.
 */
import '@pages/foundation/data/window-api'
import { openSetupStore } from '@main/storage/setup-store'
import type { Page } from 'playwright-core'
import { describe, expect, it } from 'vitest'
import type { Program } from './lib/program'
import { startProgram } from './lib/start-program'

/** The page as it is once it has named its own way to save. */
async function openPage(program: Program) {
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  return page
}

/** Text that the page holds back until it is asked, like an editor does while the writer types. */
async function typeUnsavedText(page: Page, text: string) {
  await page.evaluate(() => {
    const field = document.body.appendChild(document.createElement('textarea'))
    // Typing alone stores nothing here. The text reaches the store when this handler runs, so
    // finding it there proves that the page was asked.
    window.api.setFlushPendingEditorSavesHandler(async () => {
      await window.api.updateSetupName(field.value)
      return 'saved'
    })
  })
  await page.locator('textarea').pressSequentially(text)
}

/**
 * Opened after the program has ended, so it shows what was written to disk and not what the page
 * still held.
 */
const storedText = ({ userData }: Program) => openSetupStore(userData).get('setup')?.name

describe('text inside the save delay', () => {
  it.each([
    ['the window is closed', (program: Program) => program.closeWindow()],
    ['the system ends the program', (program: Program) => program.quit()],
  ])('is stored when %s', async (_, end) => {
    const program = await startProgram()
    await typeUnsavedText(await openPage(program), 'Nineteen bells')
    expect(await end(program)).toBe(0)
    expect(storedText(program)).toBe('Nineteen bells')
  })

  it('keeps the window open until the writer decides, when the page does not answer', async () => {
    const program = await startProgram()
    const page = await openPage(program)
    await page.evaluate(() => {
      // A promise that never settles stands for a page that hangs while saving.
      window.api.setFlushPendingEditorSavesHandler(() => new Promise(() => {}))
    })
    const question = 'Your latest changes are still saving'
    const asked = Date.now()
    await page.evaluate(() => window.api.closeWindow())
    await program.answer(question, 'Keep Larkspine open')
    // The question may come after about five seconds at the earliest; the tenth of a second below
    // that allows for inexact timers.
    expect(Date.now() - asked).toBeGreaterThan(4_900)
    expect(page.isClosed()).toBe(false)

    // The first answer has to leave closing possible: a second request leads to the same question
    // again.
    await page.evaluate(() => window.api.closeWindow())
    await program.answer(question, 'Close anyway')
    expect(await program.end()).toBe(0)
  })

  it('is not looked for in a page that is only just opening', async () => {
    const program = await startProgram()
    // The heading is deliberately not awaited, so quitting meets the page before it has settled.
    // It must end with code 0 and without a question.
    await program.mainPage()
    expect(await program.quit()).toBe(0)
  })
})
