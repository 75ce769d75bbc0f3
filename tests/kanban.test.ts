/*
 * Tests the board on which chapters, concepts and notes stand as cards in columns, and the tags
 * that go with it. Cards and columns are moved by pointer and by keyboard, and the outcome is read
 * from the page or from the stored board. Data made or deleted through the program's interface
 * goes past the page, which is loaded again unless the test wants it out of date. The last tests
 * close or kill the program during work on a note and look for its words after the next start.
 */
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { drawn } from './lib/drawn'
import { pressQuickly } from './lib/keyboard'
import { oneNotice } from './lib/notices'
import { openBook, PATIENTLY } from './lib/open-book'
import { card, carry, noteField, storedNotes } from './lib/planning'
import { openSampleBook } from './lib/sample-book'
import { loadAnew } from './lib/sample-project'

const column = (page: Page, name: string) =>
  page.getByRole('group', { name: `Drag column ${name}` })
/**
 * Cuts each label to nine characters, enough to tell the cards apart. "Relics 02" stays whole,
 * while a longer label is shortened to something like "An exampl".
 */
const cardsOf = (page: Page, name: string) =>
  column(page, name)
    .locator('[data-kanban-card]')
    .evaluateAll(cards => cards.map(each => each.ariaLabel?.slice(0, 9)))

test('chapters are tagged under their title and in the tree, and the tree is filtered', async () => {
  const { page } = await openBook(['Arrival', 'Storm', 'Calm'])
  await page.getByRole('button', { name: 'Add tag...' }).click()
  await page.getByRole('searchbox', { name: 'Filter tags' }).fill('Draft')
  await page.getByRole('menuitem', { name: 'Create "Draft"' }).waitFor()
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Create tag' }).click()
  const row = (name: string) => page.getByRole('treeitem', { name })
  await row('Arrival').getByRole('button', { name: 'Draft' }).waitFor()

  await row('Calm').click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Update tag' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Draft' }).click()
  await row('Calm').getByRole('button', { name: 'Draft' }).waitFor()
  // Pressed twice because the tags were opened from the context menu: one menu lies above the
  // other.
  for (const key of ['Escape', 'Escape']) await page.keyboard.press(key)

  await row('Calm').getByRole('button', { name: 'Draft' }).click()
  await page.getByRole('menuitem', { name: 'Draft' }).hover()
  await expect.poll(() => page.locator('[data-sidebar-tag-match]').count()).toBe(2)
  await page.keyboard.press('Escape')

  await row('Storm').press('F2')
  // Storm is now called Calm as well. The filter must go by the tag and not the name, and the
  // tagged one is listed as "Calm · Calm." while Arrival needs no addition.
  await page.keyboard.type('Calm\n')
  await page.getByRole('button', { name: 'Filter on tags' }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Draft' }).click()
  const found = page.getByRole('region', { name: 'Files (2)' }).getByRole('link')
  await expect.poll(() => found.allTextContents()).toEqual(['Arrival', 'Calm · Calm.'])
  await page.getByRole('menuitem', { name: 'Clear all filters' }).click()
  await row('Arrival').waitFor()
})

test('a card lands where it is carried, also near the end of a long column', async () => {
  const { page } = await openSampleBook('/kanban')
  await page.evaluate(async () => {
    const { id: labelId } = await window.api.createLabel({
      projectId: 1,
      name: 'Draft',
      scope: 'kanban',
    })
    // Twenty cards, from Draft 10 to Draft 29, make the column long. Two digits throughout keep
    // one name from being the beginning of another.
    for (let at = 10; at < 30; at += 1) {
      const { id: entityId } = await window.api.createSegment(1, null)
      await window.api.renameSegment(entityId, `Draft ${at}`)
      await window.api.addEntityLabel({ entityType: 'segment', entityId, labelId })
    }
  })
  await loadAnew(page)
  await card(page, 'Draft 10').scrollIntoViewIfNeeded()
  const list = (await column(page, 'Draft').boundingBox())!
  // Finds the card that lies 84 % down the visible list. For a list that begins at 100 and is 600
  // high, that is the point at 604. Where no card lies there, the result is an empty label.
  const target = await page.evaluate(
    ({ x, y }) => document.elementFromPoint(x, y)?.closest('[data-kanban-card]')?.ariaLabel ?? '',
    { x: list.x + 60, y: list.y + list.height * 0.84 },
  )
  await carry(page, card(page, 'Draft 10'), card(page, target))
  // a hand rests a moment before it lets go
  for (let rest = 0; rest < 5; rest += 1) await drawn(page)
  await page.mouse.up()
  await expect
    .poll(async () => {
      const cards = await cardsOf(page, 'Draft')
      // The card before the carried one must be the target. If the carried card is missing or
      // comes first, the index is negative and gives undefined, so the poll goes on.
      return cards[cards.indexOf('Draft 10') - 1]
    })
    .toBe(target)
})

