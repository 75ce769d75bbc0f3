/*
 * Checks that writing ends up where the writer expects it, through changes of chapter and pane,
 * restarts, undo, dragging, slow storage and input methods. Each test opens a small book of its
 * own, in which a chapter starts with its name and a full stop as its text, and then works with
 * real keys and mouse movements. Results are read either from the editor or, through storedText,
 * from what the program has stored. Storing lags behind the typing, so stored text is polled for.
 */
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { press, write } from './lib/keyboard'
import { openBook, PATIENTLY } from './lib/open-book'
import { splitSegmentAt } from './lib/text-menu'

/**
 * The box is named after the title of the chapter and changes its name with it. In a split view
 * there is one for each pane, so those tests pick one by its position.
 */
const text = (page: Page, chapter: string) =>
  page.getByRole('textbox', { name: chapter, exact: true })

/**
 * Gives the stored document as JSON. An expected text inside double quotes therefore has to be a
 * complete piece of text, with nothing before or behind it; without the quotes a part is enough.
 */
const storedText = (page: Page, id: number) =>
  page.evaluate(async id => {
    const { description } = await window.api.getSegmentById(id)
    return JSON.stringify(description)
  }, id)

test('who goes from chapter to chapter in mid-sentence finds each sentence in its own, also after an undo beside the text', async () => {
  const chapters = ['Ebb', 'Flood', 'Slack Water']
  const { page, ids } = await openBook(chapters)
  for (const round of ['one', 'two']) {
    for (const chapter of chapters) {
      await page.getByRole('treeitem', { name: chapter, exact: true }).click()
      await text(page, chapter).getByRole('paragraph').last().click()
      await page.keyboard.press('Control+End')
      await page.keyboard.type(` ${chapter} ${round}.`)
      // The focus leaves the text for the tree before the undo is pressed. The sentence just typed
      // must survive that, as both rounds are expected in the end.
      await page.getByRole('treeitem', { name: chapter, exact: true }).focus()
      await page.keyboard.press('Control+z')
    }
  }
  for (const [at, chapter] of chapters.entries()) {
    // For the first chapter this is "Ebb. Ebb one. Ebb two." Words that had strayed in from
    // another chapter would break the quoted match.
    const whole = `${chapter}. ${chapter} one. ${chapter} two.`
    await expect.poll(() => storedText(page, ids[at]!), PATIENTLY).toContain(`"${whole}"`)
  }
})

test('after a start, each chapter goes on where it was left', async () => {
  const chapters = ['Ebb', 'Flood']
  const { program, page } = await openBook(chapters)
  // Takes the page as an argument, because the restart brings a new one.
  const open = async (page: Page, chapter: string) => {
    await page.getByRole('treeitem', { name: chapter, exact: true }).click()
    await text(page, chapter).waitFor()
  }
  for (const chapter of chapters) {
    await open(page, chapter)
    await text(page, chapter).getByRole('paragraph').click()
    // Leaves the caret just before the full stop, a place where it would not be by default at
    // either end of the text.
    await press(page, 'End', 'ArrowLeft')
  }
  await program.closeWindow()
  await program.start()
  const again = await program.mainPage()
  // The chapter left last comes first, then the one left earlier, so both places must have been
  // kept. There is no click into the text, as that would set the caret anew. With the caret
  // restored, " tide" makes "Ebb tide."
  for (const chapter of ['Flood', 'Ebb']) {
    await open(again, chapter)
    await write(again, ' tide')
    await text(again, chapter).getByText(`${chapter} tide.`, { exact: true }).waitFor()
  }
})

test('who comes back to a chapter while it is slow to be stored has no conflict with their own words', async () => {
  const { program, page, ids } = await openBook(['Ebb', 'Flood'])
  const open = async (chapter: string) => {
    await page.getByRole('treeitem', { name: chapter, exact: true }).click()
    await text(page, chapter).waitFor()
  }
  await open('Flood')
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // Takes the write lock of SQLite, so the program cannot store anything while the loop runs. The
  // chapter is thus left and opened again three times with its sentences still on their way.
  database.exec('BEGIN IMMEDIATE')
  for (const sentence of ['One.', 'Two.', 'Three.']) {
    await open('Ebb')
    await text(page, 'Ebb').getByRole('paragraph').click()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(` ${sentence}`)
    await open('Flood')
  }
  // Closing drops the open transaction, which changed nothing, and with it the lock. The three
  // sentences must then arrive in the order in which they were typed.
  database.close()
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain('Ebb. One. Two. Three.')
})

