/*
 * Drives the running program through its settings as a writer would, and checks what comes of it
 * both on the screen and in the stored project. A test opens a book, goes to one section of the
 * settings, acts there with mouse and keys, and waits for texts or states to show, since the page
 * answers later than the action returns. Where the screen alone would not prove the result, the
 * test asks `window.api` in the page, reads the saved file or starts the program again. Books made
 * by `openBook` are asked for as project 1, and their own first segment has to be left out or
 * counted when imported ones are compared.
 */
import '@pages/foundation/data/window-api'
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { richContentToPlainText } from '@shared/content/plain-text'
import { doc, paragraph, text } from '@shared/content/testing/documents'
import { expect, it } from 'vitest'
import { openBook, PATIENTLY } from './lib/open-book'
import { openSampleBook } from './lib/sample-book'
import { loadAnew } from './lib/sample-project'
import { chooseFiles, dropFiles, openSettings } from './lib/settings'
import { writeWordNovel } from './lib/word-novel'

/**
 * The base of the twenty pictures in the drop test, which adds one more byte to each so that no
 * two of them have the same content.
 */
const ONE_PIXEL = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

// Global search begins with Ctrl+P and New tab with Ctrl+T. The steps build on one another: search
// takes Ctrl+T, New tab takes the freed Ctrl+P, and New tab is then disabled and stays so. The
// split view gives the writer a text beside the settings to click into while a shortcut is being
// recorded.
it('changes a shortcut, and asks before two commands would share keys', async () => {
  const { program, page } = await openBook(['One'], { isSplit: true })
  const settings = await openSettings(page, 'commands')
  const search = settings.getByTestId('shortcut-search.open')
  const newTab = settings.getByTestId('shortcut-tab.new')
  const question = page.getByRole('alertdialog')
  const tabs = page.locator('.tab-strip .tab')

  const change = search.getByRole('button', { name: 'Change shortcut' })
  await change.click()
  // the writer has thought better of it, and goes on in the other pane
  await page.locator('.tiptap p').click()
  await page.keyboard.type(' Two.')
  await page.getByText('One. Two.').waitFor()
  // The typed words went into the text and not into the shortcut, so the click outside must have
  // ended the recording as well.
  await search.getByText('Press keys…').waitFor({ state: 'detached' })

  await change.click()
  // F5 is pressed while keys are awaited, yet the question that follows is about Ctrl+T. The
  // recording goes on past F5 and takes the next keys.
  await page.keyboard.press('F5')
  await page.keyboard.press('Control+t')
  await question.getByText('Ctrl+T is assigned to New tab. Reassign it?').waitFor()
  await question.getByRole('button', { name: 'Cancel' }).click()
  await question.waitFor({ state: 'detached' })
  // There is no new click on "Change shortcut" here. Cancelling the question returns to the
  // recording, which still waits for keys, so the same keys bring the question up again.
  await page.keyboard.press('Control+t')
  await question.getByRole('button', { name: 'Reassign' }).click()
  await newTab.getByText('Disabled').waitFor()

  // the two have changed places
  await newTab.getByRole('button', { name: 'Change shortcut' }).click()
  // No question is expected this time, because search gave Ctrl+P up when it took Ctrl+T. New tab
  // merely stops being disabled.
  await page.keyboard.press('Control+p')
  await newTab.getByText('Disabled').waitFor({ state: 'detached' })
  await newTab.getByRole('button', { name: 'Disable shortcut' }).click()

  // Enabling does not bring back the Ctrl+P chosen a moment ago, which no other command holds. The
  // question names global search, and that holds Ctrl+T, so it is the first shortcut of New tab
  // that is asked for again.
  await newTab.getByRole('button', { name: 'Enable shortcut' }).click()
  await question.getByText('is assigned to Open global search').waitFor()
  await question.getByRole('button', { name: 'Cancel' }).click()
  // Ctrl+T was pressed twice while keys were being recorded. One tab shows that neither press also
  // ran the command.
  expect(await tabs.count()).toBe(1)

  // A second start shows that the choices were stored and not just held by the page. After it
  // Ctrl+T has to open the search, seen by its combobox, and must leave the number of tabs at one.
  await program.closeWindow()
  await program.start()
  const reopened = await program.mainPage()
  await reopened.getByTestId('shortcut-tab.new').getByText('Disabled').waitFor()
  await reopened.keyboard.press('Control+t')
  await reopened.getByRole('dialog').getByRole('combobox').waitFor()
  expect(await reopened.locator('.tab-strip .tab').count()).toBe(1)
})

