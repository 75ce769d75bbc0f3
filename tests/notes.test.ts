/*
 * Pins notes to words of a chapter and follows both the mark in the text and the note in the store
 * through typing, undo, restarts, cut and paste, renames and split panes. Each test opens a fresh
 * book, selects words by keyboard or mouse, and adds a note through the toolbar, which leaves the
 * focus in the note. What the writer sees is read from the page, what is kept is read through
 * window.api. Saving runs behind the typing, so stored values are mostly polled, and keys are sent
 * only where the focus is known to be.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { pressQuickly } from './lib/keyboard'
import { openBook, PATIENTLY } from './lib/open-book'
import { carry, noteField, storedNotes } from './lib/planning'

/**
 * In a split view this matches one text box for each pane that shows the chapter, so such tests
 * choose with first() or last().
 */
const textOf = (page: Page, chapter: string) => page.getByRole('textbox', { name: chapter })
/** Those that are shown: the text keeps the marks of notes that may come back. */
const passages = (page: Page) =>
  page
    .locator('span[data-note-id]')
    .evaluateAll(all =>
      all.filter(each => getComputedStyle(each).cursor === 'pointer').map(each => each.textContent),
    )

/**
 * Each key is awaited before the next one, so the caret has taken every step when this returns.
 */
async function press(page: Page, key: string, times: number) {
  for (let count = 0; count < times; count++) await page.keyboard.press(key)
}

const toolbar = (page: Page) => page.getByRole('toolbar', { name: 'Formatting' })

/**
 * Needs a selection in the text, as the button sits in the formatting toolbar. It returns only
 * once a note field has the focus, so what callers type next goes into the note and not over the
 * selected words.
 */
