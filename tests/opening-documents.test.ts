/*
 * Opens chapters by tree, by the search palette, by a mention and by a restart, and checks what
 * the writer then meets: the text at the right place, the caret in it, or a notice that the thing
 * is gone. Two tests close the program and change its database directly, to get states that the
 * pages would not produce, and then start it again. Others build their documents through
 * window.api, which takes the same JSON as the editor. Positions are measured on the screen and
 * polled, as text and pictures settle only after a chapter opens.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { navigationTexts } from '@content/english/navigation'
import { withSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, onTestFinished, test } from 'vitest'
import { deleteRow } from './lib/delete-row'
import { write } from './lib/keyboard'
import { openBook } from './lib/open-book'
import { loadAnew } from './lib/sample-project'

const MISSING = navigationTexts.navigation.pageNotFound

const chapter = (page: Page, name: string) => page.getByRole('treeitem', { name })
/**
 * A string in hasText matches any part of the paragraph and ignores case, so "petrel" also finds a
 * line with "Petrel".
 */
const line = (page: Page, words: string) => page.locator('.tiptap p', { hasText: words })

/**
 * Searches by words in the text and opens the result by keyboard. The option is awaited before
 * Enter, or the key could meet a list that does not have it yet. On return the line is shown,
 * though not necessarily scrolled into view.
 */
async function openAt(page: Page, words: string, name: RegExp) {
  await page.keyboard.press('Control+p')
  await page.getByRole('dialog').getByRole('combobox').fill(words)
  await page.getByRole('option', { name }).waitFor()
  await page.keyboard.press('Enter')
  await line(page, words).waitFor()
}

test('a trashed chapter is offered for restoring in the other pane too', async () => {
  const { page } = await openBook(['Ebb'], { isSplit: true })
  // Both editors must be there first, otherwise the count of 0 at the end would say nothing about
  // the second pane.
  await page.locator('.tiptap').nth(1).waitFor()
  await deleteRow(page, 'Ebb')
  await page.getByText('This segment is in the trash.').waitFor()
  await expect.poll(() => page.locator('.tiptap').count()).toBe(0)
})

test('a restored chapter takes what is typed as soon as it is opened again', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await deleteRow(page, 'Ebb')
  await page.getByText('“Ebb” moved to the trash').waitFor()
  await page.getByRole('region', { name: 'Study' }).waitFor()
  await page.getByRole('button', { name: 'Deleted' }).click()
  await page.getByRole('button', { name: 'Restore: Ebb' }).click()
  await page.getByText('Nothing in the trash').waitFor()
  await chapter(page, 'Ebb').click()
  // Typed right after the click, with no wait for the chapter to appear. No letter may get lost,
  // and the words must come before "Ebb."
  await write(page, 'At last, ')
  await line(page, 'At last, Ebb.').waitFor()
})

test('a name of somebody who was deleted for good says so', async () => {
  const { page } = await openBook(['Ebb'])
  await page.evaluate(async () => {
    const { id } = await window.api.createConcept(1, null, 'Mara')
    // The mention carries the name as it was when written, so it can still be shown when the
    // concept behind the id no longer exists.
    const attrs = { entityType: 'concept', entityId: id, labelSnapshot: 'Mara' }
    const content = [{ type: 'paragraph', content: [{ type: 'entityMention', attrs }] }]
    await window.api.importSegment({
      projectId: 1,
      name: 'Flood',
      description: { type: 'doc', content },
    })
    // First to the trash, then out of it for good. The chapter was imported before that and keeps
    // its mention.
    await window.api.deleteConcept(id)
    await window.api.permanentlyDeleteItem({ entityType: 'concept', id })
  })
  await page.keyboard.press('Control+p')
  await page.getByRole('dialog').getByRole('combobox').fill('Flood')
  await page.getByRole('option', { name: 'Flood' }).first().click()
  await page.locator('.mention').hover()
  // the preview says it, too, and moves its link until it does
  await page.getByText('This concept is no longer here').waitFor()
  await page.getByRole('link', { name: 'Go to', exact: true }).click()
  await page.locator('main').getByText('This concept is no longer here').waitFor()
})

