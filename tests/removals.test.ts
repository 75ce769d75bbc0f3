/*
 * Removes things through the interface, presses Undo in the message that follows, and checks that
 * everything is back. The tests prepare data, and read back what is stored, through `window.api`
 * inside the page. After a click they wait on locators or poll, because its effect shows up only
 * some time later. Within a test the steps build on each other, so their order has to stay.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { deleteRow } from './lib/delete-row'
import { openBook, PATIENTLY } from './lib/open-book'
import { noteField, unfoldOutline } from './lib/planning'
import { openSampleBook } from './lib/sample-book'
import { loadAnew, openTabs } from './lib/sample-project'

/**
 * Without `exact`, Playwright would accept a name that is only part of a longer label, whatever
 * its case.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/** By a double click, as many writers press every button. */
const undo = (page: Page, text: string) =>
  page
    .locator('.toast', { has: page.getByText(text, { exact: true }) })
    .getByRole('button', { name: 'Undo' })
    .dblclick()

test('what was removed by a slip comes back with all that hung on it, even a whole book', async () => {
  const { page, uuid } = await openSampleBook('/outline')
  await page.evaluate(async () => {
    const [type] = await window.api.getRelationshipTypesByProject(1)
    // Each entry holds the concept in a field that is itself called `concepts`, so it is unwrapped
    // before the search by name.
    const concepts = (await window.api.getConceptsByProject(1)).map(({ concepts }) => concepts)
    // The `!` only satisfies the compiler. If the sample book had no concept of this name, reading
    // `id` would throw in the page and end the test here.
    const herald = concepts.find(({ name }) => name === 'Herald 01')!.id
    const { segments } = await window.api.getProjectFiles(1)
    const scene = segments.find(({ name }) => name === 'Scene 05')!.id
    const notes = 'She lied to him here.'
    await window.api.addRelationship('segment', scene, 'concept', herald, type!.id, notes)
  })
  await loadAnew(page)
  await unfoldOutline(page)
  const herald = page.locator('.graph-relationship').getByText('Herald 01', { exact: true })
  await herald.click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Remove relationship' }).click()
  // The row has to be gone before Undo is pressed. Otherwise the wait after it could be met by the
  // old row and would prove nothing.
  await herald.waitFor({ state: 'detached' })
  await undo(page, '1 relationship deleted')
  await herald.waitFor()
  const relationships = () => page.evaluate(() => window.api.getProjectRelationships(1))
  // The row alone shows only that some relationship is back. The notes are looked up in the stored
  // data.
  expect(JSON.stringify(await relationships())).toContain('She lied to him here.')
  // The double click pressed Undo twice, and the second press must not end in this message.
  expect(await page.getByText('Could not undo this.').count()).toBe(0)

  // a folder in the trash takes along what lay in it there
  for (const name of ['Earlier Drafts', 'Drafts and Ideas']) {
    // `Earlier Drafts` goes first and `Drafts and Ideas` second, so both are in the trash as
    // entries of their own when the second is deleted for good.
    await page.getByRole('treeitem', { name: 'Drafts and Ideas' }).first().click()
    await deleteRow(page, name)
    await page.getByText(`“${name}” moved to the trash`).waitFor()
  }
  await button(page, 'Deleted').click()
  await button(page, 'Delete permanently: Drafts and Ideas').click()
  await page.getByRole('alertdialog').getByText('Also deleted: 1 folder.').waitFor()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete permanently' }).click()
  await undo(page, '“Drafts and Ideas” deleted, with 1 folder')
  // Undoing a permanent deletion leads back to the trash, not to the outline. That `Earlier
  // Drafts` can be restored there shows that it returned along with the folder that was named.
  await button(page, 'Deleted').click()
  await button(page, 'Restore: Earlier Drafts').waitFor()

  await openTabs(page, uuid, ['/overview'])
  const options = button(page, 'Options for Larkspine Template Story')
  await options.press('Enter')
  await page.getByRole('menuitem', { name: /^Delete/ }).press('Enter')
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  // The options button stands for the whole book: it goes with the book and comes back with it.
  await options.waitFor({ state: 'detached' })
  await undo(page, '“Larkspine Template Story” deleted')
  await options.waitFor()
})

test('a deleted note comes back to its words', async () => {
  const { page } = await openBook(['The bell rang'])
  const { keyboard } = page
  const text = page.getByRole('textbox', { name: 'The bell rang' })
  await text.locator('p').click()
  // This selects from the caret back to the start of the line. The mark is later expected on the
  // whole sentence, so the click before must leave the caret at its end.
  await keyboard.press('Shift+Home')
  const toolbar = page.getByRole('toolbar', { name: 'Formatting' })
  await toolbar.getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Add note' }).click()
  // The keys go to whatever has the focus, so typing must wait until the note field has it.
  await noteField(page).and(page.locator(':focus')).waitFor()
  await keyboard.type('How often?', { delay: 60 })
  await button(page, 'Open in sidebar').click()
  // Gives a pair for each mark: its words and its cursor. The mark stays in the text when its note
  // is deleted, so only the cursor, `pointer` or `auto`, tells whether the note is there.
  const marked = () =>
    text
      .locator('span[data-note-id]')
      .evaluateAll(marks => marks.map(mark => [mark.textContent, getComputedStyle(mark).cursor]))
  await expect.poll(marked, PATIENTLY).toEqual([['The bell rang.', 'pointer']])
  await button(page, 'Actions for How often?').click()
  await page.getByRole('menuitem', { name: /^Delete/ }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
  await expect.poll(marked).toEqual([['The bell rang.', 'auto']])
  await undo(page, '“How often?” moved to the trash')
  await expect.poll(marked, PATIENTLY).toEqual([['The bell rang.', 'pointer']])
})

test('of two values of one name, the one that is meant is deleted', async () => {
  const { page, uuid } = await openSampleBook('/outline')
  const id = await page.evaluate(async () => {
    const [first] = await window.api.getConceptsByProject(1)
    const { id } = first!.concepts
    // The value to be deleted is in the middle. A deletion that went by the name `Rank` alone
    // could take `Mate` or another value, and the lists compared below would show it.
    for (const value of ['Mate', 'Captain', 'Owner']) {
      await window.api.addAttribute('concept', id, 'Rank', value)
    }
    return id
  })
  await openTabs(page, uuid, [`/concepts/${id}`])
  const ranks = () =>
    page.evaluate(async id => {
      const attributes = await window.api.getAttributes('concept', id)
      // An empty array adds nothing to the result, so attributes with other keys drop out.
      return attributes.flatMap(({ key, value }) => (key === 'Rank' ? value : []))
    }, id)
  const rank = page.locator('.attribute-row', {
    has: page.locator('textarea', { hasText: 'Captain' }),
  })
  await rank.getByRole('button', { name: 'Kind of value: Text' }).click()
  await page.getByRole('menuitem', { name: 'Delete “Captain”' }).click()
  await expect.poll(ranks).toEqual(['Mate', 'Owner'])
  await undo(page, '“Rank: Captain” deleted')
  // `Captain` must return to its place between the others, not to the end of the list.
  await expect.poll(ranks).toEqual(['Mate', 'Captain', 'Owner'])
})
