/*
 * Walks through the program by mouse and keyboard, from the setup to a chapter restored from a
 * backup, and checks mostly by waiting for what a writer would see. The first test reads as a list
 * of steps, and the helpers below it carry them out. The steps share the state of one running
 * program, so their order matters: a step often needs the text or the caret the last one left. The
 * second test is about double clicks that must not create things twice.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { drawn } from './lib/drawn'
import type { Program } from './lib/program'
import { startProgram } from './lib/start-program'

test('a writer’s first day, from an empty desk to a chapter that comes back from a backup', async () => {
  // The test closes and starts the program itself after the restore, by startAgain.
  const environment = { LARKSPINE_E2E_DISABLE_APP_RESTART: '1' }
  const program = await startProgram({ hasWorkspace: false, environment })
  const page = await setUpWorkspace(program)
  await beginBook(page, 'Slack Water')
  await addFolder(page, 'Part One')
  await addFolder(page, 'Part Two')
  await addChapter(page, 'Part One', 'Low Tide')

  // Types where addChapter left the caret. The line break acts as Enter and makes two paragraphs,
  // which the next steps select one by one.
  await page.keyboard.type('The tide was late.\nMara counted the bells.')
  await setInItalics(page, 'The tide was late.')
  await replaceAll(page, 'bells', 'gulls')
  // Looks for the sentence with “gulls”, so it has to come after the replacement.
  await makeChapterOf(page, 'Mara counted the gulls.', 'The Gulls')
  await drag(page, 'The Gulls', 'Part Two')
  // The chapter is no longer visible in the tree after the drag, so it is opened by searching for
  // its words.
  await openThroughPalette(page, 'Mara counted', 'The Gulls')
  await typeAtEnd(page, 'The Gulls', ' Nobody said a word.')
  // The old page ends with its window. From here on the steps use the page of the new one.
  const nextDay = await startAgain(program)
  await text(nextDay, 'The Gulls').getByText('Nobody said a word.').waitFor()
  // This sentence is not in the backup, so its absence at the end shows that the older text has
  // come back.
  await typeAtEnd(nextDay, 'The Gulls', ' Not even Mara.')
  await restoreDailyBackup(nextDay)
  const restored = await startAgain(program)
  await openThroughPalette(restored, 'Mara counted', 'The Gulls')
  // An exact match, which would fail if the sentence typed on the next day were still there.
  await text(restored, 'The Gulls')
    .getByText('Mara counted the gulls. Nobody said a word.', { exact: true })
    .waitFor()
})

test('a double click on what makes a book, a chapter or a concept makes one, and what is typed next is its name', async () => {
  const page = await (await startProgram()).mainPage()
  // The second click may land on whatever the first one has opened, and must neither make another
  // one nor take the focus from the name.
  const doublePress = async (name: string) => {
    await page.getByRole('button', { name }).dblclick()
  }
  await doublePress('New project')
  await page.keyboard.type('Slack Water\n')
  await doublePress('Write the first segment')
  await page.keyboard.type('Low Tide')
  await text(page, 'Low Tide').waitFor()
  await doublePress('Create concept')
  await page.keyboard.type('Mara')
  await text(page, 'Mara').waitFor()
  const books = await page.evaluate(() => window.api.getAllProjects())
  // One name in the list means that the second click made no second book.
  expect(books.map(({ name }) => name)).toEqual(['Slack Water'])
  // One row for the chapter and one for the concept.
  expect(await page.getByRole('treeitem').count()).toBe(2)
})

/**
 * The text field of a chapter is named after the chapter, so finding it also proves that the name
 * was taken over.
 */
const text = (page: Page, chapter: string) =>
  page.getByRole('textbox', { name: chapter, exact: true })

const row = (page: Page, name: string) => page.getByRole('treeitem', { name, exact: true })

/**
 * Takes a part of the page as well, for buttons whose name appears in more than one place.
 */
const press = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name, exact: true }).click()

async function setUpWorkspace(program: Program): Promise<Page> {
  const setup = await program.setupPage()
  await press(setup, 'Get Started')
  await setup.getByLabel('Workspace name').fill('My books')
  await setup.getByLabel('Author Name').fill('Ada')
  await press(setup, 'Continue')
  await press(setup, 'Choose a folder')
  // The button is passed on without being clicked. The helper finishes the setup with it and gives
  // back the page of the main window.
  const page = await program.finishSetup(setup.getByRole('button', { name: 'Create workspace' }))
  // Seven times Next leads to the eighth and last page of the introduction, where the button is
  // called Get Started.
  for (let turned = 0; turned < 7; turned++) await press(page, 'Next')
  await press(page, 'Get Started')
  await press(page, 'No, thanks')
  return page
}