test('a tab does not show a chapter of another book', async () => {
  const { program, page: first, ids } = await openBook(['Ebb'])
  await line(first, 'Ebb.').waitFor()
  const otherBook = await first.evaluate(async () => (await window.api.createProject(null)).id)
  await program.closeWindow()
  // With the window closed, the chapter is moved to the other book behind the program's back. The
  // tab from the last session still names it under the first book.
  withSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE), {}, database =>
    database.prepare('UPDATE segments SET project_id = ? WHERE id = ?').run(otherBook, ids[0]),
  )
  await program.start()
  await (await program.mainPage()).getByText(MISSING).waitFor()
})

test('each chapter opens where it was left, and Enter in tree or palette leads into its text', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  const scroller = page.locator('.editor-scroller')
  // Rounded, because scrollTop can be a fraction on scaled screens.
  const offset = () => scroller.evaluate(element => Math.round(element.scrollTop))
  const lengthen = async (words: string) => {
    await line(page, words).click()
    await page.keyboard.press('End')
    // Forty empty lines make the chapter taller than its pane, so that there is a place to come
    // back to.
    for (let count = 0; count < 40; count += 1) await page.keyboard.press('Enter')
  }
  await lengthen('Ebb.')
  await page.keyboard.type('Sandbank')
  await expect.poll(offset).toBeGreaterThan(200)
  // Compares where the last line stands on the screen, which is what the writer sees, and not only
  // how far the pane was scrolled.
  const heightOfLastLine = async () => Math.round((await line(page, 'Sandbank').boundingBox())!.y)
  const left = await heightOfLastLine()

  await chapter(page, 'Flood').press('Enter')
  await line(page, 'Flood.').waitFor()
  await expect.poll(offset).toBe(0)
  await page.locator('.tiptap:focus').waitFor()
  // No click comes before this: Enter in the tree has put the caret at the start of the text,
  // which makes "High Flood."
  await page.keyboard.type('High ')
  await line(page, 'High Flood.').waitFor()

  await chapter(page, 'Ebb').click()
  await line(page, 'Sandbank').waitFor()
  await expect.poll(heightOfLastLine).toBe(left)

  // Moves the caret up to the first line, so that arriving at "Sandbank" can only be due to the
  // search.
  await line(page, 'Ebb.').click()
  await page.keyboard.press('Control+p')
  await page.getByRole('dialog').getByRole('combobox').fill('flood')
  await page.getByRole('option', { name: /Flood/ }).waitFor()
  // at once: the other chapter is still listed
  await page.getByRole('dialog').getByRole('combobox').fill('sandbank')
  // Enter comes without a wait for the new results, and must still open the match for the words in
  // the field.
  await page.keyboard.press('Enter')
  await page.locator('.tiptap:focus').waitFor()
  // One letter shows where the caret is: right behind the word that was found.
  await page.keyboard.type('s')
  await line(page, 'Sandbanks').waitFor()
})

test('a chapter that was left further down opens at a word of its first line that was searched for', async () => {
  const { page } = await openBook(['Ebb', 'Flood'])
  await line(page, 'Ebb.').click()
  await page.keyboard.press('End')
  await page.keyboard.type(' Petrel')
  for (let count = 0; count < 40; count += 1) await page.keyboard.press('Enter')
  await page.keyboard.type('Sandbank')
  await chapter(page, 'Flood').click()
  await line(page, 'Flood.').waitFor()
  // The chapter was left at "Sandbank", far below. The place of the searched word has to win over
  // the remembered one.
  await openAt(page, 'petrel', /Ebb/)
  const isAtTop = () =>
    page.locator('.editor-scroller').evaluate(element => element.scrollTop < 200)
  await expect.poll(isAtTop).toBe(true)
})