test('cards and columns of the board move by pointer and keyboard, and a failed move goes back', async () => {
  const { page } = await openSampleBook('/kanban')
  await page.getByRole('button', { name: 'Expand all folders' }).click()
  const treeRow = page.getByRole('treeitem', { name: 'Scene 03' })
  await treeRow.getByRole('button', { name: 'Consideration' }).waitFor()
  expect(await findSeriousFaults(page, '.kanban-board')).toEqual([])

  // Its menu opens at the press. The button has to stay under the pointer: released beside it, the card opens.
  await card(page, 'Scene 03').getByRole('button', { name: 'Edit tags on' }).hover()
  await page.mouse.down()
  await page.getByRole('searchbox', { name: 'Filter tags' }).waitFor()
  await page.mouse.up()
  await page.getByRole('menuitemcheckbox', { name: 'City' }).click()
  await card(page, 'Scene 03').getByText('City', { exact: true }).waitFor()
  await page.keyboard.press('Escape')

  await carry(page, card(page, 'Scene 03'), card(page, 'Relics 02'))
  // Waits until the place of the drop is shown before letting go, since a release before that
  // could drop the card elsewhere.
  await page
    .getByRole('listitem')
    .filter({ has: card(page, 'Relics 02') })
    .locator('.drop-indicator')
    .waitFor()
  await page.mouse.up()
  const moved = ['An exampl', 'Scene 03', 'Relics 02']
  await expect.poll(() => cardsOf(page, 'For separate project'), PATIENTLY).toEqual(moved)
  // The tree shows the same tag, so moving a card between columns has to change the tag there too.
  await treeRow.getByRole('button', { name: 'For separate project' }).waitFor()

  await card(page, 'Herald 01').focus()
  // Space picks the card up, the arrows take it to the next column and above the first card, and
  // Space puts it down. It therefore stands ahead of the three cards from before.
  for (const key of ['Space', 'ArrowRight', 'ArrowUp', 'Space']) await page.keyboard.press(key)
  await expect.poll(() => cardsOf(page, 'For separate project')).toEqual(['Herald 01', ...moved])
  await card(page, 'Herald 01').and(page.locator(':focus')).waitFor()
  const speech = page.locator('[aria-live="assertive"]')
  await speech.getByText(/^Herald 01 moved\..* For separate project.* An exampl/).waitFor()
  // Escape ends the move without a drop, and a screen reader is told that the card stayed.
  for (const key of ['Space', 'ArrowDown', 'Escape']) await page.keyboard.press(key)
  await speech.getByText('Herald 01 stays where it was.').waitFor()

  // By its name a column can't be taken. The second try would drag the words that the first has selected.
  const nameOf = (at: number) => page.getByRole('textbox', { name: 'Column name' }).nth(at)
  for (const _try of ['selects', 'drags']) {
    await carry(page, nameOf(0), nameOf(1))
    await page.mouse.up()
  }
  // Had either try moved a column, another name would stand in second place.
  expect(await nameOf(1).inputValue()).toBe('For separate project')

  await carry(page, column(page, 'Consideration'), column(page, 'For separate project'))
  // Before the release, the element around the target column must already be shifted left, which
  // the negative first value of its transform shows. That is the sign that room has been made for
  // the carried column.
  await column(page, 'For separate project')
    .locator('xpath=..')
    .and(page.locator('[style*="translate3d(-"]'))
    .waitFor()
  await page.mouse.up()
  // Reads the stored order and not the one on screen, which may run ahead of it.
  const firstColumn = () =>
    page.evaluate(async () => (await window.api.getKanbanBoard(1)).columns[0]?.labelName)
  await expect.poll(firstColumn, PATIENTLY).toBe('For separate project')
  // After the pointer's move Consideration is second. The left arrow makes it first, and the right
  // arrow puts it back, so the next step finds it beside the first column again.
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
  // To the right lies the column whose tag has just been deleted. The page still shows it, so the
  // move is tried, and after the refusal the cards must stand as they did before.
  await card(page, 'Herald 01').focus()
  for (const key of ['Space', 'ArrowRight', 'Space']) await page.keyboard.press(key)
  await page.getByText('Kanban column tag not found in project').first().waitFor()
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
  // Follows the last key at once, so whatever had not been stored by then has to be stored while
  // the window closes.
  await program.closeWindow()
  await program.start()
  const again = await program.mainPage()
  const note = column(again, 'Features').getByText(words)
  await note.waitFor()

  // it stands nowhere else
  const actions = { name: /^Actions for The tide table/ }
  await again.getByRole('button', actions).click()
  await again.getByRole('menuitem', { name: 'Remove from board' }).click()
  await again.getByText(/^“The tide table.*moved to the trash$/).waitFor()
  await note.waitFor({ state: 'detached' })
  // Undo has to bring back both the note and its place, since it is looked for in the same column.
  await again.getByRole('button', { name: 'Undo' }).click()
  await note.waitFor()
})