/**
 * Gives a new page, and callers must go on with that one.
 */
async function startAgain(program: Program): Promise<Page> {
  await program.closeWindow()
  await program.start()
  return program.mainPage()
}

async function beginBook(page: Page, name: string) {
  await press(page, 'New project')
  await page.getByLabel('Edit project name').fill(name)
  await page.keyboard.press('Enter')
}

async function addFolder(page: Page, name: string) {
  // Rows of folders have a button of the same name, hence the first one.
  await page.getByRole('button', { name: 'Open folder add menu' }).first().click()
  await page.getByRole('menuitem', { name: 'New folder' }).click()
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill(name)
  await page.keyboard.press('Enter')
}

/** Leaves the caret where the story begins. */
async function addChapter(page: Page, folder: string, name: string) {
  // The pointer has to be over the row before its button is pressed.
  await row(page, folder).hover()
  await press(row(page, folder), 'Open folder add menu')
  await page.getByRole('menuitem', { name: 'New segment' }).click()
  // Three clicks select the whole heading, so the typed name replaces “New Segment”.
  await page.getByRole('heading', { name: 'New Segment' }).click({ clickCount: 3 })
  await page.keyboard.type(name)
  // Waits until the tree shows the new name before the caret moves on.
  await row(page, name).waitFor()
  // Goes from the heading down into the text.
  await page.keyboard.press('ArrowDown')
}

async function setInItalics(page: Page, paragraph: string) {
  await selectParagraph(page, paragraph)
  await press(page.getByRole('toolbar', { name: 'Formatting' }), 'Italic')
  // Waits for the paragraph to be in italics, so the next step does not begin too early.
  await page.getByRole('emphasis').getByText(paragraph).waitFor()
}

const selectParagraph = (page: Page, paragraph: string) =>
  page.getByRole('paragraph').getByText(paragraph).click({ clickCount: 3 })

async function replaceAll(page: Page, term: string, replacement: string) {
  await page.keyboard.press('ControlOrMeta+f')
  await page.getByPlaceholder('Search...').fill(term)
  // The field for the replacement is filled after this button has been pressed.
  await press(page, 'Show Replace')
  await page.getByPlaceholder('Replace with...').fill(replacement)
  await press(page, 'Replace all')
  await page.keyboard.press('Escape')
}

async function makeChapterOf(page: Page, paragraph: string, name: string) {
  await selectParagraph(page, paragraph)
  // The toolbar works on the selection, so the paragraph must still be selected here.
  await press(page.getByRole('toolbar', { name: 'Formatting' }), 'Create')
  await page.getByRole('menuitem', { name: 'Create segment from selection' }).click()
  await page.getByPlaceholder('Segment name').fill(name)
  await page.keyboard.press('Enter')
  await row(page, name).waitFor()
}

async function drag(page: Page, name: string, folder: string) {
  await row(page, name).hover()
  await page.mouse.down()
  // while one is carried, rows do not answer the pointer
  for (const x of [60, 90]) await row(page, folder).hover({ force: true, position: { x, y: 14 } })
  // The message need not be visible, just present. It confirms the target before the button is let
  // go.
  await page.getByText(`Into ${folder}.`).waitFor({ state: 'attached' })
  await page.mouse.up()
  // The row leaves the visible tree once the chapter is inside the folder.
  await row(page, name).waitFor({ state: 'detached' })
  // a click within a twentieth of a second would still count for the drag
  await drawn(page)
}

/**
 * Searches by words from the text but picks the result by the name of the chapter.
 */
async function openThroughPalette(page: Page, words: string, name: string) {
  await press(page.getByRole('navigation', { name: 'Tabs' }), 'Search')
  await page.getByRole('dialog').getByRole('combobox').fill(words)
  await page.getByRole('option', { name }).click()
}

async function typeAtEnd(page: Page, chapter: string, sentence: string) {
  await text(page, chapter).click()
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(sentence)
}

async function restoreDailyBackup(page: Page) {
  await page.getByRole('link', { name: 'Settings' }).click()
  await page.getByText('Backups & Sync').click()
  // The same button name comes twice: first in the row of the backup, then in the dialog that asks
  // for confirmation.
  await press(page.getByRole('row', { name: 'Automatic daily backup' }), 'Restore backup')
  await press(page.getByRole('alertdialog'), 'Restore backup')
  // The caller closes the window next, which must not happen before the backup is in place.
  await page.getByText('Backup restored.').waitFor()
}