test('who writes on below two dividers that end the text does not write in its title', async () => {
  const { page, ids } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Control+End')
  await page.keyboard.press('Enter')
  // Three hyphens make a divider, so six make the two of which the second is awaited next.
  await page.keyboard.type('------')
  await text(page, 'Ebb').getByRole('separator').nth(1).waitFor()
  // the first takes the letter, as it would turn the divider back into what was typed; the second the empty line
  await page.keyboard.type('D')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('Dew.')
  // The quotes ask for a paragraph of its own; joined to the title, the word would be part of a
  // longer text.
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain('"Dew."')
})

test.each([false, true])(
  'who types on after dragging words goes on behind them, split: %s',
  async isSplit => {
    const { page } = await openBook(['Low water'], { isSplit })
    const panes = text(page, 'Low water')
    // Without a split both are the same box, and the words are dragged within one text. With it
    // they go from the first pane to the second.
    const [from, to] = [panes.first(), panes.last()]
    await from.getByRole('paragraph').click()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(' The bell rang.')
    await page.keyboard.press('Enter')
    await page.keyboard.type('Nobody came.')
    // The place to drop at is measured in this pane, so the words must have arrived there.
    await to.getByText('Nobody came.').waitFor()
    // A triple click selects the whole paragraph, "Low water. The bell rang."
    await from.getByText('The bell rang.').click({ clickCount: 3 })
    const box = (await from.getByText('The bell rang.').boundingBox())!
    const goal = (await to.getByText('Nobody came.').boundingBox())!
    await page.mouse.move(box.x + 20, box.y + box.height / 2)
    await page.mouse.down()
    // The goal lies just inside the right edge of the line, so the words drop behind "Nobody
    // came." The movement comes in several steps, as a browser starts a drag only once the pointer
    // moves with the button down.
    await page.mouse.move(goal.x + goal.width - 4, goal.y + goal.height / 2, { steps: 4 })
    await page.mouse.up()
    // No click comes between the drop and the typing, so the caret must already stand behind the
    // dropped words.
    await page.keyboard.type(' Twice.')
    await to.getByText('Nobody came.Low water. The bell rang. Twice.', { exact: true }).waitFor()
  },
)

test('text that was refused for a newer one is offered, and comes back in its place', async () => {
  const { page, ids } = await openBook(['Ebb'])
  const chapter = text(page, 'Ebb')
  await chapter.getByRole('paragraph').click()
  await page.evaluate(async id => {
    const { description, branchId, headId } = await window.api.getSegmentById(id)
    // Replaces the first "Ebb." in the document. The title has no full stop and stays as it is.
    const changed = JSON.parse(JSON.stringify(description).replace('Ebb.', 'Written elsewhere.'))
    // The empty paragraphs make the chapter long enough to be scrolled out of sight below.
    changed.content.push(...Array.from({ length: 50 }, () => ({ type: 'paragraph' })))
    // Names the current head as its base but another editor session, so the change is accepted as
    // newer than what the open page knows.
    const documentBase = { branchId, headId, editorSessionId: crypto.randomUUID() }
    await window.api.updateSegmentContent(id, changed, undefined, { documentBase })
  }, ids[0]!)
  await page.keyboard.press('Control+End')
  // This goes on from "Ebb.", which is no longer the stored text. The editor then shows the other
  // version, and the refused one moves to the offer.
  await page.keyboard.type(' Typed here.')
  await chapter.getByText('Written elsewhere.').waitFor()

  const offer = page.getByRole('status').getByText('Ebb. Typed here.')
  await offer.waitFor()
  await page.mouse.wheel(0, 1000)
  const topOf = async (part: Locator) => (await part.boundingBox())!.y
  await expect.poll(() => topOf(chapter)).toBeLessThan(0)
  // The chapter has been scrolled past the upper edge while the offer must still be in view.
  expect(await topOf(offer)).toBeGreaterThan(0)
  await page.getByRole('button', { name: 'Restore', exact: true }).click()
  await chapter.getByText('Ebb. Typed here.').waitFor()
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain('Ebb. Typed here.')
})

test('who has only the keys can leave the text, in which Tab indents', async () => {
  const { page } = await openBook(['Ebb'])
  const isWriting = () => text(page, 'Ebb').evaluate(text => text === document.activeElement)
  for (const key of ['Tab', 'Shift+Tab']) {
    // Each round ends outside the text, so the next one has to click its way back in.
    await text(page, 'Ebb').getByRole('paragraph').click()
    await page.keyboard.press(key)
    expect(await isWriting()).toBe(true)
    // The same key that has just stayed in the text must leave it once Escape was pressed, in both
    // directions.
    await page.keyboard.press('Escape')
    await page.keyboard.press(key)
    expect(await isWriting()).toBe(false)
  }
})

