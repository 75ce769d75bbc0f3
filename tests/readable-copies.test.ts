/*
 * Sets up readable copies from a notice, runs them by hand, then types into the chapter and closes
 * the window. The Markdown copy is read from disk after both. For the second no button is pressed,
 * so the copy has to be written by the time closeWindow returns.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { openBook } from './lib/open-book'

test('readable copies are set up from their reminder, and hold the last words before a quit', async () => {
  const { program, page } = await openBook(['Ebb'])
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  // Searches the documents folder anew on each call, and throws as long as there is no copy.
  const copyOfEbb = () => {
    const files = readdirSync(program.documents, { recursive: true, encoding: 'utf8' })
    return readFileSync(
      join(program.documents, files.find(file => /Ebb.*\.md$/.test(file))!),
      'utf8',
    )
  }
  await button('Notices: 2').click()
  await button('Set up').click()
  await page.getByRole('switch', { name: 'Keep readable copies' }).click()
  await page.getByTestId('choose-readable-backup-folder').click()
  await page.getByRole('switch', { name: 'Markdown files' }).click()
  // The message means that the click would have left no format on; the Markdown copy has to appear
  // all the same.
  await page.getByText('Enable at least one readable backup format.').first().waitFor()
  await page.getByTestId('run-readable-backup-now').click()
  await page.getByText('All segments, concepts and notes are copied.').waitFor()
  expect(copyOfEbb()).toContain('Ebb.')
  expect(await findSeriousFaults(page, 'main')).toEqual([])

  await button('Notices: 1').press('Enter')
  await button('Don’t remind me').press('Enter')
  await page.locator('.notices-button').waitFor({ state: 'detached' })
  // the button that had opened them is gone
  await page.locator(':is(main, .pane):focus').waitFor({ timeout: 10_000 })

  await button('Back').click()
  await page.locator('.ProseMirror > p').last().click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Low water at last.')
  await program.closeWindow()
  expect(copyOfEbb()).toContain('Ebb. Low water at last.')
})