it('switches a module off, also for pages that are open, and changes nothing else of the project', async () => {
  const { page } = await openBook(['One'])
  const chronology = page.locator('[data-tutorial="chronology-nav"]')
  // With Control held the click opens Chronology in a tab of its own. That tab stays open behind
  // the settings and is visited again once the module is off.
  await chronology.click({ modifiers: ['Control'] })
  await page.getByRole('region', { name: 'Chronology' }).waitFor()
  const settings = await openSettings(page, 'modules')
  // The name is changed past the settings page, which may still hold the old one. If the switch
  // wrote back the whole project as the page knows it, "Renamed meanwhile" would be lost, and the
  // check of the name below would fail.
  await page.evaluate(() => window.api.updateProject({ id: 1, name: 'Renamed meanwhile' }))
  await settings.getByRole('switch', { name: /Timeline/ }).click()
  await chronology.waitFor({ state: 'detached' })
  const { projects } = await page.evaluate(() => window.api.getProjectById(1))
  expect(projects.name).toBe('Renamed meanwhile')
  // The way into Chronology is gone from the navigation, but its tab is still there. It has to
  // explain itself and offer the switch, and after that show the region again without being opened
  // anew.
  await page.locator('.tab-strip .tab', { hasText: 'Chronology' }).click()
  await page.getByText('Timeline & Chronology is switched off in this project').waitFor()
  await page.getByRole('button', { name: 'Switch on' }).click()
  await page.getByRole('region', { name: 'Chronology' }).waitFor()
})

// The novel comes with the chapters it was written from, so the import can be compared with them
// word for word. 150,000 words in 60 chapters are 2,500 words to a chapter on average.
it('imports a Word file of 150,000 words as 60 chapters, beside files that it cannot read', async () => {
  const { chapters, bytes } = await writeWordNovel()
  const { page } = await openBook(['One'])
  await page.getByRole('button', { name: 'Editor settings' }).click()
  await page.getByRole('button', { name: 'Bulk import' }).click()
  // Three kinds of file are chosen at once: a real document, one with the right ending whose
  // content is plain text and no zip archive, and a picture, which is no text at all. The two bad
  // ones must be reported without holding up the good one.
  await chooseFiles(page.getByRole('button', { name: 'Choose files' }), {
    'Novel.docx': bytes,
    'Torn.docx': 'no zip file',
    'Cover.png': '',
  })
  await page.getByText('60 segments · 150,000 words').waitFor()
  await page.getByText('This file could not be read.').waitFor()
  await page.getByText('Some files were left out.').first().waitFor()
  await page.getByRole('button', { name: 'Import', exact: true }).click()
  await page.getByText('Imported Novel.docx as 60 segments.').waitFor()

  const stored = await page.evaluate(async () => {
    const { segments } = await window.api.getProjectFiles(1)
    // The list is put in the order of its positions first, so the segment that the book was opened
    // with comes first and `slice(1)` drops it. Without the sort the wrong segment could be
    // dropped.
    const inOrder = segments.toSorted((a, b) => a.position! - b.position!).slice(1)
    // The contents are asked for one by one by id. `Promise.all` gives the answers in the order of
    // the ids, whichever arrives first, so the order of the chapters survives.
    return Promise.all(inOrder.map(({ id }) => window.api.getSegmentById(id)))
  })
  const read = stored.map(({ name, description }) => ({
    title: name,
    paragraphs: richContentToPlainText(description, 'asWritten', { blockSeparator: '\n' }).split(
      '\n',
    ),
  }))
  expect(read).toEqual(chapters)
})

// Long and tiny chapters take turns, so a tiny one that is quicker to store could overtake the
// long one before it. The names, sorted by position, would then be out of order.
it('keeps the chapters of a file in their order, however long they are, with as many words as it announced', async () => {
  const { page } = await openBook(['One'])
  await openSettings(page, 'import')
  // of 200,000 and 300,000 letters: where the way to the main process changes
  const chapters = [39_000, 1, 50_000, 1, 70_000, 1].map(
    (count, at) => `# Chapter ${at + 1}\n\n${'tide '.repeat(count)}at 9 a.m.`,
  )
  await chooseFiles(page.getByText('Choose files'), { 'Uneven.md': chapters.join('\n\n') })
  await page.getByText('6 segments · 159,021 words').waitFor()
  await page.getByRole('button', { name: 'Import', exact: true }).click()
  await page.getByText('Imported Uneven.md as 6 segments.').waitFor()
  const { segments } = await page.evaluate(() => window.api.getProjectFiles(1))
  const names = segments.toSorted((a, b) => a.position! - b.position!).map(({ name }) => name)
  expect(names.slice(1)).toEqual(chapters.map((_, at) => `Chapter ${at + 1}`))
  const wordsOfOne = 1
  // The total is of the whole project, so the one word of the segment that was there before is
  // added to the number announced for the file.
  expect(await page.evaluate(() => window.api.getProjectTotalWordCount(1))).toBe(
    159_021 + wordsOfOne,
  )
})

