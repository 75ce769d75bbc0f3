/*
 * Tests the dialogs in which a writer looks at earlier saves, restores one, or merges two
 * branches. Text is typed into the editor, and the marks in the dialog, the paragraphs in the
 * editor and the stored origins are then compared with exact lists. Some saves go straight to the
 * program's interface, past the page, to play another editor or to prepare long or damaged
 * histories. Restores and merges add revisions of their own, so the order of the steps decides
 * what later checks find.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import {
  doc,
  node,
  paragraph,
  title,
  titledDoc,
  withAttrs,
} from '@shared/content/testing/documents'
import Database from 'better-sqlite3'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { openBook, PATIENTLY } from './lib/open-book'
import { loadAnew } from './lib/sample-project'

const button = (within: Page | Locator, name: string) =>
  within.getByRole('button', { name, exact: true })

/**
 * Compares the whole list in its order and polls it, so a mark or paragraph too many fails just as
 * a missing one does.
 */
const shows = (found: Locator, texts: readonly string[]) =>
  expect.poll(() => found.allTextContents(), PATIENTLY).toEqual(texts)

const marks = (within: Locator, kind: string) => within.locator(`[data-history-change="${kind}"]`)

const paragraphs = (page: Page) => page.locator('.document-screen .tiptap > p')

/** Types at the end of a paragraph, and leaves no time for a save. */
async function append(page: Page, paragraph: string, words: string) {
  // Matches the full text of the paragraph as it stands now. After " Twice." was added, the next
  // call has to name "Gulls cried. Twice.".
  await paragraphs(page).getByText(paragraph, { exact: true }).click()
  await page.keyboard.press('End')
  await page.keyboard.type(words)
}

async function openHistory(page: Page) {
  await button(page, 'History').click()
  const dialog = page.locator('.history-dialog')
  // The slider has to hold the focus before a test sends arrow keys, Home or Space to it.
  await dialog.locator('input[type=range]:focus').waitFor()
  await dialog.locator('.tiptap').waitFor()
  return dialog
}

async function closeBy(dialog: Locator, name: string) {
  await button(dialog, name).click()
  await dialog.waitFor({ state: 'detached' })
}

async function chooseInBranchMenu(page: Page, name: string) {
  await page.getByRole('button', { name: /^Branch/ }).click()
  await page.getByRole('menu').getByText(name, { exact: true }).click()
}

/** Saves as another editor would, past the page's cache. */
const saveElsewhere = (page: Page, id: number, content: unknown) =>
  page.evaluate(
    async ([id, content]) => {
      // Reads branch and head just before saving, so this save builds on the latest state and is
      // accepted, while a page that still holds the earlier head falls behind. The id of the new
      // head is returned.
      const { branchId, headId } = await window.api.getSegmentById(id)
      const documentBase = { branchId, headId, editorSessionId: 'elsewhere' }
      return (await window.api.updateSegmentContent(id, content as never, 1, { documentBase }))
        .headId
    },
    [id, content] as const,
  )

const origins = (page: Page, id: number) =>
  page.evaluate(async id => {
    const { revisions } = await window.api.getDocumentHistory({ type: 'segment', id })
    // Leaves out ordinary saves, whose number depends on when the editor happened to store.
    return revisions
      .map(({ origin }) => origin)
      .filter(origin => origin === 'restore' || origin === 'merge')
  }, id)

