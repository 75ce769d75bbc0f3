/*
 * Exercises notes, tags, the board, the outline and the story graph in the running program. Each
 * test opens a book of its own, acts through the page, and judges by the page, by window.api or by
 * a second start of the program. Storing lags behind typing, so stored state is polled, mostly
 * with PATIENTLY; where a window is closed straight after the last letter, that haste is the point
 * of the test. Project 1 and segment 1 are addressed by number, which relies on the book being the
 * first in its workspace.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Locator, Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { drawn } from './lib/drawn'
import { pressQuickly } from './lib/keyboard'
import { oneNotice } from './lib/notices'
import { openBook, PATIENTLY } from './lib/open-book'
import { openSampleBook } from './lib/sample-book'

const textOf = (page: Page, chapter: string) => page.getByRole('textbox', { name: chapter })
const noteField = (page: Page) => page.getByRole('textbox', { name: 'Write a note' })
/**
 * Gives one text for each marked span on the page, so a chapter shown in two panes counts twice.
 */
const passages = (page: Page) => page.locator('span[data-note-id]').allTextContents()
/**
 * As one string, a note's words can be found however deep they are nested, and '[]' means that no
 * note is stored.
 */
const storedNotes = (page: Page) =>
  page.evaluate(async () => JSON.stringify(await window.api.getNotesByProject(1)))

async function press(page: Page, key: string, times: number) {
  for (let count = 0; count < times; count++) await page.keyboard.press(key)
}

/**
 * Needs a selection in the text, since the note is made from the formatting toolbar. It returns
 * once the note field has the focus, so callers can type at once without a letter landing in the
 * chapter.
 */
async function addNoteToSelection(page: Page) {
  const toolbar = page.getByRole('toolbar', { name: 'Formatting' })
  await toolbar.getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Add note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
}

