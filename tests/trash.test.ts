/*
 * Drives the running program through deleting, restoring and undoing, and checks what the pages,
 * the tree and the store show afterwards. The first test works on a book that openBookWithCrew
 * builds through window.api, with four tabs in a fixed order that tab() counts on. The other two
 * start from openBook with three short chapters. Steps build on one another within a test: the
 * texts, notices and trash that one part leaves are where the next begins, so they can't be
 * reordered freely.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { deleteRow } from './lib/delete-row'
import { openBook, PATIENTLY } from './lib/open-book'
import { openTabs } from './lib/sample-project'
import { startProgram } from './lib/start-program'

test('the trash takes no word from a text, and gives back what open pages show', async () => {
  const { program, page } = await openBookWithCrew()
  const { keyboard } = page
  const story = page.locator('.ProseMirror').getByText(/^Then .* went below/)
  await story.waitFor()

  await deleteRow(page, 'Jack')
  await tab(page, 1).click()
  const notice = page.getByText('This concept is in the trash.')
  await notice.waitFor()
  await page.locator('.ProseMirror p').click()
  await keyboard.type('Typed into nothing.')
  // textContent puts nothing between the title and the paragraph, hence the missing space. The
  // exact match shows that none of the typed words got in.
  expect(await page.locator('.ProseMirror').textContent()).toBe('JackHe limps.')
  await press(page, 'Branches')
  // Shows that the menu is open before the count below. Without this wait, a menu that had not
  // come yet would give zero as well. The branches have another role, menuitemradio, and are not
  // counted.
  await page.getByRole('menuitemradio', { name: /^Primary/ }).waitFor()
  expect(await page.getByRole('menuitem').count()).toBe(0)
  await keyboard.press('Escape')
  await page.getByRole('button', { name: 'Restore' }).click()
  await notice.waitFor({ state: 'detached' })
  await page.locator('.ProseMirror p').click()
  await keyboard.press('End')
  await keyboard.type(' A little.')
  await page.getByText('He limps. A little.').waitFor()

  // its text is rewritten while it is open, and is saved afterwards without a conflict
  await tab(page, 0).click()
  await deleteRow(page, 'Jack')
  await story.click()
  await keyboard.press('End')
  await keyboard.type(' Nobody saw him.')
  await press(page, 'Deleted')
  const trashed = page.getByRole('listitem').filter({ hasText: /^Jack/ })
  await trashed.getByRole('button', { name: 'Delete permanently' }).click()
  const question = page.getByRole('alertdialog')
  // From here to resume() the confirmed deletion stays unanswered, so “ Not one.” is typed before
  // the rewritten text can come.
  program.pause()
  await question.getByRole('button', { name: 'Delete permanently' }).click()
  // the writer goes on before he is gone
  await keyboard.press('Escape')
  await question.waitFor({ state: 'detached' })
  await keyboard.press('Escape')
  await story.click()
  await keyboard.press('End')
  await keyboard.type(' Not one.')
  program.resume()
  // The mention was stored with the label Tom, so the label Jack can come only from a rewrite. It
  // is looked for as attached, whether or not it can be seen.
  await story.locator('[data-label-snapshot="Jack"]').waitFor({ state: 'attached' })
  const stored = () => page.evaluate(() => window.api.getProjectWritingText(1))
  // Saving comes later than typing, so the store is polled. Both sentences must be there: the one
  // typed before the deletion and the one typed during it.
  await expect.poll(stored, PATIENTLY).toContain('Then Jack went below. Nobody saw him. Not one.')

  await deleteRow(page, 'Part Three')
  await tab(page, 2).click()
  await page.getByText('This segment is in the trash.').waitFor()
  await tab(page, 3).click()
  await page.getByText('This folder is in the trash.').waitFor()
  // Brings back the folder alone. Its segments Storm and Calm stay behind, which is why the page
  // then offers them.
  await page.getByRole('button', { name: 'Restore' }).click()
  await page.getByText('2 segments from it are still in the trash.').waitFor()
  await press(page, 'Restore them too')
  await tab(page, 2).click()
  await page.getByText('The mast broke.').waitFor()

  await deleteRow(page, 'Part Three')
  const moved = page.getByText('“Part Three” moved to the trash, with 2 segments')
  // Earlier notices may still be on the screen with an Undo of their own, so the button is taken
  // from the toast that holds this message.
  await page.locator('.toast', { has: moved }).getByRole('button', { name: 'Undo' }).click()
  // the open page is back as well
  await page.getByText('The mast broke.').waitFor()

  await deleteRow(page, 'Part Three')
  await press(page, 'Deleted')
  await page.getByRole('button', { name: 'Restore: Part Three' }).click()
  const offer = page.getByText('2 segments from it are still in the trash.')
  await offer.waitFor()
  await page.getByRole('button', { name: 'Restore all' }).press('Enter')
  const list = page.getByRole('dialog', { name: 'Deleted', exact: true })
  // Matches only when the dialog itself has the focus, after the button that was pressed has done
  // its work.
  await list.and(page.locator(':focus')).getByText('Nothing in the trash').waitFor()
  // by itself it would stay for twenty seconds
  await offer.waitFor({ state: 'detached', timeout: 10_000 })
})

test('Enter restores one after the other: the focus goes to the next, and stays there', async () => {
  const { page } = await openBook(['Ebb', 'Flood', 'Storm'])
  for (const name of ['Flood', 'Storm']) {
    await deleteRow(page, name)
    await page.getByText(`“${name}” moved to the trash`).waitFor()
  }
  await press(page, 'Deleted')
  const restore = page.getByRole('button', { name: /^Restore: / })
  await restore.first().press('Enter')
  await expect.poll(() => restore.count()).toBe(1)
  // Base UI takes it back a frame later
  await page.evaluate(() => new Promise(done => requestAnimationFrame(() => setTimeout(done, 100))))
  // Goes to whatever has the focus, unlike the first Enter, which was sent to a button. A lost
  // focus would leave the second chapter in the trash.
  await page.keyboard.press('Enter')
  await page.getByText('Nothing in the trash').waitFor()
})

test('Ctrl+Z and “Undo” take back what was done last: two deletions, and then the sentence written before them', async () => {
  const { page } = await openBook(['Ebb', 'Flood', 'Storm'])
  const { keyboard } = page
  const text = page.locator('.ProseMirror')
  const row = (name: string) => page.getByRole('treeitem', { name })
  const chapters = () => page.getByRole('treeitem').allTextContents()
  await text.getByText('Ebb.').click()
  await keyboard.press('End')
  await keyboard.type(' It rained.', { delay: 60 })
  const before = await chapters()

  await deleteRow(page, 'Flood')
  await page.getByText('“Flood” moved to the trash').waitFor()
  await deleteRow(page, 'Storm')
  await page.getByText('“Storm” moved to the trash').waitFor()
  // Storm was deleted last, so it comes back first; the Undo button then brings back Flood.
  await keyboard.press('Control+z')
  await row('Storm').waitFor()
  await page.locator('.document-screen').getByRole('button', { name: 'Undo' }).click()
  await row('Flood').waitFor()
  expect(await chapters()).toEqual(before)
  await text.getByText('Ebb. It rained.').waitFor()
  // Both deletions are undone by now, so the next step back is the sentence that was typed before
  // them.
  await keyboard.press('Control+z')
  await text.getByText('Ebb.', { exact: true }).waitFor()

  const notice = page.getByText('“Flood” moved to the trash')
  // The notice of the first deletion has the same words. If it were still there, the wait after
  // the second deletion would be met by the old one.
  await notice.waitFor({ state: 'detached' })
  await deleteRow(page, 'Flood')
  await notice.waitFor()
  await text.getByText('Ebb.').click()
  // The new paragraph is now what was done last. Ctrl+Z must take it back, from two paragraphs to
  // one, and leave Flood in the trash.
  await keyboard.press('Enter')
  await keyboard.press('Control+z')
  await expect.poll(() => text.locator('p').count()).toBe(1)
  await notice.waitFor()
  await row('Flood').waitFor({ state: 'detached' })
})

async function openBookWithCrew() {
  const program = await startProgram()
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const { uuid, urls } = await page.evaluate(async () => {
    const { id: projectId, uuid } = await window.api.createProject(null)
    localStorage.setItem('currentProjectId', String(projectId))
    // Makes a document of one paragraph: strings become text nodes and objects go in as they are,
    // so saying('Then ', mention, ' went below.') holds three nodes.
    const saying = (...words: (string | object)[]) => {
      const content = words.map(each =>
        typeof each === 'string' ? { type: 'text', text: each } : each,
      )
      return { type: 'doc' as const, content: [{ type: 'paragraph', content }] }
    }
    const he = { projectId, name: 'Tom', description: saying('He limps.') }
    const tom = await window.api.importConcept(he)
    const attrs = { entityType: 'concept', entityId: tom.id, labelSnapshot: 'Tom' }
    const mention = { type: 'entityMention', attrs }
    // Promise.all keeps the order of the chapters, whichever import ends first, so the names on
    // the left fit.
    const [ebb, storm, calm] = await Promise.all(
      [
        { name: 'Ebb', description: saying('Then ', mention, ' went below.') },
        { name: 'Storm', description: saying('The mast broke.') },
        { name: 'Calm', description: saying('Nothing.') },
      ].map(chapter => window.api.importSegment({ projectId, ...chapter })),
    )
    const part = await window.api.createFolder(projectId)
    await window.api.updateFolder({ id: part.id, name: 'Part Three' })
    await window.api.moveSegmentToFolder(storm!.id, part.id)
    await window.api.moveSegmentToFolder(calm!.id, part.id)
    await window.api.renameConcept(tom.id, 'Jack')
    // The order gives the numbers for tab(): 0 is Ebb, 1 the concept, 2 Storm, 3 the folder. Calm
    // has no tab.
    const urls = [
      `segments/${ebb!.id}`,
      `concepts/${tom.id}`,
      `segments/${storm!.id}`,
      `folders/${part.id}`,
    ]
    return { uuid, urls: urls.map(url => `/${url}`) }
  })
  await openTabs(page, uuid, urls)
  return { program, page }
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/** By its place: what lies in the trash has no name in the list of tabs. */
const tab = (page: Page, place: number) =>
  page.getByRole('button', { name: /^Open tab/ }).nth(place)