test('a writer compares, restores, undoes that, and merges exactly the chosen passages', async () => {
  const {
    page,
    ids: [id],
  } = await openBook(['Ebb'])
  await append(page, 'Ebb.', '\nThe tide fell.\nGulls cried.\nNight came.')
  let dialog = await openHistory(page)
  await button(dialog, 'Mark as milestone').click()
  await button(dialog, 'Remove milestone').waitFor()
  expect(await button(dialog, 'Restore this text').isDisabled()).toBe(true)
  await closeBy(dialog, 'Close')
  const first = ['Ebb.', 'The tide fell.', 'Gulls cried.', 'Night came.']

  await paragraphs(page).getByText('The tide fell.').click()
  await page.keyboard.press('End')
  // Five presses for the five characters of "fell.", so exactly that word and its full stop are
  // selected. The text inserted next replaces them in one step.
  for (const _ of 'fell.') await page.keyboard.press('Shift+ArrowLeft')
  await page.keyboard.insertText('rose.')
  // Makes a changed copy. The first list stays as it was and is needed again after the restore.
  const rewritten = first.with(1, 'The tide rose.')
  dialog = await openHistory(page)
  // Only the word is marked, not the full stop, because that is the same in both versions.
  await shows(marks(dialog, 'delete'), ['fell'])
  await shows(marks(dialog, 'insert'), ['rose'])
  await dialog.getByText('−1 removed').waitFor()

  await dialog.getByRole('button', { name: /^Milestone, / }).click()
  await dialog.getByRole('separator', { name: 'Compare with current draft' }).press('Enter')
  // Side by side, what is gone is marked as "remove" in the pane of the selected save, whereas the
  // single view above marks it as "delete".
  await shows(marks(dialog.getByRole('region', { name: 'Selected save' }), 'remove'), ['fell'])
  await shows(marks(dialog.getByRole('region', { name: 'Current draft' }), 'insert'), ['rose'])
  expect(await findSeriousFaults(page)).toEqual([])
  await button(dialog, 'Restore this text').press('Enter')
  await shows(paragraphs(page), first)
  // on the button, a space would open the history again
  await page.locator('[contenteditable="true"]:focus').waitFor()

  dialog = await openHistory(page)
  await dialog.getByText('Restored', { exact: true }).waitFor()
  // One step back from the restored revision lies the rewritten text. Restoring that one undoes
  // the first restore, which is how the second "restore" in the origins comes about.
  await page.keyboard.press('ArrowLeft')
  await shows(marks(dialog, 'insert'), ['rose'])
  await closeBy(dialog, 'Restore this text')
  await shows(paragraphs(page), rewritten)

  await chooseInBranchMenu(page, 'New branch')
  await page.getByRole('textbox', { name: 'Branch name' }).fill('Darker')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: 'Branch “Darker” is open.' }).waitFor()
  await page.locator('[contenteditable="true"]:focus').waitFor()
  // Darker changes paragraphs 1, 2 and 4, and Primary then changes 2 and 3. Only the second is
  // touched by both, which makes the single place still to choose.
  await append(page, 'Ebb.', ' Cold.')
  await append(page, 'The tide rose.', ' Black.')
  await append(page, 'Night came.', ' Forever.')
  await chooseInBranchMenu(page, 'Primary')
  await shows(paragraphs(page), rewritten)
  await append(page, 'The tide rose.', ' Blue.')
  await append(page, 'Gulls cried.', ' Twice.')

  await chooseInBranchMenu(page, 'Compare and merge')
  // A locator is looked up anew at each use, so the one from the history also finds the merge
  // dialog. The rows can be defined once for the same reason and used again at later merges.
  const rows = dialog.getByRole('list', { name: 'Differences' }).getByRole('listitem')
  await dialog.getByText('1 place still to choose').waitFor()
  expect(await button(dialog, 'Put into “Primary”').isDisabled()).toBe(true)
  await button(rows.filter({ hasText: 'Changed in both' }), 'Darker').click()
  // Turns down one of Darker's three changes. What is left is " Cold." and "Black", the two
  // changes that the dialog counts.
  await button(rows.filter({ hasText: 'Forever' }), 'Primary').click()
  await dialog.getByText('2 changes taken from “Darker”').waitFor()
  // a slip beside the dialog leaves the choices as they are, and so does closing it to mend another passage
  await page.mouse.click(3, 3)
  await closeBy(dialog, 'Cancel')
  await append(page, 'Gulls cried. Twice.', ' Loudly.')
  await chooseInBranchMenu(page, 'Compare and merge')
  await dialog.getByText('2 changes taken from “Darker”').waitFor()
  // Marks what the result will lack: "Blue" gives way to "Black", and " Forever." was turned down.
  await shows(marks(dialog, 'delete'), ['Blue', ' Forever.'])
  expect(await findSeriousFaults(page)).toEqual([])
  await closeBy(dialog, 'Put into “Primary”')
  await page.getByText('The changes from “Darker” are in “Primary”.').waitFor()
  const merged = [
    'Ebb. Cold.',
    'The tide rose. Black.',
    'Gulls cried. Twice. Loudly.',
    'Night came.',
  ]
  await shows(paragraphs(page), merged)
  expect(await origins(page, id!)).toEqual(['restore', 'restore', 'merge'])

  await page.locator('[contenteditable="true"]:focus').waitFor()
  // Undo takes back the merge as a whole, yet keeps " Twice." and " Loudly.", which were typed in
  // Primary before it.
  await page.keyboard.press('Control+z')
  await shows(paragraphs(page), [
    'Ebb.',
    'The tide rose. Blue.',
    'Gulls cried. Twice. Loudly.',
    'Night came.',
  ])
  await page.keyboard.press('Control+Shift+z')
  await shows(paragraphs(page), merged)

  await chooseInBranchMenu(page, 'Compare and merge')
  await dialog.getByText('“Darker” has nothing new.').waitFor()
  // The passage turned down before can still be taken by hand, though the dialog reports nothing
  // new. It gives the attempt below something to put in.
  await button(rows.filter({ hasText: 'Night came.' }), 'Darker').click()
  await saveElsewhere(page, id!, titledDoc('Ebb', 'Written elsewhere.'))
  // Pressed without waiting for the dialog to close, because it stays open: the text has changed
  // since the comparison was made, so the dialog shows the new text and puts nothing in. The
  // origins below accordingly hold no second merge.
  await button(dialog, 'Put into “Primary”').click()
  await rows.filter({ hasText: 'Written elsewhere.' }).waitFor()
  await closeBy(dialog, 'Cancel')
  await shows(paragraphs(page), ['Written elsewhere.'])
  // undone and redone
  expect(await origins(page, id!)).toEqual(['restore', 'restore', 'merge', 'restore', 'restore'])

  await chooseInBranchMenu(page, 'Darker')
  await append(page, 'Ebb. Cold.', ' Bitter.')
  await chooseInBranchMenu(page, 'Primary')
  await chooseInBranchMenu(page, 'Compare and merge')
  await rows.first().waitFor()
  // The rows are collected once before the loop, and Primary is chosen in each, so the merge takes
  // over nothing and the text must stay the same.
  for (const row of await rows.all()) await button(row, 'Primary').click()
  await dialog.getByText('You take nothing from “Darker”.').waitFor()
  await closeBy(dialog, 'Put into “Primary”')
  await page.getByText('Your text stays as it was.').waitFor()
  await shows(paragraphs(page), ['Written elsewhere.'])
})

