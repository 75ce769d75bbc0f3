/*
 * Follows one book through the program: it is imported from a draft, filled with people, a
 * relationship, a date, a board and a map, carried to a second machine and back, exported, lost,
 * restored, duplicated and taken apart. The helpers below the test work the page as a user would,
 * or call window.api directly. They build on one another through the names they leave behind, such
 * as Ebb, Mara and People, so their order matters. The state of the book is read from the
 * workspace database, and one description of it serves as the measure for the later steps.
 */
import '@pages/foundation/data/window-api'
import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { settingsTexts } from '@content/english/settings'
import { describeProject, spreadIds } from '@main/api/project/duplicate/testing/described-rows'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { FEATURE_MODULE_IDS } from '@shared/preferences/feature-modules'
import type { Locator, Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { chooseManuscriptExport, manuscriptPanel } from './lib/make-manuscript'
import { mapPage } from './lib/map-page'
import { PATIENTLY } from './lib/open-book'
import { openDialog } from './lib/popups'
import type { Program } from './lib/program'
import { chooseFiles, openSettings } from './lib/settings'
import { loadChanges, startWithSyncFolder, syncNow, turnOnSync } from './lib/sync-page'

/**
 * Each of the three headings becomes a segment, hence the "3 segments" that bringInNovel waits
 * for.
 */
const DRAFT = `# Ebb

The tide was late. Nobody on the quay looked up.

"Ring the bell," she said.

# Flood

Two boats came in at dusk.

# Neap

The bell was silent for a week.
`

/**
 * What the export must be, to the letter. Each change in wording from DRAFT proves one step:
 * mentionPeople adds the sentence about Mara and Tobin, reviseAndCompare turns "Two" into "Three",
 * and writeOnLaptop adds "Then it rang." on the other machine. The title and the deeper headings
 * come from the manuscript.
 */
const FINAL = `# New Manuscript

## Ebb

The tide was late. Nobody on the quay looked up. Only Mara and Tobin were awake.

"Ring the bell," she said.

## Flood

Three boats came in at dusk.

## Neap

The bell was silent for a week. Then it rang.
`

test('a writer’s year, from a draft in one file to a second version of the book', async () => {
  const { cloud, saved } = makeFolders()
  // Exports of the desk land in this folder, where the Markdown file is read further down. The
  // laptop exports nothing and gets no such path.
  const desk = await startWithSyncFolder(cloud, { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${saved}/` })
  const { page } = desk
  // Runs on the database of the desk alone, and before the book exists, so that whatever the book
  // stores comes after it.
  await inDatabase(desk.program, spreadIds)
  await beginBook(page, 'Slack Water')
  await bringInNovel(page)
  await inventWorld(page)
  await mentionPeople(page)
  await relatePeople(page)
  await datePerson(page)
  await planOnBoard(page)
  await pinOnMap(page)
  await reviseAndCompare(page)

  // The second machine shares nothing with the first but the cloud folder. It gets the book by
  // loading changes, adds a sentence and syncs; the desk has to load in its turn before the two
  // descriptions can be equal.
  const laptop = await startWithSyncFolder(cloud)
  await turnOnSync(page)
  await turnOnSync(laptop.page)
  await loadChanges(laptop.page)
  await writeOnLaptop(laptop.page)
  await loadChanges(page)
  expect(await describeBook(desk, 'Slack Water')).toEqual(await describeBook(laptop, 'Slack Water'))
  await laptop.program.closeWindow()

  await makeManuscript(page)
  await chooseManuscriptExport(page, 'Markdown')
  // The file may not be there yet at the first attempts. A read that throws counts as a failed
  // attempt and is repeated until the time is up.
  await expect
    .poll(() => readFileSync(join(saved, 'New-Manuscript.md'), 'utf8'), PATIENTLY)
    .toBe(FINAL)

  // Taken after the manuscript was made, so that this is part of it too. The restored book, and
  // later the copy, must give this same description.
  const first = await describeBook(desk, 'Slack Water')
  await loseAndRestoreBackup(page)
  expect(await describeBook(desk, 'Slack Water')).toEqual(first)

  await duplicateBook(page)
  // quotes and mentions are read again in the background
  const expectWhole = (name: string) =>
    expect.poll(() => describeBook(desk, name), PATIENTLY).toEqual(first)
  await expectWhole('Slack Water (copy)')
  await trashAndRestoreEachKind(page)
  await expectWhole('Slack Water (copy)')
  await switchEachModuleOffAndOn(page)
  await expectWhole('Slack Water (copy)')
  await expectWhole('Slack Water')
  // With the first book gone, the copy must still be whole and its mention must still lead to a
  // chapter, so nothing in it may depend on the book it was made from.
  await deleteBook(page, 'Slack Water')
  await expectWhole('Slack Water (copy)')
  await expectMentionOpens(page)
})

/**
 * Without `exact`, Playwright is content with a part of the name: "Open Slack Water" would also
 * fit "Open Slack Water (copy)".
 */
const press = (place: Page | Locator, name: string) =>
  place.getByRole('button', { name, exact: true }).click()
const chapter = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
/** The tags of a row follow its name. */
const row = (page: Page, name: string) =>
  page.getByRole('treeitem', { name: new RegExp(`^${name}(,|$)`) })
const openFromRail = (page: Page, id: string) => page.locator(`[data-tutorial="${id}-nav"]`).click()

function makeFolders() {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-year-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  const [cloud, saved] = [join(folder, 'cloud'), join(folder, 'saved')]
  for (const each of [cloud, saved]) mkdirSync(each)
  return { cloud, saved }
}

async function inDatabase<Result>(
  { workspace }: Program,
  use: (connection: ReturnType<typeof openSqliteDatabase>) => Result | Promise<Result>,
): Promise<Result> {
  // This is the very file that the running program uses, opened through a second connection that
  // lasts for one use.
  const connection = openSqliteDatabase(join(workspace, appDirectoryName, WORKSPACE_DB_FILE))
  try {
    // The await matters: without it the connection would be closed while an asynchronous `use` was
    // still at work.
    return await use(connection)
  } finally {
    connection.close()
  }
}

type Desk = { readonly program: Program; readonly page: Page }

/**
 * Compares the whole name, so "Slack Water" does not find "Slack Water (copy)". A name that no
 * book has makes it throw. The function runs inside the page, where variables of the test do not
 * exist, so the name is handed over as an argument.
 */
const findBook = (page: Page, name: string) =>
  page.evaluate(async name => {
    const books = await window.api.getAllProjects()
    return books.find(book => book.name === name)!.id
  }, name)

/** All that the book has. Excerpts are worked out when the outline is first read. */
async function describeBook({ program, page }: Desk, name: string) {
  // The id is looked up on the machine in question at each call, so callers can name the same book
  // on the desk and on the laptop.
  const id = await findBook(page, name)
  await page.evaluate(id => window.api.getProjectOutline(id), id)
  return inDatabase(program, connection => describeProject(connection, id, program.workspace))
}

async function beginBook(page: Page, name: string) {
  await press(page, 'New project')
  await page.getByLabel('Edit project name').fill(name)
  await page.keyboard.press('Enter')
}

async function bringInNovel(page: Page) {
  await openSettings(page, 'import')
  await chooseFiles(page.getByRole('button', { name: 'Choose files' }), { 'Slack Water.md': DRAFT })
  await page.getByText('3 segments').waitFor()
  await press(page, 'Import')
  await page.getByText('Imported Slack Water.md as 3 segments.').waitFor()
}

/** What the tree, the tags and the relationships need, so that there is one of each kind. */
async function inventWorld(page: Page) {
  const projectId = await findBook(page, 'Slack Water')
  await page.evaluate(async projectId => {
    // mentionPeople picks this type by typing "peo", and relatePeople uses the relationship type
    // made next.
    await window.api.createConceptType(projectId, 'People')
    await window.api.createRelationshipType(projectId, 'Sister of')
    const { id } = await window.api.createFolder(projectId)
    const { segments } = await window.api.getProjectFiles(projectId)
    // Puts one segment inside the folder, so that the tree has a level to keep. The folder gets no
    // name here; trashAndRestoreEachKind finds it as "New Folder".
    await window.api.moveFileTreeItem(
      'segment',
      segments.find(({ name }) => name === 'Neap')!.id,
      id,
    )
  }, projectId)
}

const openPalette = (page: Page) => press(page.getByRole('navigation', { name: 'Tabs' }), 'Search')

async function openThroughPalette(page: Page, name: string) {
  await openPalette(page)
  await page.getByRole('dialog').getByRole('combobox').fill(name)
  await page.getByRole('option', { name }).first().click()
  // Callers go on typing or clicking at once, which must reach the chapter and not the closing
  // palette.
  await page.locator('.command-dialog').waitFor({ state: 'detached' })
}

/** Makes both by naming them, and gives one of them a line. */
async function mentionPeople(page: Page) {
  await openThroughPalette(page, 'Ebb')
  const text = chapter(page, 'Ebb')
  await text.getByText('Nobody on the quay').click()
  await page.keyboard.press('End')
  for (const [words, name] of [
    [' Only ', 'Mara'],
    [' and ', 'Tobin'],
  ]) {
    await page.keyboard.type(`${words}@${name}`)
    await page.getByRole('option', { name: /^Create concept/ }).click()
    await page.getByPlaceholder('Search type...').fill('peo')
    await page.keyboard.press('Enter')
    // The next words must come behind the finished mention, so it has to stand in the text before
    // the loop goes on.
    await text.locator('[data-entity-mention]').getByText(name!).waitFor()
  }
  await page.keyboard.type(' were awake.')
  // Puts the caret into the spoken words, as the speaker is set for the speech around it.
  await text.getByText('Ring the bell').click({ position: { x: 40, y: 10 } })
  await page.keyboard.press('Control+k')
  await page.getByRole('option', { name: /^Mara/ }).click()
  await page.getByRole('link', { name: 'Preview speaker: Mara' }).waitFor()
}

async function relatePeople(page: Page) {
  const projectId = await findBook(page, 'Slack Water')
  await page.evaluate(async projectId => {
    // Takes the first two concepts and the first type as they are listed. Both lists are empty in
    // a new book, so inventWorld and mentionPeople have to come first.
    const [mara, tobin] = await window.api.getConceptsByProject(projectId)
    const [type] = await window.api.getRelationshipTypesByProject(projectId)
    await window.api.addRelationship(
      'concept',
      mara!.concepts.id,
      'concept',
      tobin!.concepts.id,
      type!.id,
    )
  }, projectId)
}

async function datePerson(page: Page) {
  await openFromRail(page, 'chronology')
  // The date is chosen from the days of a calendar, so a calendar system is set up before the date
  // is added.
  await press(page, 'Calendar system')
  await press(page, 'Use preset')
  await press(page, 'Apply preset')
  await page.keyboard.press('Escape')
  await page.getByTestId('time-system-editor').waitFor({ state: 'detached' })
  await press(page, 'Add Date')
  const dialog = page.getByRole('dialog', { name: 'Add Timeline Date' })
  await dialog.getByRole('textbox', { name: 'Attribute name' }).fill('Birth')
  await dialog.getByRole('combobox').click()
  await page.getByRole('option', { name: 'Mara' }).click()
  await dialog.getByTestId('chronology-new-date-picker').click()
  // The \b keeps out days such as "Day 40". The choice shows again in the "4th" of the button
  // awaited at the end.
  await page
    .getByRole('gridcell', { name: /^Day 4\b/ })
    .first()
    .click()
  await press(page, 'No end')
  // Looked for inside the dialog, because the button that opened it has the same name.
  await press(dialog, 'Add Date')
  await page.getByRole('button', { name: /^Mara - Birth, 4th/ }).waitFor()
}

async function planOnBoard(page: Page) {
  const settings = await openSettings(page, 'modules')
  // A single click has to turn the module on, as its entry in the rail is used next.
  await settings.getByRole('switch', { name: /Kanban/ }).click()
  await openFromRail(page, 'kanban')
  await press(page, 'New column')
  await press(page, 'Add in New column')
  await page.getByRole('menuitem', { name: 'New note' }).click()
  // Typed keys go to whatever has the focus, so the new note must have it first.
  await page.locator('.tiptap:focus').waitFor()
  // The board gets a mention of its own, besides those in the chapter, and below it a card for an
  // existing segment. Both have to survive duplication and the trash.
  await page.keyboard.type('Whose boats? Ask @Tob')
  await page.getByRole('option', { name: /^Tobin/ }).click()
  await page.getByRole('option', { name: /^Concept name/ }).click()
  await page.locator('.tiptap [data-entity-mention]').waitFor()
  await page.keyboard.press('Escape')
  await press(page, 'Add in New column')
  await page.getByRole('menuitem', { name: 'Existing segments' }).click()
  await page.getByRole('menuitem', { name: 'Flood' }).click()
  await page.getByRole('group', { name: 'Flood', exact: true }).waitFor()
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
}

async function pinOnMap(page: Page) {
  await openFromRail(page, 'map')
  const map = mapPage(page)
  await map.button('New Map').click()
  await page.getByRole('button', { name: /^Town/ }).click()
  await map.button('Create Map').click()
  await openDialog(page).first().waitFor({ state: 'detached' })
  await map.ready()
  await map.button('Interactive').click()
  await map.button('Concept pins').click()
  // The concept is chosen first and the click on the map then places it, so mentionPeople must
  // have made Mara by now.
  await map.button('Mara').click()
  await map.click([0.6, 0.5])
  await page.getByText('Concept marker').waitFor()
}

async function reviseAndCompare(page: Page) {
  await row(page, 'Flood').click()
  // A double click near the left edge selects the first word, "Two", which the typing then
  // replaces. The history must show just that pair, one word deleted and one inserted.
  await chapter(page, 'Flood')
    .getByText('Two boats')
    .dblclick({ position: { x: 10, y: 10 } })
  await page.keyboard.type('Three')
  await press(page, 'History')
  const dialog = page.locator('.history-dialog')
  await dialog.locator('[data-history-change="delete"]').getByText('Two').waitFor()
  await dialog.locator('[data-history-change="insert"]').getByText('Three').waitFor()
  await press(dialog, 'Close')
  await dialog.waitFor({ state: 'detached' })
}

async function writeOnLaptop(page: Page) {
  await press(page, 'Open Slack Water')
  await openThroughPalette(page, 'Neap')
  await chapter(page, 'Neap').getByText('silent').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Then it rang.')
  // Puts the new sentence into the shared folder, from which the desk loads it next.
  await syncNow(page)
}

async function makeManuscript(page: Page) {
  await openThroughPalette(page, 'Neap')
  await page
    .locator('.project-header')
    .getByRole('button', { name: /manuscript/i })
    .click()
  await press(page, 'Create manuscript')
  const body = manuscriptPanel(page).getByRole('list', { name: 'Body' })
  for (const name of ['Ebb', 'Flood', 'Neap']) {
    await press(page, 'Add Body')
    await page.getByRole('menuitem', { name: 'Add segment' }).click()
    await page.getByRole('menuitem', { name, exact: true }).click()
    // The next round presses "Add Body" again and must not meet the menu of this one. Adding one
    // by one also settles the order of the chapters in the export.
    await page.getByRole('menu', { name: 'Add Body' }).waitFor({ state: 'detached' })
    await body.getByText(name).waitFor()
  }
}

async function loseAndRestoreBackup(page: Page) {
  await openSettings(page, 'backups-sync')
  await page.getByTestId('create-backup-button').click()
  const backup = page.getByRole('row', { name: 'Made by hand' })
  await backup.waitFor()
  const id = await findBook(page, 'Slack Water')
  // The backup must be listed before the book is deleted, or there would be nothing to bring it
  // back from.
  await page.evaluate(id => window.api.deleteProject(id), id)
  await press(backup, 'Restore backup')
  // The dialog repeats the name of the button that opened it, so the second press is confined to
  // the dialog.
  await press(page.getByRole('alertdialog'), 'Restore backup')
  await page.getByText('Backup restored.').waitFor()
}

async function openLibrary(page: Page) {
  await openPalette(page)
  // The leading > makes the palette look for commands instead of chapters.
  await page.getByPlaceholder('type > for commands').fill('>library')
  await page.keyboard.press('Enter')
}

async function duplicateBook(page: Page) {
  await openLibrary(page)
  await press(page, 'Options for Slack Water')
  await page.getByRole('menuitem', { name: 'Duplicate' }).click()
  await press(page, 'Open Slack Water (copy)')
  // A row of the tree shows that the copy is open and loaded, which the steps after this rely on.
  await row(page, 'People').waitFor()
}

async function trashAndRestoreEachKind(page: Page) {
  const projectId = await findBook(page, 'Slack Water (copy)')
  // These four kinds are deleted through the api; the loop below deletes three more from the tree.
  // Each list must have at least one entry, or the page function throws.
  await page.evaluate(async projectId => {
    const { api } = window
    const [note] = await api.getNotesByProject(projectId)
    const [label] = await api.getProjectLabels(projectId)
    const [tie] = await api.getRelationshipTypesByProject(projectId)
    const [concept] = await api.getConceptsByProject(projectId)
    await api.deleteNote(note!.id)
    await api.deleteLabel(label!.id)
    await api.deleteRelationshipType(tie!.id)
    await api.deleteConcept(concept!.concepts.id)
  }, projectId)
  for (const name of ['Ebb', 'New Folder', 'People']) {
    await row(page, name).click({ button: 'right' })
    await page.getByRole('menuitem', { name: /^Delete/ }).click()
    await row(page, name).waitFor({ state: 'detached' })
  }
  const trashedKinds = async () => {
    const trashed = await page.evaluate(id => window.api.getDeletedItems(id), projectId)
    return new Set(trashed.map(({ type }) => type)).size
  }
  // Four kinds from the api and three from the tree, a segment, a folder and a concept type, make
  // 7. Kinds are counted and not items, so it does not matter how many items one deletion brings
  // along.
  await expect.poll(trashedKinds).toBe(7)
  await page.getByRole('button', { name: /^Deleted/ }).click()
  await press(page, 'Restore all')
  await page.getByText('Nothing in the trash').waitFor()
  await page.keyboard.press('Escape')
}

async function switchEachModuleOffAndOn(page: Page) {
  const settings = await openSettings(page, 'modules')
  for (const id of FEATURE_MODULE_IDS) {
    const { label } = settingsTexts.modules.items[id]
    const control = settings.getByRole('switch', { name: label })
    const wasOn = await control.isChecked()
    // A module that was on goes through off to on, one that was off through on to off, so each
    // ends as it began. The state is awaited after each click, so that the second click cannot
    // overtake the first.
    for (const isOn of [!wasOn, wasOn]) {
      await control.click()
      await expect.poll(() => control.isChecked()).toBe(isOn)
    }
  }
}

async function deleteBook(page: Page, name: string) {
  const id = await findBook(page, name)
  await page.evaluate(id => window.api.deleteProject(id), id)
}

async function expectMentionOpens(page: Page) {
  await openThroughPalette(page, 'Ebb')
  await chapter(page, 'Ebb').locator('[data-entity-mention]').getByText('Mara').click()
  await page.getByText('Go to', { exact: true }).click()
  await chapter(page, 'Mara').waitFor()
}
