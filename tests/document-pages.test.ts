/*
 * Drives the running program through its page and checks what happens to chapters and folder
 * descriptions on screen and in storage. The tests share one program, and each begins with
 * openBook, which makes a new project through window.api, so texts from earlier tests do not get
 * in the way. What a chapter has stored is read back with the stored helper and compared as JSON
 * text. To catch the moments between a request and its answer, some tests pause the program, and
 * to make a save fail they add a trigger over a second database connection. A pause or a broad
 * trigger has to be undone before the saves that follow can succeed.
 */
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { Document, FootnoteReferenceRun, ImageRun, Packer, Paragraph, TextRun } from 'docx'
import type { Page } from 'playwright-core'
import { describe, expect, onTestFinished, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { oneNotice } from './lib/notices'
import { PATIENTLY } from './lib/open-book'
import { openTabs } from './lib/sample-project'
import { shareProgram } from './lib/start-program'

const program = shareProgram()

const ONE_PIXEL =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

type Opened = { readonly page?: 'segments' | 'folders'; readonly isSplit?: boolean }

/** A book of its own with the chapters Ebb and Flood, and a folder; Ebb or the folder is open, or open twice. */
async function openBook({ page: kind = 'segments', isSplit = false }: Opened = {}) {
  const page = await program().mainPage()
  await page.getByRole('main').waitFor()
  const book = await page.evaluate(async () => {
    const { id: projectId, uuid } = await window.api.createProject(null)
    const { id: folderId } = await window.api.createFolder(projectId)
    const ids: number[] = []
    // The chapters are imported one after the other, so ids[0] is Ebb, the one that is opened.
    // Each text is the name with a full stop, which lets a test tell the text "Flood." from the
    // title "Flood".
    for (const name of ['Ebb', 'Flood']) {
      const content = [{ type: 'paragraph', content: [{ type: 'text', text: `${name}.` }] }]
      const description = { type: 'doc', content } as const
      ids.push((await window.api.importSegment({ projectId, name, description })).id)
    }
    // These keys must be set before openTabs runs. The id is kept as bare digits but the uuid as
    // JSON, with its quotes.
    localStorage.setItem('currentProjectId', String(projectId))
    localStorage.setItem('currentProjectUuid', JSON.stringify(uuid))
    localStorage.setItem(
      `folderPageStates:${uuid}`,
      JSON.stringify({ [folderId]: { state: 'open' } }),
    )
    return { uuid, folderId, id: ids[0]! }
  })
  // The kind doubles as the first part of the path, so a folder with id 7 gives /folders/7. Both
  // sides of a split get this same pane, which is why the text is then open twice.
  const url = `/${kind}/${kind === 'folders' ? book.folderId : book.id}`
  const pane = { url, name: url }
  const workspaceLayout = isSplit && { mode: 'split', left: pane, right: pane }
  await openTabs(page, book.uuid, [url], { workspaceLayout })
  return { ...book, page }
}

/**
 * The page that is returned belongs to the new window. Locators made from the earlier page are of
 * no use after this, so callers go on with the result.
 */
async function restart() {
  await program().closeWindow()
  await program().start()
  return program().mainPage()
}

/**
 * A second connection to the file that the program itself works on. A trigger is part of the
 * schema in that file, so one created here also acts on the program's writes, and it outlasts this
 * connection unless it is dropped. It has to be called inside a running test, because
 * onTestFinished closes the connection.
 */
function openDatabase() {
  const path = join(program().workspace, appDirectoryName, WORKSPACE_DB_FILE)
  const database = openSqliteDatabase(path)
  onTestFinished(() => void database.close())
  return database
}

/**
 * Gives the description as one JSON string, so a test can look for words and for structure alike:
 * a closing quote after the words shows that their text node ends there.
 */
const stored = (page: Page, id: number) =>
  page.evaluate(async id => JSON.stringify((await window.api.getSegmentById(id)).description), id)

/**
 * The exact match keeps a short name such as "Create" from also finding buttons whose names merely
 * contain it.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const notice = (page: Page, words: string) =>
  page.getByRole('region', { name: 'Notifications' }).getByText(words)

/**
 * The click gives the editor the focus but lands somewhere in the paragraph, so Control+End then
 * moves the caret to the end. A "\n" in the words is typed as Enter and starts a new paragraph,
 * and empty words just place the caret.
 */
async function typeAtEnd(page: Page, words: string, text = page.locator('.tiptap')) {
  await text.getByRole('paragraph').last().click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type(words)
}

test('in zen mode the chapters and the inspector wait at the edges, and any other page has its sidebar again', async () => {
  const { page } = await openBook()
  const tabs = page.locator('.shell-header')
  await button(page, 'Enter zen mode').click()
  await tabs.waitFor({ state: 'hidden' })

  // Three pixels from the left edge is near enough to bring in the chapters.
  await page.mouse.move(3, 300)
  await page.locator('.slide-in[data-state="open"]').waitFor()
  await page.getByRole('treeitem', { name: 'Flood', exact: true }).click()
  await page.getByText('Flood.').waitFor()
  await page.keyboard.press('Escape')
  // A closed panel stays in the document out of sight, so the wait asks for "attached"; the
  // default waits for something visible and would time out.
  await page
    .locator('.slide-in[data-side="left"][data-state="closed"]')
    .waitFor({ state: 'attached' })
  await page.locator('.tiptap:focus').waitFor()

  const inspector = page.locator('.slide-in[data-side="right"]')
  // Here the focus alone opens the panel, without the pointer, and Tab, which carries the focus
  // out of it, closes it again.
  await inspector.getByRole('button', { name: 'Hide sections' }).focus()
  await inspector.and(page.locator('[data-state="open"]')).waitFor({ state: 'attached' })
  await page.keyboard.press('Tab')
  await inspector.and(page.locator('[data-state="closed"]')).waitFor({ state: 'attached' })

  // The header comes back on the new page although zen mode was not ended: after Control+1 the
  // first tab still offers the button to exit.
  await page.keyboard.press('Control+t')
  await tabs.waitFor()
  await page.keyboard.press('Control+1')
  await button(page, 'Exit zen mode').click()
  await tabs.waitFor()
})

test('an inspector that lies over the text opens in its own pane only, and Escape in the text closes it', async () => {
  const { page } = await openBook({ isSplit: true })
  // A locator is looked up anew at each use, so this one follows whichever pane is active at that
  // moment.
  const pane = page.locator('.pane[data-active]')
  await pane.getByRole('button', { name: 'Show or hide the inspector' }).click()
  const inspector = pane.getByRole('complementary', { name: 'Inspector' })
  await inspector.and(page.locator('[data-placement="overlay"][data-state="open"]')).waitFor()
  // Counts over both panes, which show the same chapter. count() does not wait, so the wait above
  // has to come first.
  expect(await page.locator('.inspector-panel[data-state="open"]').count()).toBe(1)
  await pane.locator('.tiptap').focus()
  await page.keyboard.press('Escape')
  await inspector.and(page.locator('[data-state="closed"]')).waitFor({ state: 'attached' })
  await pane.locator('.tiptap:focus').waitFor()
})

test('an inspector that lies over the text stays behind with its chapter', async () => {
  const { page } = await openBook({ isSplit: true })
  const pane = page.locator('.pane[data-active]')
  await pane.getByRole('button', { name: 'Show or hide the inspector' }).click()
  const open = pane.locator('.inspector-panel[data-placement="overlay"][data-state="open"]')
  await open.waitFor()
  // The way back to Ebb matters as much as the way to Flood: the inspector that was open over Ebb
  // must not reappear with it. The new text is awaited before the count, which would otherwise
  // look at the page before the change.
  for (const name of ['Flood', 'Ebb']) {
    await page.getByRole('treeitem', { name, exact: true }).click()
    await pane.locator('.tiptap').getByText(`${name}.`).waitFor()
    expect(await open.count()).toBe(0)
  }
})

test('a press on the text below an inspector leads into it, also from the other pane', async () => {
  const { page } = await openBook({ isSplit: true })
  // Chosen by position and not by data-active, because the click in the last pane makes that one
  // active before the backdrop is pressed.
  const pane = page.locator('.pane').first()
  await pane.getByRole('button', { name: 'Show or hide the inspector' }).click()
  const below = pane.locator('.inspector-backdrop')
  await below.waitFor()
  await page.locator('.pane').last().getByRole('paragraph').first().click()
  // Pressed near the left edge, since a click without a position goes to the middle, where the
  // inspector may lie on top.
  await below.click({ position: { x: 10, y: 200 } })
  await pane.locator('.tiptap:focus').waitFor()
})

test('the keys that open the inspector over the text lead into it, and Escape back to its button', async () => {
  const { page } = await openBook({ isSplit: true })
  const pane = page.locator('.pane[data-active]')
  const toggle = pane.getByRole('button', { name: 'Show or hide the inspector' })
  // Opened with Enter and not with a click, so the focus is expected to move into the inspector.
  // Escape from inside then returns it to this button, whereas Escape pressed in the text leaves
  // it in the text.
  await toggle.press('Enter')
  await pane.locator('[data-placement="overlay"] .inspector-content:focus').waitFor()
  const tab = pane.getByRole('complementary').getByRole('tab', { selected: true })
  await tab.waitFor()
  await page.keyboard.press('Tab')
  await tab.and(page.locator(':focus')).waitFor()
  await page.keyboard.press('Escape')
  await toggle.and(page.locator(':focus')).waitFor()
})

// Two ways to leave a page too little room for an inspector at its side: one page in a window of
// 800, or two panes in 1280, which have at most 640 each.
test.each([
  { isSplit: false, width: 800 },
  { isSplit: true, width: 1280 },
])(
  'the shortcut of the inspector leads from the text into an overlay and back: %o',
  async ({ isSplit, width }) => {
    const { page } = await openBook({ isSplit })
    await page.setViewportSize({ width, height: 720 })
    await page.locator('.tiptap').first().focus()
    await page.keyboard.press('Control+Shift+S')
    await page.locator('[data-placement="overlay"] .inspector-content:focus').waitFor()
    await page.keyboard.press('Control+Shift+S')
    await page.locator('.tiptap:focus').waitFor()
  },
)

test('a rename that fails takes the title back, and nothing that was typed meanwhile', async () => {
  const { page, id } = await openBook()
  // Refuses just the rename to Neap. The save of the typed words updates the chapter under its old
  // name and goes through.
  openDatabase().exec(
    "CREATE TRIGGER no_neap BEFORE UPDATE ON segments WHEN new.name = 'Neap' BEGIN SELECT RAISE(ABORT, 'no'); END",
  )
  const title = page.locator('.tiptap h1')
  await title.getByText('Ebb').waitFor()
  await page.getByRole('treeitem', { name: 'Ebb', exact: true }).press('F2')
  await page.locator('input:focus').waitFor()
  // the name is on its way until the program runs again
  program().pause()
  // Resumes even when a step below fails, or the shared program would stay paused for the tests
  // that follow.
  onTestFinished(() => void program().resume())
  await page.locator('input:focus').fill('Neap')
  await page.keyboard.press('Enter')
  // The new title is shown before the program has answered. The words are typed in that gap, so
  // the refusal arrives when the page already holds a newer text.
  await title.getByText('Neap').waitFor()
  await typeAtEnd(page, ' Typed.')
  program().resume()
  await title.getByText('Ebb').waitFor()
  // Both halves count: the words typed during the rename are kept, and they reach storage after
  // the title has gone back to Ebb.
  await expect.poll(() => stored(page, id), PATIENTLY).toContain('Ebb. Typed.')
  // the refused name waits in its field, and would be asked about when the window closes
  await page.locator('.row-name-field').press('Escape')
})

test('the colour of a page shows on the branch that is open, and can be taken away', async () => {
  const { page } = await openBook()
  await page
    .getByTestId('page-topbar')
    .getByRole('button', { name: /branch/i })
    .click()
  await page.getByRole('menuitem', { name: 'New branch' }).click()
  await page.getByRole('dialog').getByRole('textbox').fill('Other')
  await page.keyboard.press('Enter')
  await page.getByTestId('page-topbar').getByText('Other').waitFor()

  // The colour typed below as 3388aa is 51, 136 and 170 in decimal, and the page shows it at a
  // quarter of its strength.
  const tinted = page.locator('.editor-scroller[style*="rgba(51, 136, 170, 0.25)"]')
  await button(page, 'Editor settings').click()
  await button(page, 'Background colour').click()
  await page.getByRole('textbox', { name: 'Hex colour' }).fill('3388aa')
  await page.keyboard.press('Enter')
  await tinted.waitFor()
  await button(page, 'Background colour').click()
  await button(page, 'Back to default').click()
  // The scroller itself stays on the page. It is the style that no longer matches, and the locator
  // then finds nothing.
  await tinted.waitFor({ state: 'detached' })
})

test('a switch is set by a press on its words that slips over a letter', async () => {
  const { page } = await openBook()
  await button(page, 'Editor settings').click()
  const references = page.getByRole('switch', { name: 'Show references and backlinks' })
  const { x, y } = (await page.getByText('Show references and backlinks').boundingBox())!
  const states = []
  // Each press starts 0, 6, 12 or 18 pixels into the words and slips 3 to the right and 1 down
  // before it is let go. The switch starts on, so four presses that count once each give off, on,
  // off, on; one that was lost or counted twice would break the row.
  for (const letter of [0, 6, 12, 18]) {
    await page.mouse.move(x + letter, y + 8)
    await page.mouse.down()
    await page.mouse.move(x + letter + 3, y + 9, { steps: 3 })
    await page.mouse.up()
    states.push(await references.isChecked())
  }
  expect(states).toEqual([false, true, false, true])
})

describe('a split', () => {
  // Shift+Home selects back from the caret to the start of its line, so the caret must already
  // stand at the end of the line to be split off. The callback runs when the name field is ready
  // but before Enter starts the split.
  async function splitOffLastLine(page: Page, meanwhile: () => unknown) {
    await page.keyboard.press('Shift+Home')
    await button(page, 'Create').click()
    await page.getByText('Create segment from selection').click()
    const name = page.getByRole('textbox', { name: 'Segment name' })
    await name.waitFor()
    await meanwhile()
    await name.press('Enter')
  }

  test('keeps the keys that come while it runs, and is followed by saves without a conflict', async () => {
    const { page, id } = await openBook()
    await typeAtEnd(page, '\nThe long night')
    // The second line has to be stored before the program is paused, so that its save is not still
    // under way when the split begins.
    await expect.poll(() => stored(page, id), PATIENTLY).toContain('The long night')
    onTestFinished(() => void program().resume())
    await splitOffLastLine(page, () => program().pause())
    await page.locator('.tiptap[contenteditable="false"]').waitFor()
    // Typed while the editor is locked for the split. It must turn up in the text afterwards,
    // ahead of the words typed next, which makes "x begins." with nothing behind it.
    await page.keyboard.type('x')
    program().resume()
    await notice(page, 'Segment split').waitFor()
    await page.locator('.tiptap:focus').waitFor()
    await page.keyboard.type(' begins.')
    await expect.poll(() => stored(page, id), PATIENTLY).toContain('x begins."')
  })

  test('of a text that was changed elsewhere is refused, and brings the newer text', async () => {
    const { page, id } = await openBook()
    // Types nothing and only sets the caret, so the line that gets selected is "Ebb." itself.
    await typeAtEnd(page, '')
    await splitOffLastLine(page, () =>
      page.evaluate(async id => {
        // Saves over the head it has just read but under a new session id, as another editor
        // would. The page still holds the older text when Enter asks for the split.
        const { description, branchId, headId } = await window.api.getSegmentById(id)
        const changed = JSON.parse(JSON.stringify(description).replace('Ebb.', 'Elsewhere.'))
        const documentBase = { branchId, headId, editorSessionId: crypto.randomUUID() }
        await window.api.updateSegmentContent(id, changed, undefined, { documentBase })
      }, id),
    )
    await notice(page, 'so it was not split').waitFor()
    await button(page, 'Editor settings').click()
    await page.locator('.tiptap').getByText('Elsewhere.').waitFor()
  })
})

describe('an import', () => {
  async function importWord(page: Page, buffer: Buffer) {
    // Not awaited here: the wait must be set up before the click, or the event could pass
    // unnoticed, and awaiting it now would block the click that causes it.
    const chooser = page.waitForEvent('filechooser')
    await button(page, 'Import from Word (.docx)').click()
    await (await chooser).setFiles({ name: 'draft.docx', mimeType: 'application/zip', buffer })
  }

  // Two paragraphs: underlined words with a reference to footnote 1, and a picture. The number in
  // the reference has to match the key under footnotes.
  const writeDraft = () => {
    const data = Buffer.from(ONE_PIXEL, 'base64')
    const picture = new ImageRun({ type: 'png', data, transformation: { width: 9, height: 9 } })
    const words = [new TextRun({ text: 'Low water', underline: {} }), new FootnoteReferenceRun(1)]
    return Packer.toBuffer(
      new Document({
        footnotes: { 1: { children: [new Paragraph('At six.')] } },
        sections: [{ children: [words, [picture]].map(children => new Paragraph({ children })) }],
      }),
    )
  }

  test('brings a Word file with its pictures, leaves out a broken one, and can be undone', async () => {
    const { page, id } = await openBook()
    const draft = await writeDraft()
    await button(page, 'Editor settings').click()
    expect(await findSeriousFaults(page, '[data-slot="popover-content"]')).toEqual([])
    // A .docx is a zip archive with its directory at the end, so the first 2,000 bytes cannot be
    // opened. The import fails before it asks whether to replace the text.
    await importWord(page, draft.subarray(0, 2_000))
    await notice(page, 'Failed to import Word document').waitFor()
    await notice(page, 'save it as .docx').waitFor()
    expect(await stored(page, id)).toContain('Ebb.')

    await importWord(page, draft)
    await button(page, 'Replace text').click()
    await notice(page, 'Word document imported successfully').waitFor()
    const imported = await stored(page, id)
    for (const part of ['"underline"', 'Low water', 'At six.', 'uploaded-image:']) {
      expect(imported).toContain(part)
    }
    // The old text is gone, the picture is kept as a reference and not as inline data, and no link
    // to a footnote anchor is left.
    expect(imported).not.toMatch(/Ebb\.|data:image|#footnote/)

    await button(page, 'Undo').click()
    await expect.poll(() => stored(page, id), PATIENTLY).toContain('Ebb.')
  })

  test('leaves what is typed after it in the new text, or in the old one when nothing was stored', async () => {
    const { page, id } = await openBook()
    const importDraft = async (next: string) => {
      await button(page, 'Editor settings').click()
      const chooser = page.waitForEvent('filechooser')
      await button(page, 'Import from Markdown (.md)').click()
      // an exported text begins with its title
      const buffer = Buffer.from('# Ebb\n\nTide.')
      const file = { name: 'draft.md', mimeType: 'text/markdown', buffer }
      await (await chooser).setFiles(file)
      await button(page, 'Replace text').waitFor()
      // Paused only once the question is on screen, since reading the file may need the program.
      // The answer and the typing then both fall into the time before anything is stored.
      program().pause()
      try {
        await button(page, 'Replace text').click()
        await page.keyboard.type(next)
      } finally {
        program().resume()
      }
    }
    const database = openDatabase()
    // Without a WHEN this refuses any update of a chapter, so it must be dropped before the second
    // import, which has to succeed.
    database.exec(
      "CREATE TRIGGER refuse BEFORE UPDATE ON segments BEGIN SELECT RAISE(ABORT, 'no'); END",
    )
    try {
      await importDraft('Low water. ')
      // Nothing was stored, so the old text stays and the typed words stand at its start.
      await page.locator('.tiptap').getByText('Low water. Ebb.').waitFor()
    } finally {
      database.exec('DROP TRIGGER refuse')
    }
    expect(await stored(page, id)).toContain('Ebb.')

    await importDraft(' High')
    await page.locator('.tiptap').getByText('Tide. High').waitFor()
    await page.keyboard.type(' water.')
    await expect.poll(() => stored(page, id), PATIENTLY).toContain('Tide. High water.')
    // The heading "# Ebb" repeats the chapter's title and is left out, so the text begins with
    // "Tide.".
    expect(await stored(page, id)).not.toContain('"heading"')
  })

  test('is refused by a text that was locked while the file was chosen', async () => {
    const { page, id } = await openBook()
    await button(page, 'Editor settings').click()
    // The chooser is opened before the lock. Afterwards the button is disabled, but the open
    // chooser can still hand over its file, so the refusal has to come when the file arrives.
    const chooser = page.waitForEvent('filechooser')
    await button(page, 'Import from Markdown (.md)').click()
    await page.getByText('Read only').click()
    await page.locator('.tiptap[contenteditable="false"]').waitFor()
    expect(await button(page, 'Import from Markdown (.md)').isDisabled()).toBe(true)
    const file = { name: 'draft.md', mimeType: 'text/markdown', buffer: Buffer.from('Other words') }
    await (await chooser).setFiles(file)
    await notice(page, 'Failed to import Markdown document').waitFor()
    expect(await stored(page, id)).toContain('Ebb.')
  })
})

describe('the description of a folder', () => {
  test('is tried again after a failure, and stored when the window closes at once', async () => {
    const { page } = await openBook({ page: 'folders' })
    const database = openDatabase()
    database.exec(
      "CREATE TRIGGER refuse BEFORE UPDATE ON folders BEGIN SELECT RAISE(ABORT, 'no'); END",
    )
    try {
      await typeAtEnd(page, 'Spring')
      await oneNotice(page).waitFor()
    } finally {
      database.exec('DROP TRIGGER refuse')
    }
    // The notice goes without another key being pressed, so the text was saved by a new attempt
    // and not by a later edit.
    await oneNotice(page).waitFor({ state: 'detached' })
    // No wait for a save follows. The window closes straight after the last key, and the words
    // must be there after the restart.
    await page.keyboard.type(' tides')
    await (await restart()).locator('.tiptap').getByText('Spring tides').waitFor()
  })

  test('lets its first word be selected beside the handle of the paragraph', async () => {
    const { page } = await openBook({ page: 'folders' })
    await typeAtEnd(page, 'Spring tides')
    // A point at the very start of the first word, close to where the handle appears. The handle
    // is awaited first, so the double click shows that it does not cover the word.
    const start = { position: { x: 4, y: 12 } }
    const words = page.locator('.tiptap p')
    await words.hover(start)
    await button(page, 'Click for options, drag to move').waitFor()
    await words.dblclick(start)
    await page.keyboard.type('Neap')
    await words.getByText('Neap tides').waitFor()
  })

  test('is one text in two panes', async () => {
    const { page } = await openBook({ page: 'folders', isSplit: true })
    const texts = page.locator('.tiptap')
    // The panes take turns: "One" on the left, " two" on the right, " three" on the left. A pane
    // that had not taken over the other's words would add to an older text, and the sentence would
    // not come out whole.
    for (const [at, word] of ['One', ' two', ' three'].entries()) {
      await typeAtEnd(page, word, texts.nth(at % 2))
    }
    await texts.last().getByText('One two three').waitFor()
    await (await restart()).locator('.tiptap').first().getByText('One two three').waitFor()
  })
})

test('a chapter that is carried into the folder on screen can be related from its page', async () => {
  const { page } = await openBook({ page: 'folders' })
  const add = button(page, 'Add Relationship')
  await add.waitFor()
  expect(await add.isDisabled()).toBe(true)

  await page.getByRole('treeitem', { name: 'Ebb' }).hover()
  await page.mouse.down()
  const folder = (await page.getByRole('treeitem').first().boundingBox())!
  // Moves in ten steps, because a drag is recognised by the moves on its way. The announcement is
  // awaited before the button is let go, so that the drop goes into the folder.
  await page.mouse.move(folder.x + 60, folder.y + folder.height / 2, { steps: 10 })
  await page.getByText('Into New Folder.').waitFor({ state: 'attached' })
  await page.mouse.up()
  await expect.poll(() => add.isDisabled()).toBe(false)
})