test('a deleted paragraph is copied out of the history', async () => {
  const { page } = await openBook(['Ebb'])
  await append(page, 'Ebb.', '\nGulls cried.\nNight came.')
  let dialog = await openHistory(page)
  await button(dialog, 'Mark as milestone').click()
  await button(dialog, 'Remove milestone').waitFor()
  await closeBy(dialog, 'Close')
  await paragraphs(page).getByText('Gulls cried.').click()
  await page.keyboard.press('End')
  await page.keyboard.press('Shift+Home')
  await page.keyboard.press('Backspace')
  // The first Backspace deletes the selected text, the second the empty paragraph that is left.
  await page.keyboard.press('Backspace')

  dialog = await openHistory(page)
  await shows(marks(dialog, 'delete'), ['Gulls cried.'])
  await marks(dialog, 'delete').click({ clickCount: 3 })
  // A triple click selects the whole paragraph and may take a line break along, which is trimmed
  // off before the comparison.
  expect(await page.evaluate(() => String(getSelection()).trim())).toBe('Gulls cried.')
  await page.keyboard.press('Control+c')
  await closeBy(dialog, 'Close')
  // Puts the caret at the end, behind a space, so the pasted words follow as "Night came. Gulls
  // cried.".
  await append(page, 'Night came.', ' ')
  await page.keyboard.press('Control+v')
  await shows(paragraphs(page), ['Ebb.', 'Night came. Gulls cried.'])
})