test('a note stays on its words through typing, undo and a restart, and is stored at closing', async () => {
  const { program, page } = await openBook(['The bell rang'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Home')
  // Four steps pass "The ", and the next nine select "bell rang".
  await press(page, 'ArrowRight', 4)
  await press(page, 'Shift+ArrowRight', 9)
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  await page.keyboard.press('Escape')

  // at once: letters that come slowly are taken back one by one
  await page.keyboard.insertText(' twice')
  await page.keyboard.press('Control+z')
  // Four steps back from the end stand before "rang". Enter splits the noted words over two
  // paragraphs, and undo must join them again under one note.
  await press(page, 'ArrowLeft', 4)
  await page.keyboard.press('Enter')
  await page.keyboard.press('Control+z')
  await page.keyboard.type('never ')
  // Text put in front of the noted words must push them along without being taken into the note,
  // while "never " above, typed in their midst, belongs to it.
  await page.keyboard.press('Home')
  await page.keyboard.type('At dusk. ')
  await expect.poll(() => passages(page)).toEqual(['bell never rang'])

  await page.locator('span[data-note-id]').click()
  await page.getByRole('button', { name: 'Edit note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
  await page.keyboard.type(' Count them.')
  // Nothing waits for the last words to be stored, so closing has to see to it.
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  await again.getByText('At dusk. The bell never rang.').waitFor()
  expect(await passages(again)).toEqual(['bell never rang'])
  await again.locator('span[data-note-id]').click()
  await again.getByRole('dialog').getByText('How often? Count them.').waitFor()

  await again.getByRole('button', { name: 'Delete connection' }).click()
  // Deleting the connection takes the mark off the text; the note itself must remain, as the next
  // check shows.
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
  await expect.poll(() => storedNotes(page), PATIENTLY).toBe('[]')
  // The empty note must not turn up in the archive either, so it was removed outright.
  expect(await page.evaluate(() => window.api.getArchivedNotes(1))).toEqual([])

  await page.keyboard.press('End')
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  // Waits until the empty note is really stored; otherwise the '[]' below could be the state
  // before it was written and prove nothing.
  await expect.poll(() => storedNotes(page), PATIENTLY).not.toBe('[]')
  // This time the note is left by Control+w while its field still has the focus, not by Escape,
  // and must vanish all the same.
  await page.keyboard.press('Control+w')
  await expect.poll(() => storedNotes(page), PATIENTLY).toBe('[]')
})

test('Escape in the mention picker stays in a pinned note, which follows a rename and is found from there', async () => {
  const { page } = await openBook(['The bell rang', 'Harbour'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.keyboard.type('See @Harb')
  await page.getByRole('option', { name: 'Harbour', exact: true }).click()
  await page.keyboard.type(' @ten')
  await page.getByRole('option').first().waitFor()
  // With the picker open, Escape may close the picker alone. If it closed the note too, " sharp"
  // would go astray.
  await page.keyboard.press('Escape')
  await page.keyboard.type(' sharp')
  await expect.poll(() => storedNotes(page), PATIENTLY).toMatch(/entityMention.*@ten sharp/)
  await page.keyboard.press('Escape')

  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  await page.getByRole('treeitem', { name: 'Harbour' }).press('F2')
  await page.locator('input:focus').fill('Quay')
  await page.keyboard.press('Enter')
  // The note was written with "Harb" completed to "Harbour"; it shows the new name without having
  // been edited.
  await page.locator('.note-text-static').getByText('Quay').waitFor()

  // read and written where it is named, also once it names the chapter no more
  await page.getByRole('treeitem', { name: 'Quay' }).click()
  const references = page.getByRole('region', { name: 'Referenced by' })
  await references.getByRole('button', { name: /^See Quay/ }).click()
  const card = page.getByRole('dialog')
  await card.getByText('sharp').click()
  // Overwriting the whole note removes the mention, so the list of references goes. The card
  // opened from that list must stay, or the words typed next would be lost.
  await page.keyboard.press('ControlOrMeta+a')
  await page.keyboard.type('Ask nobody')
  await references.waitFor({ state: 'detached' })
  await page.keyboard.type(' at all')
  await expect.poll(() => storedNotes(page), PATIENTLY).toContain('Ask nobody at all')
})

test('a note opened from the text is seen, though its section was hidden, and the panel closes again', async () => {
  const { page } = await openBook(['The bell rang'])
  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  await page.getByRole('button', { name: 'Hide sections' }).click()
  // Takes the last section offered to be the one with the notes; the count of 0 for "Create Note"
  // below confirms it.
  await page.getByRole('button', { name: 'Press to hide' }).last().click()
  await page.getByRole('button', { name: 'Hide (1)' }).click()
  await expect.poll(() => page.getByRole('button', { name: 'Create Note' }).count()).toBe(0)

  await page.getByRole('button', { name: 'Enter zen mode' }).click()
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  // The note now has to appear in a section that was hidden a moment ago, in a panel that slides
  // in over zen mode.
  await page.getByRole('button', { name: 'Open in sidebar' }).click()
  const panel = page.locator('.slide-in[data-side="right"][data-state="open"]')
  await panel.getByText('How often?').waitFor()
  // The pointer goes into the panel before the click in the text, after which no open panel may be
  // left.
  await panel.getByRole('heading', { name: 'Notes' }).hover()
  await textOf(page, 'The bell rang').locator('p').click()
  await expect.poll(() => panel.count()).toBe(0)
})

test('a note taken off a chapter that is open in both panes is no conflict between them', async () => {
  const { page } = await openBook(['The bell rang'], { isSplit: true })
  await textOf(page, 'The bell rang').first().locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  await page.keyboard.press('Escape')
  // One note, but two marked spans, as both panes show the chapter.
  await expect.poll(() => passages(page), PATIENTLY).toHaveLength(2)

  await page.locator('span[data-note-id]').first().click()
  await page.getByRole('button', { name: 'Delete connection' }).click()
  const stored = () => page.evaluate(async () => JSON.stringify(await window.api.getSegmentById(1)))
  // Waits for the stored chapter to lose its anchor before the other pane writes, so the two
  // changes come one after the other.
  await expect.poll(stored, PATIENTLY).not.toContain('noteAnchor')
  await expect.poll(() => passages(page), PATIENTLY).toEqual([])

  // The note was taken off in the first pane and the typing happens in the last. Were that pane
  // still holding the older chapter, its text would clash with the stored one.
  await textOf(page, 'The bell rang').last().locator('p').click()
  await page.keyboard.type('Once. ')
  await expect.poll(stored, PATIENTLY).toContain('Once. ')
  // A clash would leave a recovery copy of the segment behind, so the list has to be empty.
  const kept = await page.evaluate(() => window.api.getEntityEditorRecoveries('segment', 1))
  expect(kept).toEqual([])
})

test('notes of the side panel are written in place and sorted by keyboard', async () => {
  const { page } = await openBook(['The bell rang'])
  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  const cards = page.getByRole('group', { name: /^Reorder note/ })
  for (const [index, words] of ['Tides', 'Ferries'].entries()) {
    await page.getByRole('button', { name: 'Create Note' }).click()
    // Waits for the new card and then for the focus, so that "Ferries" is not typed into the note
    // about tides.
    await cards.nth(index).waitFor()
    await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
    await page.keyboard.type(words)
  }
  // Reads the order from where the two words stand in the stored text; match gives null when
  // neither is there, hence the empty list.
  const storedOrder = async () => (await storedNotes(page)).match(/Tides|Ferries/g) ?? []
  await expect.poll(storedOrder, PATIENTLY).toHaveLength(2)
  // The order is read, not assumed, so the test holds whether new notes go to the top or the
  // bottom.
  const before = await storedOrder()

  await cards.first().focus()
  // Space lifts the card, the arrow moves it one place and Space drops it. With two cards that
  // reverses the list.
  await pressQuickly(page, 'Space', 'ArrowDown', 'Space')
  await expect.poll(storedOrder, PATIENTLY).toEqual(before.toReversed())
  await expect.poll(() => cards.allInnerTexts()).toEqual(before.toReversed())
})

test('chapters are tagged under their title and in the tree, and the tree is filtered', async () => {
  const { page } = await openBook(['Arrival', 'Storm', 'Calm'])
  await page.getByRole('button', { name: 'Add tag...' }).click()
  await page.getByRole('textbox', { name: 'Filter tags' }).fill('Draft')
  await page.getByRole('menuitem', { name: 'Create "Draft"' }).waitFor()
  await page.keyboard.press('Enter')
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
  // Pointing at the tag marks the rows that bear it, here Arrival and Calm.
  await expect.poll(() => page.locator('[data-sidebar-tag-match]').count()).toBe(2)
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Filter on tags' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Draft' }).click()
  const found = page.getByRole('region', { name: 'Files (2)' }).getByRole('link')
  await expect.poll(() => found.allTextContents()).toEqual(['Arrival', 'Calm'])
  await page.getByRole('menuitem', { name: 'Clear all filters' }).click()
  // Storm bears no tag, so its return shows that the filter is gone.
  await row('Storm').waitFor()
})

/** Presses near the top left corner of one element, and releases over another. */
async function carry(page: Page, from: Locator, to: Locator | { x: number; y: number }) {
  await from.hover({ position: { x: 6, y: 6 } })
  await page.mouse.down()
  // A bare point becomes a box without size, so that the sum for the middle below gives the point
  // itself.
  const box = 'x' in to ? { ...to, width: 0, height: 0 } : (await to.boundingBox())!
  await page.mouse.move(box.x + box.width / 2, box.y + box.height / 2, { steps: 8 })
  // The button is still down on return. Callers look at the page in the middle of the drag and
  // then call mouse.up themselves.
  await drawn(page)
}

const column = (page: Page, name: string) =>
  page.getByRole('group', { name: `Drag column ${name}` })
const card = (page: Page, name: string) => page.getByRole('group', { name, exact: true })
/**
 * Nine letters are enough to tell the cards apart: "Relics 02" fits whole, and a longer label is
 * cut, as in "An exampl".
 */
const cardsOf = (page: Page, name: string) =>
  column(page, name)
    .locator('[data-kanban-card]')
    .evaluateAll(cards => cards.map(each => each.ariaLabel?.slice(0, 9)))

test('cards and columns of the board move by pointer and keyboard, and a failed move goes back', async () => {
  const { page } = await openSampleBook('/kanban')
  await page.getByRole('button', { name: 'Expand all folders' }).click()
  const treeRow = page.getByRole('treeitem', { name: 'Scene 03' })
  await treeRow.getByRole('button', { name: 'Consideration' }).waitFor()
  expect(await findSeriousFaults(page, '.kanban-board')).toEqual([])

  await carry(page, card(page, 'Scene 03'), card(page, 'Relics 02'))
  // The mark of where the card will land must show on the target while the button is still held.
  await page
    .getByRole('listitem')
    .filter({ has: card(page, 'Relics 02') })
    .locator('.drop-indicator')
    .waitFor()
  await page.mouse.up()
  // A card dropped on another takes the place before it, so Scene 03 comes ahead of Relics 02.
  const moved = ['An exampl', 'Scene 03', 'Relics 02']
  await expect.poll(() => cardsOf(page, 'For separate project'), PATIENTLY).toEqual(moved)
  await treeRow.getByRole('button', { name: 'For separate project' }).waitFor()

  await card(page, 'Herald 01').focus()
  // Space lifts, the arrows go to the next column and up, and Space drops. The card ends at the
  // top and must keep the focus, so a keyboard user can go on from there.
  for (const key of ['Space', 'ArrowRight', 'ArrowUp', 'Space']) await page.keyboard.press(key)
  await expect.poll(() => cardsOf(page, 'For separate project')).toEqual(['Herald 01', ...moved])
  await card(page, 'Herald 01').and(page.locator(':focus')).waitFor()

  await carry(page, column(page, 'Consideration'), column(page, 'For separate project'))
  // A negative shift in the style shows the target column sliding left to make room before the
  // drop.
  await column(page, 'For separate project')
    .locator('xpath=..')
    .and(page.locator('[style*="translate3d(-"]'))
    .waitFor()
  await page.mouse.up()
  // Asks the stored board, not the page, so a column that merely looks moved does not pass.
  const firstColumn = () =>
    page.evaluate(async () => (await window.api.getKanbanBoard(1)).columns[0]?.labelName)
  await expect.poll(firstColumn, PATIENTLY).toBe('For separate project')
  // The loop swaps the two columns and swaps them back. It must end with "Consideration" to the
  // right, because the refused move further down reaches it with ArrowRight.
  for (const [key, first] of [
    ['ArrowLeft', 'Consideration'],
    ['ArrowRight', 'For separate project'],
  ] as const) {
    await column(page, 'Consideration').focus()
    await pressQuickly(page, 'Space', key, 'Space')
    await expect.poll(firstColumn, PATIENTLY).toBe(first)
  }

  // The column is deleted behind the page's back, so the move into it is refused.
  await page.evaluate(async () => {
    const labels = await window.api.getProjectLabels(1)
    await window.api.deleteLabel(labels.find(({ name }) => name === 'Consideration')!.id)
  })
  await card(page, 'Herald 01').focus()
  for (const key of ['Space', 'ArrowRight', 'Space']) await page.keyboard.press(key)
  await page.getByText('Kanban column tag not found in project').first().waitFor()
  // The card was shown in its new column or on its way there; after the refusal the old order has
  // to be back in full.
  await expect.poll(() => cardsOf(page, 'For separate project')).toEqual(['Herald 01', ...moved])
})

test('a note begun on the board is stored when the window closes at once', async () => {
  const { program, page } = await openSampleBook('/kanban')
  await page.getByRole('button', { name: 'Add in Features' }).click()
  await page.getByRole('menuitem', { name: 'New note' }).click()
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  // Longer than the card's preview, which must not fold away under the caret.
  const words =
    'The tide table in chapter four is wrong by an hour, and the ferry could not have left.'
  await page.keyboard.type(words)
  // Closed straight after the last letter, with no wait for the note to be stored.
  await program.closeWindow()
  await program.start()
  await column(await program.mainPage(), 'Features')
    .getByText(words)
    .waitFor()
})

test('a note that could not be stored is offered on its card after a crash', async () => {
  const { program, page } = await openSampleBook('/kanban')
  await page.getByRole('button', { name: 'Add in Features' }).click()
  await page.getByRole('menuitem', { name: 'New note' }).click()
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  // A second connection to the database the program is using, which lets the test make writes fail
  // from outside.
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // Refuses updates of notes but not the adding of new rows, so each attempt to store the words
  // typed next fails.
  database.exec("CREATE TRIGGER refuse BEFORE UPDATE ON notes BEGIN SELECT RAISE(ABORT, 'no'); END")
  await page.keyboard.insertText('Low tide at six')
  // The notice leads to a dialog that shows the words which could not be stored.
  await oneNotice(page).click()
  await page
    .getByRole('dialog')
    .getByText(/Low tide at six/)
    .first()
    .waitFor()
  // Killed rather than closed, so no orderly shutdown gets a chance to store the note.
  await program.kill()
  // A trigger is kept in the database file and would outlive the restart, and then refuse the
  // restored text as well.
  database.exec('DROP TRIGGER refuse')
  database.close()

  await program.start()
  const again = await program.mainPage()
  await column(again, 'Features').getByRole('button', { name: 'Restore' }).click()
  await expect.poll(() => storedNotes(again), PATIENTLY).toContain('Low tide at six')
})

test('a card of the outline stays where it was put, until the graph is arranged again', async () => {
  const { program, page } = await openSampleBook('/outline')
  // The place is the inline style of the element around the card, compared as a string, so the
  // smallest shift counts as a move.
  const placeOf = (shown: Page) =>
    card(shown, 'Scene 05').evaluate(({ parentElement }) => parentElement?.style.cssText)
  const computed = await placeOf(page)
  expect(await findSeriousFaults(page, '.segment-graph')).toEqual([])
  const { x, y } = (await card(page, 'Scene 05').boundingBox())!
  // The card is gripped 6 pixels inside its corner, so the pointer travels 34 to the right and 144
  // down.
  await carry(page, card(page, 'Scene 05'), { x: x + 40, y: y + 150 })
  await page.mouse.up()
  const put = await placeOf(page)
  expect(put).not.toBe(computed)

  await card(page, 'Scene 04').hover()
  await page.getByRole('button', { name: 'Add note to Scene 04' }).click()
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  await page.keyboard.type('Dig deeper')
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  // The same string as before closing, although a note was added to a neighbouring card in the
  // meantime.
  expect(await placeOf(again)).toBe(put)
  await again.locator('[data-slot="note"]').getByText('Dig deeper').waitFor()
  await again.getByRole('textbox', { name: 'Search graph' }).fill('scene 0')
  await again.getByRole('status').getByText('9', { exact: true }).waitFor()
  await again.getByRole('button', { name: 'Auto-arrange' }).click()
  // Arranging again must give the very place computed at the first opening, so the layout forgets
  // the move and is repeatable.
  await expect.poll(() => placeOf(again), PATIENTLY).toBe(computed)
  // Clicking the thread folds Scene 05 away, and the search that follows has to bring it out
  // again.
  await card(again, 'Thread Two').getByText('Thread Two').click()
  await card(again, 'Scene 05').waitFor({ state: 'detached' })
  await again.getByRole('textbox', { name: 'Search graph' }).fill('scene 05')
  await card(again, 'Scene 05').waitFor()
})

test('a relationship made on a card of the outline hangs beside it', async () => {
  const { page } = await openSampleBook('/outline')
  const openForm = async () => {
    await card(page, 'Scene 05').hover()
    await page.getByRole('button', { name: 'Add relationship to Scene 05' }).click()
    await page.getByRole('dialog').getByRole('combobox').and(page.locator(':focus')).waitFor()
  }
  // Opened and left by Escape once before it is used, to show that an abandoned form closes and
  // can be opened anew.
  await openForm()
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await openForm()
  await page.getByRole('combobox', { name: 'Relationship type' }).click()
  await page.getByRole('option').first().click()
  await page.getByRole('combobox', { name: 'Concept or segment to link' }).fill('Herald 01')
  await page.getByRole('option', { name: 'Herald 01' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'Save' }).click()
  await page.locator('.graph-relationship').getByText('Herald 01', { exact: true }).waitFor()
})

test('the story graph is saved as a PNG of what it shows, with its pictures', async () => {
  const { page, savedFiles } = await openSampleBook('/dashboard')
  const graph = page.getByRole('region', { name: 'Story Graph' })
  // Returns a poll on the picture's entropy that awaits a matcher, so a call needs one await for
  // the saving and one for the verdict. Until the file exists the read throws and is tried again;
  // at the second saving the old picture is read until the new one replaces it.
  const savedPicture = async () => {
    const path = join(savedFiles, 'story-graph.png')
    await graph.locator('canvas[aria-busy="false"]').waitFor()
    await graph.getByRole('button', { name: 'Save as PNG' }).click()
    return expect.poll(async () => (await sharp(readFileSync(path)).stats()).entropy, PATIENTLY)
  }
  await graph.getByRole('button', { name: 'Display' }).click()
  await page.getByRole('switch', { name: 'Images' }).click()
  await page.keyboard.press('Escape')
  // An even surface has an entropy of 0, so a blank picture fails here.
  await (await savedPicture()).toBeGreaterThan(0.1)

  await graph.getByRole('button', { name: 'Filters' }).click()
  // A search that matches nothing empties the graph, and the picture must become almost even,
  // which shows that the PNG follows the filter.
  await page.getByRole('textbox', { name: 'Search' }).fill('name:nobody')
  await graph.getByText('Nothing is left').waitFor()
  await page.keyboard.press('Escape')
  await (await savedPicture()).toBeLessThan(0.001)
})
