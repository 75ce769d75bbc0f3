import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openBook, PATIENTLY } from './lib/open-book'

const textOf = (page: Page, chapter: string) => page.getByRole('textbox', { name: chapter })
const noteField = (page: Page) => page.getByRole('textbox', { name: 'Write a note' })
const passages = (page: Page) => page.locator('span[data-note-id]').allTextContents()
const storedNotes = (page: Page) =>
  page.evaluate(async () => JSON.stringify(await window.api.getNotesByProject(1)))

async function press(page: Page, key: string, times: number) {
  for (let count = 0; count < times; count++) await page.keyboard.press(key)
}

async function addNoteToSelection(page: Page) {
  await page.getByRole('button', { name: 'Create', exact: true }).last().click()
  await page.getByRole('menuitem', { name: 'Add note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
}

test('a note stays on its words through typing, undo and a restart, and is stored at closing', async () => {
  const { program, page } = await openBook(['The bell rang'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Home')
  await press(page, 'ArrowRight', 4)
  await press(page, 'Shift+ArrowRight', 9)
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  await page.keyboard.press('Escape')

  await page.keyboard.type(' twice')
  await page.keyboard.press('Control+z')
  await press(page, 'ArrowLeft', 4)
  await page.keyboard.press('Enter')
  await page.keyboard.press('Control+z')
  await page.keyboard.type('never ')
  await page.keyboard.press('Home')
  await page.keyboard.type('At dusk. ')
  await expect.poll(() => passages(page)).toEqual(['bell never rang'])

  await page.locator('span[data-note-id]').click()
  await page.getByRole('button', { name: 'Edit note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
  await page.keyboard.type(' Count them.')
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  await again.getByText('At dusk. The bell never rang.').waitFor()
  expect(await passages(again)).toEqual(['bell never rang'])
  await again.locator('span[data-note-id]').click()
  await again.getByRole('dialog').getByText('How often? Count them.').waitFor()

  await again.getByRole('button', { name: 'Delete connection' }).click()
  await expect.poll(() => passages(again), PATIENTLY).toEqual([])
  expect(await storedNotes(again)).toContain('How often? Count them.')
})

test('a pinned note in which nothing was written leaves no trace', async () => {
  const { page } = await openBook(['The bell rang'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.keyboard.press('Escape')
  await expect.poll(() => passages(page), PATIENTLY).toEqual([])
  expect(await page.evaluate(() => window.api.getArchivedNotes(1))).toEqual([])
  expect(await storedNotes(page)).toBe('[]')
})

test('chapters are tagged under their title and in the tree, and the tree is filtered', async () => {
  const { page } = await openBook(['Arrival', 'Storm', 'Calm'])
  await page.getByRole('button', { name: 'Add tag...' }).click()
  await page.getByRole('textbox', { name: 'Filter tags' }).fill('Draft')
  await page.getByRole('menuitem', { name: 'Create "Draft"' }).click()
  await page.getByRole('button', { name: 'Create tag' }).click()
  const row = (name: string) => page.getByRole('treeitem', { name })
  await row('Arrival').getByRole('button', { name: 'Draft' }).waitFor()

  await row('Calm').click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Update tag' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Draft' }).click()
  await row('Calm').getByRole('button', { name: 'Draft' }).waitFor()
  await press(page, 'Escape', 2)

  await row('Calm').getByRole('button', { name: 'Draft' }).click()
  await page.getByRole('menuitem', { name: 'Draft' }).hover()
  await expect.poll(() => page.locator('[data-sidebar-tag-match]').count()).toBe(2)
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Filter on tags' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Draft' }).click()
  const found = page.getByRole('region', { name: 'Files (2)' }).getByRole('link')
  await expect.poll(() => found.allTextContents()).toEqual(['Arrival', 'Calm'])
  await page.getByRole('menuitem', { name: 'Clear all filters' }).click()
  await row('Storm').waitFor()
})