test('who goes to the start of a text as soon as it has the focus writes there', async () => {
  const { page } = await openBook(['Ebb'])
  await text(page, 'Ebb').getByRole('paragraph').click()
  await text(page, 'Ebb').blur()
  await text(page, 'Ebb').focus()
  // Pressed with no wait after the focus. If the earlier caret were put back late, "Low " would
  // land in the paragraph; at the start of the text it goes into the title, and the box is then
  // called "Low Ebb".
  await page.keyboard.press('Control+Home')
  await page.keyboard.type('Low ')
  await text(page, 'Low Ebb').waitFor()
})

test('words selected over the border of code are still selected when their deletion is undone', async () => {
  const { page } = await openBook(['Ebb'])
  await page.evaluate(async () => {
    const projectId = Number(localStorage.getItem('currentProjectId'))
    // Builds a paragraph or a code block that holds a single piece of text.
    const block = (type: string, text: string) => ({ type, content: [{ type: 'text', text }] })
    const content = [block('paragraph', 'Low water.'), block('codeBlock', 'tide = 0')]
    await window.api.importSegment({
      projectId,
      name: 'Code',
      description: { type: 'doc', content },
    })
  })
  await page.getByRole('treeitem', { name: 'Code', exact: true }).click()
  await text(page, 'Code').getByText('Low water.').click()
  // From the end of "Low water." the selection reaches over the border to the end of the code, and
  // Backspace deletes it.
  for (const key of ['End', 'Shift+ArrowDown', 'Shift+End', 'Backspace']) {
    await page.keyboard.press(key)
  }
  await text(page, 'Code').getByText('tide').waitFor({ state: 'detached' })
  await page.keyboard.press('Control+z')
  await text(page, 'Code').getByText('tide').waitFor()
  // Typed over the restored selection, "!" takes the place of the code and stands right behind
  // "Low water."
  await page.keyboard.type('!')
  await text(page, 'Code').getByText('Low water.!', { exact: true }).waitFor()
})

test('who makes a segment of a paragraph writes on before it, and what followed comes after it', async () => {
  const { page, ids } = await openBook(['Ebb', 'Flood'])
  const chapters = () => page.getByRole('treeitem').allTextContents()
  await text(page, 'Ebb').getByRole('paragraph').click()
  await page.keyboard.press('Control+End')
  // Each \n is typed as Enter, so the chapter now has four paragraphs, of which the second is
  // selected next.
  await page.keyboard.type('\nThe long night came.\nAt dawn they rowed.\nNobody sang.')
  await text(page, 'Ebb').getByText('The long night').click({ clickCount: 3 })
  await page.getByRole('button', { name: 'Create', exact: true }).click()
  await page.getByText('Create segment from selection').click()
  // Enter accepts the suggested name, which is the text of the paragraph.
  await page.getByRole('textbox', { name: 'Segment name' }).press('Enter')
  await page.getByRole('treeitem', { name: 'The long night came.', exact: true }).waitFor()
  await page.getByText('Segment split').waitFor()
  await page.locator('.tiptap:focus').waitFor()
  // The caret has to be back at the end of "Ebb.", without a click.
  await page.keyboard.type(' Low water.')
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain('"Ebb. Low water."')
  // What followed the chosen paragraph becomes a segment as well, named after its first line. Both
  // new ones stand between their source and "Flood".
  const order = ['Ebb', 'The long night came.', 'At dawn they rowed.', 'Flood']
  await expect.poll(chapters).toEqual(order)

  const open = (name: string) => page.getByRole('treeitem', { name }).click()
  await open('At dawn they rowed.')
  const rest = text(page, 'At dawn they rowed.')
  // The split is undone three times: at once, from the new segment, and after a visit there and
  // back. The undo must work from each of these places and bring the shortened chapter back to the
  // screen with its last line.
  for (const visited of [[], ['Nobody sang.'], ['Nobody sang.', 'At dawn they rowed.']]) {
    // between two paragraphs, as a click there goes to the second
    const lastLine = (await rest.getByText('Nobody sang.').boundingBox())!
    await splitSegmentAt(page, () =>
      page.mouse.click(lastLine.x + 40, lastLine.y - 5, { button: 'right' }),
    )
    // toSpliced returns a new list, so `order` stays as it is for the comparison after the undo.
    // Index 3 lies between "At dawn they rowed." and "Flood".
    await expect.poll(chapters).toEqual(order.toSpliced(3, 0, 'Nobody sang.'))
    await rest.getByText('Nobody sang.').waitFor({ state: 'detached' })
    for (const name of visited) {
      await open(name)
      await text(page, name).waitFor()
    }
    await page.keyboard.press('Control+z')
    await rest.getByText('Nobody sang.').waitFor()
    await expect.poll(chapters).toEqual(order)
  }
})

