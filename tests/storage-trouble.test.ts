/*
 * Makes the storage of a running program fail while a writer works, and then looks for the text in
 * the page and in the database. The trouble comes from outside: a second connection locks the
 * database, adds a trigger that refuses updates or renames a column, or the whole folder is taken
 * away. Where a test ends the trouble, it first waits for a sign that the program has met it;
 * otherwise the save or read might succeed and prove nothing. What is stored is read through the
 * page's own `window.api`.
 */
import { cpSync, renameSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { oneNotice } from './lib/notices'
import { openBook, PATIENTLY } from './lib/open-book'
import type { Program } from './lib/program'

/**
 * Turned into JSON text, so that a test can look for a run of words without knowing how the
 * description is built.
 */
const stored = (page: Page, id: number) =>
  page.evaluate(async id => JSON.stringify((await window.api.getSegmentById(id)).description), id)

const copies = (page: Page, id: number) =>
  page.evaluate(id => window.api.getEntityEditorRecoveries('segment', id), id)

const chapter = (page: Page, name: string) => page.getByRole('treeitem', { name })

async function typeAfter(page: Page, words: string, typed: string) {
  await page.locator('.tiptap p', { hasText: words }).click()
  await page.keyboard.press('End')
  await page.keyboard.type(typed)
}

/**
 * A connection beside the program's own. It is closed when the test finishes, passed or failed,
 * which also ends a transaction still open on it.
 */
function openDatabase({ workspace }: Program) {
  const database = openSqliteDatabase(join(workspace, appDirectoryName, WORKSPACE_DB_FILE))
  onTestFinished(() => void database.close())
  return database
}

/**
 * The trigger is stored in the database itself, so it stops the program's updates of segments too,
 * while reading still works. The function returned takes it away again.
 */
function refuseSaves(program: Program) {
  const database = openDatabase(program)
  database.exec(
    "CREATE TRIGGER refuse BEFORE UPDATE ON segments BEGIN SELECT RAISE(ABORT, 'no'); END",
  )
  return () => database.exec('DROP TRIGGER refuse')
}

test('says that the workspace has gone, and saves once it is back', async () => {
  const { program, page, ids } = await openBook(['Ebb'])
  await page.locator('.tiptap').waitFor()
  const away = `${program.workspace} away`
  // held, so that nothing is written while the folder goes
  program.pause()
  try {
    // Copied before it is removed, so that a whole workspace is there to be put back.
    cpSync(program.workspace, away, { recursive: true })
    rmSync(program.workspace, { recursive: true })
  } finally {
    // Runs even when the copying fails, or the program would stay halted.
    program.resume()
  }
  await typeAfter(page, 'Ebb.', ' Low water.')
  await oneNotice(page).click()
  await page.getByText(/moved, (been )?deleted/).waitFor()
  renameSync(away, program.workspace)
  await page.keyboard.press('Escape')
  // The check at the end wants both sentences, so this new edit must also bring in the words typed
  // while the folder was gone.
  await typeAfter(page, 'Ebb.', ' Mud.')
  await oneNotice(page).waitFor({ state: 'detached' })
  // A new start reads the text from the disk, where the old page might still show what it had not
  // stored.
  await program.closeWindow()
  await program.start()
  expect(await stored(await program.mainPage(), ids[0]!)).toContain('Low water. Mud.')
})

test('tells a writer who keeps typing that the database is locked', async () => {
  const { program, page } = await openBook(['Ebb'])
  // Types nothing; the call puts the caret behind the text, so that the first edit comes after the
  // lock.
  await typeAfter(page, 'Ebb.', '')
  // Takes SQLite's single write lock at once and does not commit, so the program's saves are held
  // off until the connection closes at the end of the test.
  openDatabase(program).exec('BEGIN IMMEDIATE')
  await page.keyboard.type('!')
  await page.locator('[data-save-status="saving"]').waitFor()
  // Keys keep coming until the notice shows, so it may not depend on a pause in the typing. The
  // test's own time limit is what ends the loop if none appears.
  while (!(await oneNotice(page).isVisible())) await page.keyboard.type('!', { delay: 100 })
  await oneNotice(page).click()
  await page.getByText(/database is busy/).waitFor()
})

test('drops a recovery copy once its text is stored, also by another editor', async () => {
  const { program, page, ids } = await openBook(['Ebb', 'Flood'])
  const allowSaves = refuseSaves(program)
  await typeAfter(page, 'Ebb.', ' Low water.')
  await oneNotice(page).waitFor()
  await chapter(page, 'Flood').click()
  await page.locator('.tiptap p', { hasText: 'Flood.' }).waitFor()
  await chapter(page, 'Ebb').click()
  // Finding "Low water." to click shows that the refused words came back with the chapter.
  await typeAfter(page, 'Low water.', ' Mud.')
  allowSaves()
  // An edit made after the trigger is gone. "Mud.!" in the database proves that this save went
  // through, and then the list of copies has to run empty.
  await page.keyboard.type('!')
  await expect.poll(() => stored(page, ids[0]!), PATIENTLY).toContain('Mud.!')
  await expect.poll(() => copies(page, ids[0]!)).toEqual([])
})

test('offers a text that a crashed page could not save until the writer decides', async () => {
  const { program, page: first, ids } = await openBook(['Ebb'])
  const allowSaves = refuseSaves(program)
  await typeAfter(first, 'Ebb.', ' Low water.')
  await oneNotice(first).waitFor()
  // The page may be gone before it can answer, so a rejected call is no failure here.
  await (await program.devtools(first)).send('Page.crash').catch(() => {})
  await program.connect()
  // Allowed again after the crash and not before, or the first page might have stored its words
  // itself.
  allowSaves()
  const page = await program.mainPage()
  const offer = page.locator('.recovery-notice')
  await offer.waitFor()
  // Saving other words is no decision about the offer, which must still show "Low water."
  // afterwards.
  await typeAfter(page, 'Ebb.', ' Mud.')
  await expect.poll(() => stored(page, ids[0]!), PATIENTLY).toContain('Mud.')
  expect(await offer.textContent()).toContain('Low water.')
})

test('leaves the chapter alone when an import is empty, declined or cannot be stored', async () => {
  const { program, page, ids } = await openBook(['Ebb'])
  const importMarkdown = async (text: string) => {
    const settings = page.getByRole('button', { name: 'Editor settings' })
    // Pressed when closed and left alone when open, since the helper runs three times and the
    // settings may still be open from the last.
    if ((await settings.getAttribute('aria-expanded')) !== 'true') await settings.click()
    // The wait begins before the click and is awaited after it, or the event could pass unseen.
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Import from Markdown (.md)' }).click()
    await (await chooser).setFiles({
      name: 'a.md',
      mimeType: 'text/markdown',
      buffer: Buffer.from(text),
    })
  }
  await importMarkdown('')
  await page.getByText('The file holds no text.').first().waitFor()
  await importMarkdown('Declined')
  await page.getByRole('button', { name: 'Cancel' }).click()
  await page.getByRole('alertdialog', { name: 'Replace this text?' }).waitFor({ state: 'detached' })

  const allowSaves = refuseSaves(program)
  await importMarkdown('Refused')
  await page.getByRole('button', { name: 'Replace text' }).click()
  // The recovery copy is the sign that the save was tried and refused. Lifting the trigger sooner
  // could let the import through.
  await expect.poll(() => copies(page, ids[0]!), PATIENTLY).toHaveLength(1)
  allowSaves()
  await page.locator('.tiptap[contenteditable="true"]').waitFor()
  await program.closeWindow()
  await program.start()
  expect(await stored(await program.mainPage(), ids[0]!)).toContain('Ebb.')
})

test('offers a retry for a book that cannot be read', async () => {
  const { program } = await openBook(['Ebb'])
  // Closed before the column is renamed, so that the program meets the unreadable table at its
  // next start.
  await program.closeWindow()
  const database = openDatabase(program)
  database.exec('ALTER TABLE projects RENAME COLUMN name TO lost')
  await program.start()
  const page = await program.mainPage()
  const retry = page.getByRole('alert').getByRole('button').first()
  await retry.waitFor()
  database.exec('ALTER TABLE projects RENAME COLUMN lost TO name')
  // the page also tries again by itself, and may be first
  const text = page.locator('.tiptap p', { hasText: 'Ebb.' })
  // If the text comes by itself, the button may vanish and the click fail; one success of the two
  // is enough. The wait below covers the case in which the click came first.
  await Promise.any([retry.click(), text.waitFor()])
  await text.waitFor()
})

test('keeps what was typed for a chapter that cannot be read until it can', async () => {
  const { program, page } = await openBook(['Ebb', 'Flood'])
  await page.locator('.tiptap').waitFor()
  const database = openDatabase(program)
  database.exec('ALTER TABLE segments RENAME COLUMN description TO lost')
  // Held from before the chapter is chosen until the words are typed, so that the failed read is
  // answered after them.
  program.pause()
  await chapter(page, 'Flood').click()
  await page.keyboard.type('High water.')
  program.resume()
  const retry = page.getByRole('alert').getByRole('button', { name: 'Retry' })
  await retry.waitFor()
  database.exec('ALTER TABLE segments RENAME COLUMN lost TO description')
  await retry.click()
  await page.locator('.tiptap p', { hasText: 'Flood.' }).waitFor()
  await page.locator('.tiptap p', { hasText: 'High water.' }).waitFor()
})