it('takes files dropped where a notice covers the field, keeps their order, and the list for later', async () => {
  const { program, page } = await openBook(['One'])
  await openSettings(page, 'import')
  // A file in the old format brings up a notice with advice, and it is this notice that lies over
  // the field for the drop below.
  await chooseFiles(page.getByText('Choose files'), { 'Old.doc': '' })
  const notices = page.getByRole('region', { name: 'Notifications' })
  const notice = (await notices.getByText('save them as .docx').boundingBox())!
  const field = page.getByRole('region', { name: 'Drop Word, Markdown or text files here' })
  // The point is 30 pixels in from the left edge of the field and at half the height of the
  // notice. With a notice at y 600 that is 40 high, it lies at y 620.
  const place = { x: (await field.boundingBox())!.x + 30, y: notice.y + notice.height / 2 }
  // Guards the test itself: if the notice ended to the left of this point, the files would fall on
  // the bare field and the test would show nothing about notices.
  expect(place.x).toBeLessThan(notice.x + notice.width)

  // pictures take a while to be stored
  const pictures = Array.from({ length: 20 }, (_, at) => {
    // The number of the picture, 0 to 19, is put behind the pixel as a single byte, so each of the
    // twenty is stored as a picture of its own.
    const bytes = Buffer.concat([ONE_PIXEL, Buffer.from([at])])
    return `![](data:image/png;base64,${bytes.toString('base64')})`
  })
  const texts = { Ebb: pictures.join('\n\n'), Flood: 'Two.', Neap: 'Three.' }
  const files = Object.entries(texts).map(([name, text]) => {
    const path = join(program.workspace, `${name}.md`)
    writeFileSync(path, text)
    return path
  })
  await dropFiles(program, page, place, files)
  // One click for each file, on whichever Import button is first by then. The loop does not wait
  // for an import to end, so the quick "Flood" and "Neap" are asked for while "Ebb" may still be
  // storing its pictures. Their positions must follow the order of the files all the same.
  for (const _ of files)
    await page.getByRole('button', { name: 'Import', exact: true }).first().click()
  await expect.poll(() => page.locator('li[data-status=imported]').count(), PATIENTLY).toBe(3)
  const { segments } = await page.evaluate(() => window.api.getProjectFiles(1))
  const names = segments.toSorted((a, b) => a.position! - b.position!).map(({ name }) => name)
  expect(names).toEqual(['One', 'Ebb', 'Flood', 'Neap'])

  // Going to another section and back takes the import page away and builds it again. The three
  // finished entries must still be listed there.
  await openSettings(page, 'tags')
  await openSettings(page, 'import')
  await expect.poll(() => page.locator('li[data-status=imported]').count()).toBe(3)
})