test('a click in the other pane falls where it points, also just after words were typed', async () => {
  const { page, ids } = await openBook(['Ebb'], { isSplit: true })
  const lastLineOf = (pane: number) => text(page, 'Ebb').nth(pane).getByRole('paragraph').last()
  await lastLineOf(0).click()
  await page.keyboard.press('Control+a')
  await page.keyboard.type('Low water.')
  // Follows the typing at once, while the other pane may still be catching up. The click falls
  // behind the last word, so "Low water." and ".." together make "Low water..."
  await lastLineOf(1).click()
  await page.keyboard.type('..')
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain('"Low water..."')

  await lastLineOf(0).click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' @Ida')
  await page.getByRole('option', { name: /^Create/ }).click()
  // These words go into the search for a type, not into the text. No type is chosen, and the click
  // into the other pane gives the choice up.
  await page.getByPlaceholder('Search type...').pressSequentially('came by')
  await lastLineOf(1).click()
  await page.keyboard.press('End')
  await page.keyboard.type('.')
  // One quoted piece of text: the name and the words from the abandoned search stay as plain text,
  // with no mention made of them, and the full stop follows.
  const wanted = '"Low water... @Ida came by."'
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain(wanted)
})

test('who changes panes in mid-sentence goes on in the same text', async () => {
  const { page, ids } = await openBook(['Ebb'], { isSplit: true })
  const panes = page.locator('section.pane')
  const wanted = ['Ebb.', 'Left.', 'Right.', 'Left again.', 'Right again.'].join(' ')
  // Even positions go to the left pane and odd ones to the right, so every sentence has to follow
  // one that was typed in the other pane.
  for (const [at, sentence] of ['Left.', 'Right.', 'Left again.', 'Right again.'].entries()) {
    await panes
      .nth(at % 2)
      .getByRole('paragraph')
      .last()
      .click()
    await page.keyboard.press('Control+End')
    await page.keyboard.type(` ${sentence}`)
  }
  await expect.poll(() => storedText(page, ids[0]!), PATIENTLY).toContain(`"${wanted}"`)
  for (const pane of await panes.all()) await pane.getByText(wanted, { exact: true }).waitFor()
})

test('the hint on an empty line keeps off the next paragraph in a narrow pane', async () => {
  const { page } = await openBook(['Ebb'], { isSplit: true })
  // Half of this width is left for a pane, narrow enough for a long hint to need more than one
  // line.
  await page.setViewportSize({ width: 1000, height: 700 })
  const lines = text(page, 'Ebb').first().getByRole('paragraph')
  await lines.first().click()
  await page.keyboard.press('Home')
  // At the start of the line, Enter leaves an empty paragraph above the text, and the arrow key
  // brings the caret into it, where the hint shows.
  await page.keyboard.press('Enter')
  await page.keyboard.press('ArrowUp')
  const hint = lines.and(page.locator('.is-empty'))
  // A difference above 0 would mean that the hint is taller than its line and reaches into the
  // next paragraph.
  expect(await hint.evaluate(line => line.scrollHeight - line.clientHeight)).toBe(0)
})

test('selected words go with the pointer, however fast that leaves them', async () => {
  const { page } = await openBook(['Ebb'])
  const lines = text(page, 'Ebb').getByRole('paragraph')
  await lines.click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type('\nLow ')
  await page.keyboard.press('Shift+Home')
  await lines.last().hover({ position: { x: 10, y: 10 } })
  await page.mouse.down()
  const { x, y, height } = (await lines.first().boundingBox())!
  // A single jump, so the pointer is away from the selected words with its first movement. The
  // steps after it lead to the very start of the first line, where "Low " drops in front of "Ebb."
  await page.mouse.move(x + 40, y + height / 2)
  await page.mouse.move(x + 1, y + height / 2, { steps: 5 })
  await page.mouse.up()
  await lines.first().getByText('Low Ebb.').waitFor()
})