test('names that are offered in a note leave its column without scrollbars', async () => {
  const { page } = await openSampleBook('/kanban')
  await page.evaluate(async () => {
    // Two names that begin with "Salt", the last word typed into the note, give the offered list
    // more than one entry.
    await window.api.createConcept(1, null, 'Saltmere')
    await window.api.createConcept(1, null, 'Salt Witch')
    await window.api.createLabel({ projectId: 1, name: 'Ideas', scope: 'kanban' })
  })
  await loadAnew(page)
  await page.getByRole('button', { name: 'Add note in Ideas' }).click()
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  await page.keyboard.type('Ask everybody there about Salt')
  await column(page, 'Ideas').locator('.inline-suggestion').waitFor()
  // What the list holds beyond its visible size, across and down. [0, 0] means that neither
  // scrollbar is needed; [0, 24] would mean 24 px to scroll down.
  const overflow = () =>
    column(page, 'Ideas')
      .locator('.overflow-y-auto')
      .evaluate(list => [
        list.scrollWidth - list.clientWidth,
        list.scrollHeight - list.clientHeight,
      ])
  await expect.poll(overflow).toEqual([0, 0])
})

test('a note that could not be stored is offered on its card after a crash', async () => {
  const { program, page } = await openSampleBook('/kanban')
  await page.getByRole('button', { name: 'Add in Features' }).click()
  await page.getByRole('menuitem', { name: 'New note' }).click()
  await noteField(page).and(page.locator('.tiptap:focus')).waitFor()
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // Refuses every update of a note from now on. The row made for the new note stays, but its text
  // can't be written.
  database.exec("CREATE TRIGGER refuse BEFORE UPDATE ON notes BEGIN SELECT RAISE(ABORT, 'no'); END")
  await page.keyboard.insertText('Low tide at six')
  // The notice and the words in its dialog show that the failure was noticed before the program is
  // killed.
  await oneNotice(page).click()
  await page
    .getByRole('dialog')
    .getByText(/Low tide at six/)
    .first()
    .waitFor()
  // Killed and not closed, so the program gets no chance to store the text on its way out. The
  // trigger is dropped before the next start, so that the restored note can be written.
  await program.kill()
  database.exec('DROP TRIGGER refuse')
  database.close()

  await program.start()
  const again = await program.mainPage()
  await column(again, 'Features').getByRole('button', { name: 'Restore' }).click()
  await expect.poll(() => storedNotes(again), PATIENTLY).toContain('Low tide at six')
})