test('a chapter with photographs at its beginning and near its end opens at the words where it was left, or that were searched for', async () => {
  const { program, page, projectId } = await openBook(['Ebb'])
  // Taller than wide, so it pushes the lines below it down a long way.
  const photograph = await sharp({
    create: { width: 1200, height: 1600, channels: 3, background: '#6a8' },
  })
    .png()
    .toBuffer()
  await page.evaluate(
    async ([projectId, bytes]) => {
      const { id: imageId, url: src } = await window.api.saveImageBytes({
        projectId,
        bytes: Uint8Array.from(bytes),
      })
      const line = (text: string) => ({ type: 'paragraph', content: [{ type: 'text', text }] })
      // Numbered from 0 to 39, which gives each line words of its own: "rang 20 times" occurs
      // once.
      const lines = Array.from({ length: 40 }, (_, at) => line(`The bell rang ${at} times.`))
      const photograph = { type: 'image', attrs: { src, imageId } }
      // One picture stands above all the lines and one just before the last, so both affect where
      // the end of the chapter lies.
      const content = [photograph, ...lines, photograph, line('Then no more.')]
      const short = [line('A petrel called.'), photograph, line('Low water.')]
      for (const [name, each] of Object.entries({ Quay: content, Pier: short })) {
        const description = { type: 'doc', content: each } as const
        await window.api.importSegment({ projectId, name, description })
      }
    },
    [projectId, [...photograph]] as const,
  )
  await loadAnew(page)
  await chapter(page, 'Quay').click()
  await line(page, 'Then no more.').click()
  await page.keyboard.press('Control+End')
  await write(page, ' Nobody came.')
  await program.closeWindow()
  await program.start()
  const book = await program.mainPage()
  // The whole line must lie within the window, not just a part of it.
  const isInView = (words: string) =>
    line(book, words).evaluate(element => {
      const { top, bottom } = element.getBoundingClientRect()
      return top > 0 && bottom < window.innerHeight
    })
  await line(book, 'Then no more. Nobody came.').waitFor()
  await expect.poll(() => isInView('Then no more. Nobody came.')).toBe(true)

  await chapter(book, 'Ebb').click()
  await line(book, 'Ebb.').waitFor()
  // A line in the middle, while the chapter was last left at its end.
  await openAt(book, 'rang 20 times', /Quay/)
  await expect.poll(() => isInView('rang 20 times')).toBe(true)

  // without its photograph, all of it would fit on the page
  await chapter(book, 'Pier').click()
  await line(book, 'Low water.').click()
  // Goes to another chapter, so that "Pier" is opened again from a state in which it was left at
  // its last line.
  await openAt(book, 'Ebb.', /Ebb/)
  await openAt(book, 'petrel', /Pier/)
  await expect.poll(() => isInView('petrel')).toBe(true)
})

test('a book keeps the name that was still being typed at closing', async () => {
  const { program, page } = await openBook(['Ebb'])
  await page.locator('.rail-pages').getByLabel('Study').first().click()
  // Neither Enter nor a click elsewhere confirms the name before the window closes.
  await page.getByRole('main').locator('h1').getByRole('textbox').fill('Tides')
  await program.closeWindow()
  await program.start()
  const books = await (await program.mainPage()).evaluate(() => window.api.getAllProjects())
  // The array has one entry, so this also fails if there is more than one book.
  expect(books).toMatchObject([{ name: 'Tides' }])
})

test('a chapter that this version cannot edit is shown and exported as its words', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'larkspine-export-'))
  // Registered at once, so the folder goes even if the test fails further down.
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // The path ends in a slash and names no file, so the test later reads the folder to learn what
  // the file is called.
  const environment = { LARKSPINE_E2E_SAVE_DIALOG_PATH: `${folder}/` }
  const { program } = await openBook(['Ebb'], { environment })
  await program.closeWindow()
  const databaseFile = join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE)
  // The editor has no node of this type, but the text inside it is ordinary and can still be read
  // out.
  const text = { type: 'hologram', content: [{ type: 'text', text: 'Low water.' }] }
  const description = JSON.stringify({ type: 'doc', content: [text] })
  // Has no WHERE and so changes every chapter, which is fine for a book with a single one. The
  // window is closed before, so that no open editor writes its own text back.
  withSqliteDatabase(databaseFile, {}, database =>
    database.prepare('UPDATE segments SET description = ?').run(description),
  )

  await program.start()
  const page = await program.mainPage()
  const notice = page.getByText('Read-only preview.')
  await notice.waitFor()
  // in the column of the text, not at the edge of the page
  const tags = await page.getByRole('button', { name: /Add tag/ }).boundingBox()
  expect(tags!.x).toBeGreaterThanOrEqual((await notice.boundingBox())!.x)
  await page.getByRole('button', { name: 'Editor settings' }).click()
  await page.getByRole('button', { name: 'Export as Markdown (.md)' }).click()
  await page.getByText('Document exported to Markdown successfully').waitFor()
  const [file] = readdirSync(folder)
  expect(readFileSync(join(folder, file!), 'utf8')).toContain('Low water.')
})