test('a selection goes on past the edge of the page, also while the pointer rests there', async () => {
  const { page } = await openBook(['Ebb'])
  const lines = text(page, 'Ebb').getByRole('paragraph')
  await lines.click()
  await page.keyboard.press('Control+End')
  // Sixty line breaks push the first line out of the window above, so its top is negative before
  // the drag.
  await page.keyboard.type(`${'\n'.repeat(60)}Low water.`)
  await lines.last().hover({ position: { x: 20, y: 10 } })
  await page.mouse.down()
  await page.mouse.move(600, 10, { steps: 5 })
  const top = async () => (await lines.first().boundingBox())!.y
  // The pointer no longer moves here. The first line can come into view only if the page keeps
  // scrolling while the button is held.
  await expect.poll(top, PATIENTLY).toBeGreaterThan(0)
  await page.mouse.up()
})

test('words that are dragged into the search stay in the text, and are found there', async () => {
  const { page } = await openBook(['The bell rang'])
  const line = text(page, 'The bell rang').getByText('The bell rang.')
  await page.locator('main').getByRole('button', { name: 'Search this text' }).click()
  const search = page.getByRole('textbox', { name: 'Search...' })
  await line.click({ clickCount: 3 })
  await line.hover({ position: { x: 20, y: 10 } })
  await page.mouse.down()
  const { x, y, height } = (await search.boundingBox())!
  await page.mouse.move(x + 20, y + height / 2, { steps: 5 })
  await page.mouse.up()
  // The drop must copy the words. Were they moved, the text would have nothing left to find; the
  // title lacks the full stop and does not match, so the counter shows 1/1.
  await expect.poll(() => search.inputValue()).toBe('The bell rang.')
  await page.getByText('1/1', { exact: true }).waitFor()
})

test('the button beside a speech leaves the caret in its column, and the word of an input method whole', async () => {
  const { program, page } = await openBook(['Ebb'])
  const lines = text(page, 'Ebb').getByRole('paragraph')
  const { keyboard } = page
  await lines.click()
  await keyboard.press('Control+End')
  await keyboard.type('\n— Who?\nNobody answered')
  // Goes from the end of a long line to a shorter speech, where the button appears. On the way
  // down the caret must return to its earlier column, so that the full stop lands behind
  // "answered".
  await keyboard.press('ArrowUp')
  const button = page.getByRole('button', { name: 'Add dialogue speaker' })
  await button.waitFor()
  await keyboard.press('ArrowDown')
  await keyboard.type('.')
  await lines.getByText('Nobody answered.', { exact: true }).waitFor()

  const devtools = await program.devtools(page)
  const compose = async () => {
    // Acts as an input method does: the composed text grows from one character to two, with the
    // caret at its end, and is then replaced by the finished word.
    for (const text of ['と', 'とう']) {
      const selectionStart = text.length
      const composed = { text, selectionStart, selectionEnd: selectionStart }
      await devtools.send('Input.imeSetComposition', composed)
    }
    await devtools.send('Input.insertText', { text: '東' })
  }
  // Leads from the third line to the place behind "— " in the second, two characters from its
  // start.
  for (const key of ['ArrowUp', 'Home', 'ArrowRight', 'ArrowRight']) await keyboard.press(key)
  await button.waitFor()
  await compose()
  await lines.getByText('— 東Who?', { exact: true }).waitFor()
  await keyboard.press('Home')
  // This time the pointer brings the button up while the caret stands at the start of the line,
  // and the composed word must still stay in one piece.
  await lines.getByText('Who?').hover()
  await button.waitFor()
  await compose()
  await lines.getByText('東— 東Who?', { exact: true }).waitFor()
})

test('the button beside a speech is for the one with the caret, though the pointer passes another on its way', async () => {
  const { page, projectId } = await openBook(['Ebb'])
  await page.evaluate(id => window.api.createConcept(id, null, 'Ida'), projectId)
  const line = text(page, 'Ebb').getByRole('paragraph')
  await line.click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(' “Well,” said she, “I stay.”')
  for (let steps = 0; steps < 22; steps++) await page.keyboard.press('ArrowLeft')
  const button = page.getByRole('button', { name: 'Add dialogue speaker' })
  const { x, y, width, height } = (await button.boundingBox())!
  await line.hover({ position: { x: 5, y: 10 } })
  // Sixty small steps let the pointer touch whatever lies between the start of the line and the
  // button, which must not be handed to another speech on the way.
  await page.mouse.move(x + width / 2, y + height / 2, { steps: 60 })
  await page.mouse.down()
  await page.mouse.up()
  await page.getByPlaceholder('Search concepts…').fill('Ida')
  await page.getByRole('option', { name: 'Ida', exact: true }).click()
  await expect
    .poll(() => line.locator('[data-speaker-concept-id]').allTextContents(), PATIENTLY)
    .toEqual(['Well,'])
})