async function addNoteToSelection(page: Page) {
  await toolbar(page).getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByRole('menuitem', { name: 'Add note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
}

test('a note stays on its words through typing, undo and a restart, and is stored at closing', async () => {
  const { program, page } = await openBook(['The bell rang'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Home')
  // Four steps pass "The " and nine more select "bell rang": 4 letters, a space, 4 letters.
  await press(page, 'ArrowRight', 4)
  await press(page, 'Shift+ArrowRight', 9)
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  await page.keyboard.press('Escape')

  // at once: letters that come slowly are taken back one by one
  await page.keyboard.insertText(' twice')
  await page.keyboard.press('Control+z')
  // From the end of "bell rang" four steps back lead to just before "rang", inside the pinned
  // words. The paragraph is split there and joined again by undo, then "never " goes in, which the
  // note must take up.
  await press(page, 'ArrowLeft', 4)
  await page.keyboard.press('Enter')
  await page.keyboard.press('Control+z')
  await page.keyboard.type('never ')
  // These words stand before the pinned ones, so the note must not grow over them.
  await page.keyboard.press('Home')
  await page.keyboard.type('At dusk. ')
  await expect.poll(() => passages(page)).toEqual(['bell never rang'])

  // The note was removed with the focus in it. The toolbar still notices when the writer leaves the text.
  await page.keyboard.press('Shift+Home')
  await toolbar(page).waitFor()
  await page.getByRole('textbox', { name: 'Project name' }).click()
  await toolbar(page).waitFor({ state: 'hidden', timeout: 10_000 })

  await page.locator('span[data-note-id]').click()
  await page.getByRole('button', { name: 'Edit note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
  await page.keyboard.type(' Count them.')
  // Nothing waits for the last words to be stored: closing itself has to save them.
  await program.closeWindow()

  await program.start()
  const again = await program.mainPage()
  await again.getByText('At dusk. The bell never rang.').waitFor()
  expect(await passages(again)).toEqual(['bell never rang'])
  await again.locator('span[data-note-id]').click()
  await again.getByRole('dialog').getByText('How often? Count them.').waitFor()

  await again.getByRole('button', { name: 'Delete connection' }).click()
  await expect.poll(() => passages(again), PATIENTLY).toEqual([])
  // Deleting the connection takes the note off the words but leaves the note itself in the store.
  expect(await storedNotes(again)).toContain('How often? Count them.')
  await again.getByText('1 connection deleted').waitFor()
  await again.getByRole('button', { name: 'Undo' }).last().click()
  await expect.poll(() => passages(again), PATIENTLY).toEqual(['bell never rang'])

  // from the trash, too, long after its notice
  await again.evaluate(async () => {
    const [note] = await window.api.getNotesByProject(1)
    // Deleted through the API, so no button of the page takes part and the reload below leaves
    // only the trash to restore from.
    await window.api.deleteNote(note!.id)
  })
  // The wait for the load event is set up along with the call that causes it, so the event cannot
  // slip by. The void keeps evaluate from waiting for an answer out of a page that is about to go.
  await Promise.all([
    again.waitForEvent('load'),
    again.evaluate(() => void window.api.reloadPage()),
  ])
  await again.getByText('At dusk. The bell never rang.').waitFor()
  // The sentence is back but shows no pinned words, as their note lies in the trash.
  await expect.poll(() => passages(again), PATIENTLY).toEqual([])
  await again.getByRole('button', { name: 'Deleted' }).click()
  await again.getByRole('button', { name: /^Restore: / }).click()
  await expect.poll(() => passages(again), PATIENTLY).toEqual(['bell never rang'])
})

test('a pinned note in which nothing was written leaves no trace', async () => {
  const { page } = await openBook(['The bell rang'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.keyboard.press('Escape')
  await expect.poll(() => passages(page), PATIENTLY).toEqual([])
  await expect.poll(() => storedNotes(page), PATIENTLY).toBe('[]')
  // The empty note is not in the trash either.
  expect(await page.evaluate(() => window.api.getArchivedNotes(1))).toEqual([])

  // The same once more, but the note is left by Control+w in place of Escape.
  await page.keyboard.press('End')
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  // The note has to be stored first. Without this wait the check for an empty list could pass
  // before there was anything to remove.
  await expect.poll(() => storedNotes(page), PATIENTLY).not.toBe('[]')
  await page.keyboard.press('Control+w')
  await expect.poll(() => storedNotes(page), PATIENTLY).toBe('[]')
})

test('a new note stays when the writer presses its card in the inspector, once or twice, and takes the words', async () => {
  const { page } = await openBook(['The bell rang'])
  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  // Both rounds put a note on the first word, so the second one also shows that the first note
  // lives on beside a new one.
  for (const clickCount of [1, 2]) {
    await textOf(page, 'The bell rang').locator('p').click()
    await page.keyboard.press('Home')
    await page.keyboard.press('Control+Shift+ArrowRight')
    await addNoteToSelection(page)
    await page.locator('[data-note-card]').last().getByRole('textbox').click({ clickCount })
    // A note that wrongly vanished because it was still empty would give no signal to wait for, so
    // it gets 300 ms to do so before the typing.
    await page.waitForTimeout(300)
    // With 80 ms between the letters, a focus that is lost halfway would leave the words
    // incomplete in the note.
    await page.keyboard.type(`Heard ${clickCount}`, { delay: 80 })
    await expect.poll(() => storedNotes(page), PATIENTLY).toContain(`Heard ${clickCount}`)
    await page.keyboard.press('Escape')
  }
  expect(await storedNotes(page)).toContain('Heard 1')
  // None of the letters went into the chapter, where the selected words would have been replaced
  // by them.
  expect(await textOf(page, 'The bell rang').locator('p').textContent()).toBe('The bell rang.')
})

test('who opens a new note in the sidebar goes on in it there', async () => {
  const { page } = await openBook(['The bell rang'])
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.getByRole('button', { name: 'Open in sidebar' }).click()
  // The focus must have reached the card before the first key, or the beginning of the words would
  // go elsewhere.
  await page.locator('[data-note-card] [contenteditable]:focus').waitFor()
  await page.keyboard.type('How often?', { delay: 80 })
  await expect.poll(() => storedNotes(page), PATIENTLY).toContain('How often?')
  expect(await textOf(page, 'The bell rang').locator('p').textContent()).toBe('The bell rang.')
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
  await page.keyboard.press('Escape')
  // Each \n is a press of Enter, so the note ends up with five lines and its card is shown
  // collapsed further down.
  await page.keyboard.type(' sharp\nBring\na lamp\nand\nbread')
  // Checks the order as well: the mention of the chapter first, then the words around the
  // dismissed picker, then the last line.
  await expect.poll(() => storedNotes(page), PATIENTLY).toMatch(/entityMention.*@ten sharp.*bread/)
  await page.keyboard.press('Escape')

  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  await page.getByRole('treeitem', { name: 'Harbour' }).press('F2')
  await page.locator('input:focus').fill('Quay')
  await page.keyboard.press('Enter')
  // The note itself was not touched, yet its mention shows the new name of the chapter.
  await page.locator('.expandable[data-state="collapsed"]').getByText('See Quay').waitFor()
  await page.getByRole('button', { name: 'Show more' }).click()
  await page.locator('.note-text-static').getByText('Quay').waitFor()

  // read and written where it is named, also once it names the chapter no more
  await page.getByRole('treeitem', { name: 'Quay' }).click()
  const references = page.getByRole('region', { name: 'Referenced by' })
  await references.getByRole('button', { name: /^See Quay/ }).click()
  const card = page.getByRole('dialog')
  await card.getByText('sharp').click()
  // Replaces the whole note, and with it the mention. The chapter then has no reference left and
  // the list goes, but the open card has to stay and take more words.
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
  await page.getByRole('button', { name: 'Press to hide' }).last().click()
  await page.getByRole('button', { name: 'Hide (1)' }).click()
  // With the button gone, the section for notes is known to be hidden before a note is opened from
  // the text.
  await expect.poll(() => page.getByRole('button', { name: 'Create Note' }).count()).toBe(0)

  await page.getByRole('button', { name: 'Enter zen mode' }).click()
  await textOf(page, 'The bell rang').locator('p').click()
  await page.keyboard.press('Shift+Home')
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  await page.getByRole('button', { name: 'Open in sidebar' }).click()
  const panel = page.locator('.slide-in[data-side="right"][data-state="open"]')
  await panel.getByText('How often?').waitFor()
  // The pointer has to be over the panel first, so that the click in the text takes it out again
  // and the panel can close.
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
  // One note, but one passage in each of the two panes.
  await expect.poll(() => passages(page), PATIENTLY).toHaveLength(2)

  // the keys lead into the note from its words, and back
  await page.keyboard.press('Alt+Enter')
  await noteField(page).and(page.locator('.tiptap:focus')).getByText('How often?').waitFor()
  // Where the caret lands on entering the note is left open, so it is sent to the end before more
  // is typed.
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(' Thrice')
  await page.keyboard.press('Escape')
  await textOf(page, 'The bell rang').and(page.locator(':focus')).waitFor()
  await expect.poll(() => storedNotes(page), PATIENTLY).toContain('How often? Thrice')

  // a press on the note's own words goes on with it, too
  await page.locator('span[data-note-id]').first().click()
  await page.getByText('How often? Thrice').click()
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  await page.keyboard.press('ControlOrMeta+End')
  await page.keyboard.type(' or more')
  await expect.poll(() => storedNotes(page), PATIENTLY).toContain('How often? Thrice or more')
  await page.getByRole('button', { name: 'Delete connection' }).click()
  // Reads the chapter from the store as a string, so a search finds words wherever they stand in
  // the document.
  const stored = () => page.evaluate(async () => JSON.stringify(await window.api.getSegmentById(1)))
  await expect.poll(() => passages(page), PATIENTLY).toEqual([])

  // The note was added in the first pane, and now the last one writes. Its text must be saved on
  // top of the change without a recovery being kept for either pane.
  await textOf(page, 'The bell rang').last().locator('p').click()
  await page.keyboard.type('Once. ')
  await expect.poll(stored, PATIENTLY).toContain('Once. ')
  const kept = await page.evaluate(() => window.api.getEntityEditorRecoveries('segment', 1))
  expect(kept).toEqual([])
})

test('a pinned note stays with its words when a copy is dragged away, and follows them into another chapter', async () => {
  const { page } = await openBook(['The bell rang', 'Harbour'])
  const text = textOf(page, 'The bell rang')
  await text.locator('p').click()
  await page.keyboard.press('End')
  await page.keyboard.type('\nNobody came.')
  // Three clicks select the whole paragraph, full stop included.
  await text.getByText('The bell rang.').click({ clickCount: 3 })
  await addNoteToSelection(page)
  await page.keyboard.type('How often?')
  await page.keyboard.press('Escape')

  await text.getByText('The bell rang.').click({ clickCount: 3 })
  const box = (await text.getByText('The bell rang.').boundingBox())!
  const goal = (await text.getByText('Nobody came.').boundingBox())!
  // Twenty pixels in from the left and halfway down, the press lands on selected words. Elsewhere
  // it would start a new selection and not a drag.
  await page.mouse.move(box.x + 20, box.y + box.height / 2)
  // Control makes the drag a copy, and it is held until after the drop, when the browser decides
  // between copying and moving.
  await page.keyboard.down('Control')
  await page.mouse.down()
  // Moves in several steps, as a browser starts a drag only once the pointer has moved with the
  // button down. The drop is aimed just inside the right edge of the second paragraph.
  await page.mouse.move(goal.x + goal.width - 4, goal.y + goal.height / 2, { steps: 4 })
  await page.mouse.up()
  await page.keyboard.up('Control')
  await expect.poll(() => text.getByText('The bell rang.').count()).toBe(2)
  // The sentence stands there twice now, but the note belongs to the original alone.
  expect(await passages(page)).toEqual(['The bell rang.'])
  // Gives up the selection, and the toolbar with it, before the first line is clicked.
  await page.keyboard.press('ArrowRight')
  await toolbar(page).waitFor({ state: 'hidden' })
  await text.locator('p').first().click()
  await page.keyboard.press('Home')
  await page.keyboard.press('Shift+End')
  // Cuts the original with its note. The copy that remains must not inherit the note, so no pinned
  // words are left here.
  await page.keyboard.press('Control+x')
  await expect.poll(() => passages(page)).toEqual([])

  await page.getByRole('treeitem', { name: 'Harbour' }).click()
  await textOf(page, 'Harbour').locator('p').click()
  await page.keyboard.press('End')
  await page.keyboard.press('Control+v')
  await expect.poll(() => passages(page)).toEqual(['The bell rang.'])
  // The place of the note has to be stored for the second chapter too, not just shown in it.
  await expect
    .poll(() => page.evaluate(() => window.api.getNoteEditorAnchors(1, 'segment', 2)), PATIENTLY)
    .toHaveLength(1)
  await page.locator('span[data-note-id]').click()
  await page.getByRole('dialog').getByText('How often?').waitFor()
})

test('a new note below many others is in view before anything is written', async () => {
  const { page, ids, projectId } = await openBook(['The bell rang'])
  await page.evaluate(
    async ([projectId, id]) => {
      // Twenty linked notes fill the list well beyond the window.
      for (let count = 0; count < 20; count++) {
        const note = await window.api.createNote(projectId)
        await window.api.linkNoteToEntity(note.id, 'segment', id)
      }
    },
    [projectId, ids[0]!] as const,
  )
  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  // Counting starts at 0, so this is the twentieth note, and the list is complete before another
  // one is added.
  await noteField(page).nth(19).waitFor()
  await page.getByRole('button', { name: 'Create Note' }).click()
  await noteField(page).and(page.locator(':focus')).waitFor()
  // Measures whatever has the focus, which is why the field of the new note is awaited first.
  const isInView = () =>
    page.evaluate(() => document.activeElement!.getBoundingClientRect().bottom < innerHeight)
  await expect.poll(isInView).toBe(true)
})

test('notes of the side panel are written in place and sorted by keyboard', async () => {
  const { page } = await openBook(['The bell rang'])
  await page.locator('main').getByRole('button', { name: 'Show or hide the inspector' }).click()
  const cards = page.getByRole('group', { name: /^Reorder note/ })
  for (const [index, words] of ['Tides', 'Ferries'].entries()) {
    await page.getByRole('button', { name: 'Create Note' }).click()
    await cards.nth(index).waitFor()
    await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
    await page.keyboard.type(words)
  }
  // Reads the order off the stored text by the two names alone, so words added to a note later do
  // not disturb it. An empty list stands for nothing stored yet, as match gives null then.
  const storedOrder = async () => (await storedNotes(page)).match(/Tides|Ferries/g) ?? []
  await expect.poll(storedOrder, PATIENTLY).toHaveLength(2)
  // The starting order is read and not assumed: later checks compare with it or with its reverse.
  const before = await storedOrder()

  await cards.first().focus()
  // Space picks the card up, the arrow moves it down by one, and Space puts it down.
  await pressQuickly(page, 'Space', 'ArrowDown', 'Space')
  await expect.poll(storedOrder, PATIENTLY).toEqual(before.toReversed())
  await expect.poll(() => cards.allInnerTexts()).toEqual(before.toReversed())

  // the keys lead through a note, which they change only once something is written
  await cards.first().focus()
  // The first Tab enters the text of the note, the second leaves it for the menu button without
  // writing a tab into it.
  await page.keyboard.press('Tab')
  await cards.first().locator('.tiptap:focus').waitFor()
  await page.keyboard.press('Tab')
  await cards
    .first()
    .getByRole('button', { name: /^Actions for/ })
    .and(page.locator(':focus'))
    .waitFor()

  // a press beside the words is one for the text
  const { height } = (await cards.last().boundingBox())!
  // Eight pixels above the lower edge of the card, below its words. After the swap the last card
  // is the one that came first, hence before[0].
  await cards.last().click({ position: { x: 80, y: height - 8 } })
  await page.keyboard.type(' here')
  await cards.last().getByText(`${before[0]} here`).waitFor()

  // whoever presses an empty place goes on in the text that they wrote in last
  await page.getByRole('tabpanel').click({ position: { x: 200, y: 4 } })
  await page.keyboard.type(' again')
  await cards.last().getByText(`${before[0]} here again`).waitFor()

  // who sorts notes by the pointer writes on in the chapter
  const chapter = page.getByRole('textbox', { name: 'The bell rang' })
  await chapter.getByRole('paragraph').click()
  await page.keyboard.press('End')
  // Takes the last card back to the top, which restores the first order. The button of the mouse
  // is released separately.
  await carry(page, cards.last(), cards.first())
  await page.mouse.up()
  await expect.poll(storedOrder, PATIENTLY).toEqual(before)
  // Nothing is clicked in between, so the words reach the chapter only if the drag left the focus
  // and the caret there.
  await page.keyboard.type(' At dawn.')
  await chapter.getByText('The bell rang. At dawn.', { exact: true }).waitFor()

  // the check mark of a note that is done leaves the menu free
  await cards.last().hover()
  const menu = cards.last().getByRole('button', { name: /^Actions for/ })
  const done = page.getByRole('menuitemcheckbox', { name: 'Mark as complete' })
  await menu.click()
  await done.click()
  // The menu is closed and opened anew, to show that its button can still be pressed beside the
  // check mark.
  await page.keyboard.press('Escape')
  await menu.click()
  await done.and(page.locator('[aria-checked="true"]')).waitFor()
})