it('edits, renames and deletes a saved block, and manages the links of the texts', async () => {
  // Lets the test ask through `getCapturedExternalLinks` which addresses were followed from the
  // page.
  const environment = { LARKSPINE_E2E_CAPTURE_EXTERNAL_LINKS: '1' }
  const { page } = await openBook(['One'], { environment })
  const contentJson = doc(paragraph(text('Dear sir')))
  // The function runs in the page, where variables of the test cannot be reached. The block's
  // content is therefore handed over as an argument, while the segment with the link is put
  // together inside.
  await page.evaluate(async contentJson => {
    await window.api.createProjectBlock({
      projectId: 1,
      name: 'Letter',
      contentJson,
      previewText: 'Dear sir',
    })
    const marks = [{ type: 'link', attrs: { href: 'https://tides.example/' } }]
    const content = [{ type: 'paragraph', content: [{ type: 'text', text: 'Tides', marks }] }]
    await window.api.importSegment({
      projectId: 1,
      name: 'Two',
      description: { type: 'doc', content },
    })
  }, contentJson)
  const dialog = page.getByRole('dialog')
  const confirmDeletion = () =>
    page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()

  const settings = await openSettings(page, 'blocks')
  await settings.getByRole('article').click()
  await dialog.getByText('Dear sir').click()
  // The click puts the caret wherever it happened to land in "Dear sir". End moves it behind the
  // last letter, so that the words typed next continue the sentence.
  await page.keyboard.press('End')
  await page.keyboard.type(' or madam')
  // There is no button for saving: closing the dialog is enough for the changed text to appear in
  // the preview.
  await dialog.getByRole('button', { name: 'Close' }).click()
  await settings.getByText('Dear sir or madam').waitFor()
  await settings.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Rename' }).click()
  await dialog.getByRole('textbox', { name: 'Name' }).fill(' Greeting ')
  await page.keyboard.press('Enter')
  await settings.getByRole('heading', { name: 'Greeting' }).waitFor()
  await settings.getByRole('button', { name: 'Add to favourites: Greeting' }).click()
  await settings.getByRole('button', { name: 'Remove from favourites: Greeting' }).waitFor()
  await settings.getByRole('button', { name: 'More actions' }).click()
  await page.getByRole('menuitem', { name: 'Delete' }).click()
  await confirmDeletion()
  await settings.getByText('are kept here').waitFor()

  await openSettings(page, 'external-links')
  await settings.getByRole('button', { name: 'Edit' }).click()
  // Counted from zero, so this is the second text field of the dialog.
  const address = dialog.getByRole('textbox').nth(1)
  await address.fill('http://moon.example')
  await address.press('Enter')
  // The refusal leaves the dialog open with its field, so the address can be corrected in place.
  await dialog.getByText('External links must use https').waitFor()
  await address.fill('https://moon.example')
  await address.press('Enter')
  // The address was typed without a slash at its end and is shown with one, so it is brought into
  // its standard form when it is saved. The address that is followed must have the same form.
  await settings.getByRole('link', { name: 'https://moon.example/' }).click()
  // The click returns before the address has been noted, so the list is asked for until it holds
  // exactly this one entry.
  await expect
    .poll(() => page.evaluate(() => window.api.getCapturedExternalLinks()), PATIENTLY)
    .toEqual(['https://moon.example/'])
  await settings.getByRole('button', { name: 'Edit' }).click()
  const note = dialog.getByPlaceholder('Optional research note')
  await note.fill('Seen at ebb')
  // neither takes the dialog away, with what is written there
  await page.mouse.click(2, 2)
  await page.keyboard.press('Control+t')
  expect(await note.inputValue()).toBe('Seen at ebb')
  await loadAnew(page)
  // After the page is loaded anew the dialog is gone, but the unsaved note comes back in a toast
  // from which it can be copied.
  await page.locator('.toast', { hasText: 'Seen at ebb' }).getByText('Copy').waitFor()
  // `settings` was made before the page was loaded anew and still works, because a Playwright
  // locator looks for its element afresh at each use.
  await settings.getByRole('button', { name: 'Delete external link' }).click()
  await confirmDeletion()
  await settings.getByText('are gathered here').waitFor()
})

it('leads the keyboard from the button for sync into the settings', async () => {
  const { page } = await openBook(['One'])
  // `press` puts the focus on the button first and then sends the key, so the whole way is gone
  // without a pointer. At its end the focus must rest on the main area, or the next Tab would
  // start from somewhere else.
  await page.getByTestId('connectivity-status').press('Enter')
  await page.getByRole('button', { name: 'Set up sync' }).press('Enter')
  await page.getByTestId('sync-enabled').waitFor()
  await page.locator('main:focus').waitFor({ timeout: 10_000 })
})

it('exports and clears the log, and unfolds a licence only on request', async () => {
  const { page, savedFiles } = await openSampleBook('/settings/licenses')
  await page.getByRole('button', { name: /^Spellcheck language/ }).click()
  await page.getByRole('menuitemcheckbox', { name: 'Check spelling' }).click()
  // Waits until the menu shows the box as cleared. The report exported below has to contain this
  // same state as `storedEnabled: false`.
  await page.getByRole('menuitemcheckbox', { checked: false }).waitFor()
  await page.keyboard.press('Escape')
  // An error written to the console of the page has to reach the program's log: first the list on
  // the screen, then the exported report.
  await page.evaluate(() => console.error('The inkwell is dry'))
  const settings = await openSettings(page, 'debug')
  await settings.getByText('The inkwell is dry').waitFor()
  await settings.getByRole('button', { name: 'Export' }).click()
  await page.getByText(`Saved to ${savedFiles}`).waitFor()
  // The first file in the folder is taken for the report, which relies on nothing else having been
  // saved there in this test.
  const [report] = readdirSync(savedFiles)
  expect(JSON.parse(readFileSync(join(savedFiles, report!), 'utf8'))).toMatchObject({
    spellcheck_diagnostics: { storedEnabled: false },
    database_diagnostics: { user_database: { status: 'ok' } },
    logs: expect.arrayContaining([expect.objectContaining({ message: 'The inkwell is dry' })]),
  })
  await settings.getByRole('button', { name: 'Clear' }).click()
  await settings.getByText('Nothing has been logged.').waitFor()

  await openSettings(page, 'licenses')
  const summary = settings.getByText('Read the licence: Lora · SIL OFL 1.1')
  await summary.click()
  await settings.getByText('The Lora Project Authors').waitFor()
  // The second click folds the licence again, and its text then has to leave the page altogether
  // and not merely be hidden.
  await summary.click()
  await settings.locator('pre').waitFor({ state: 'detached' })
})