test('the history opens at the last change, also below pictures that have yet to load', async () => {
  const { page, ids, projectId } = await openBook(['Ebb'])
  // Plain numbers are what is handed over to the page, which builds the byte array from them
  // again.
  const bytes = [...readFileSync('resources/template-banners/clouds/cloud-blue.webp')]
  const { id: imageId, url: src } = await page.evaluate(
    ([projectId, bytes]) =>
      window.api.saveImageBytes({ projectId, bytes: Uint8Array.from(bytes), fileName: 'a.webp' }),
    [projectId, bytes] as const,
  )
  const picture = withAttrs({ src, imageId }, node('image'))
  const others = Array.from({ length: 40 }, () => paragraph('Gulls cried.'))
  // Saves the document twice with only one paragraph changed. That paragraph has three pictures
  // and 40 paragraphs above it and 40 below, so it can be seen only if the dialog scrolls to it.
  for (const last of ['Ebb.', 'Ebb and flow.']) {
    const blocks = [picture, picture, ...others, picture, paragraph(last), ...others]
    await saveElsewhere(page, ids[0]!, doc(title('Ebb'), ...blocks))
  }
  // Both saves went past the page, which has to load again to know of them.
  await loadAnew(page)
  const dialog = await openHistory(page)
  const isInSight = () =>
    marks(dialog, 'insert').evaluate(mark => {
      const pane = mark.closest('.history-text')!
      const pictures = [...pane.querySelectorAll('img')]
      // Measures from the top of the pane. A mark at 500 in a pane that begins at 100 gives 400,
      // which is in sight if the pane is 600 high. The pictures must have gained their height
      // first, since they push the mark down as they load.
      const top = mark.getBoundingClientRect().top - pane.getBoundingClientRect().top
      return pictures.every(picture => picture.height > 9) && top > 0 && top < pane.clientHeight
    })
  await expect.poll(isInSight, { timeout: 5000 }).toBe(true)
})

test('a damaged revision shows as unreadable, and the others still open and replay', async () => {
  const {
    program,
    page: before,
    ids: [id],
  } = await openBook(['Ebb'])
  const damaged = await saveElsewhere(before, id!, titledDoc('Flood', 'Lost.'))
  // nothing in common with the save before it, so it is not stored as a change to that one
  const last = Array.from({ length: 300 }, () => 'Kept.').join(' ')
  await saveElsewhere(before, id!, titledDoc('Neap', last))
  // The window is closed before the file is opened directly, and the database is closed again
  // before the next start, so the two do not work on it at the same time.
  await program.closeWindow()
  const database = new Database(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  database.prepare("UPDATE document_revisions SET payload = x'00ff' WHERE id = ?").run(damaged)
  database.close()
  await program.start()

  const page = await program.mainPage()
  const dialog = await openHistory(page)
  const text = dialog.locator('.tiptap > p')
  await shows(text, [last])
  // A click lands in the middle of the slider, which here is the damaged revision between the
  // first and the last.
  await dialog.locator('.history-scrubber').click()
  await shows(dialog.getByRole('alert'), ['Could not load this point in history.'])
  expect(await button(dialog, 'Restore this text').isDisabled()).toBe(true)
  await page.keyboard.press('Home')
  await shows(text, ['Ebb.'])
  // Replays from the first save. The text of the last one must appear, so the replay gets past the
  // revision that can't be read, and the button then offers to start over.
  await page.keyboard.press('Space')
  await shows(text, [last])
  await button(dialog, 'Replay from here').waitFor()
})
