/*
 * Checks that typed text which is not stored yet either reaches the database or comes back in a
 * notice. Two tests make the save itself fail, with a trigger set through a second database
 * connection; the others leave a field or form by tab, shortcut or closing window. What was stored
 * is read through window.api, and what was given back is looked for among the toasts. Text that
 * was already added, or dropped with Escape, must not come back.
 */
import { join } from 'node:path'
import { openSqliteDatabase } from '@main/db/open-database'
import { appDirectoryName, WORKSPACE_DB_FILE } from '@main/storage/setup-record'
import { EDITOR_SAVE_RETRY_DELAYS } from '@pages/foundation/saves/save-registry'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { oneNotice } from './lib/notices'
import { PATIENTLY } from './lib/open-book'
import { loadAnew, openSampleSegment, openTabs } from './lib/sample-project'
import { openSettings } from './lib/settings'
import { startProgram } from './lib/start-program'

test('text that can’t be saved shows until it is, and can be saved at once', async () => {
  const program = await startProgram()
  const { page, segmentId } = await openSampleSegment(program)
  // The whole segment is turned into one string, so the test can look for words without knowing
  // which field holds them.
  const stored = async () =>
    JSON.stringify(await page.evaluate(id => window.api.getSegmentById(id), segmentId))
  const text = page.getByRole('textbox', { name: 'New Segment' })
  await text.click()
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  // The trigger aborts every update of a segment inside the database, while reads go on working,
  // so stored() can still show that nothing arrived.
  database.exec(
    "CREATE TRIGGER refuse BEFORE UPDATE ON segments BEGIN SELECT RAISE(ABORT, 'no'); END",
  )
  // the page would try again by itself, and might be quicker than the button
  await page.evaluate(firstRetry => {
    // The real timer is kept before the replacement goes in, as waitBriefly would otherwise call
    // itself.
    const wait = window.setTimeout
    // Timers shorter than the first retry delay still run, so other brief waits in the page go on
    // working. A timer of that delay or longer gets 0 back and its work never runs. Were the first
    // delay 1000, a wait of 999 would run and one of 1000 would not.
    const waitBriefly = (work: () => void, ms = 0) => (ms < firstRetry ? wait(work, ms) : 0)
    Object.assign(window, { setTimeout: waitBriefly })
  }, EDITOR_SAVE_RETRY_DELAYS[0])
  await page.keyboard.type('Nineteen bells')
  await oneNotice(page).click()
  await page.getByText(/could not be saved/).waitFor()

  expect(await stored()).not.toContain('Nineteen')
  // The trigger has to be gone before the button is pressed. With the long timers switched off, a
  // second refusal would not be tried again by itself.
  database.exec('DROP TRIGGER refuse')
  database.close()
  await page.getByRole('button', { name: 'Save now' }).click()
  // The store is read once after this, without polling, so the vanished notice has to mean that
  // the save is done.
  await oneNotice(page).waitFor({ state: 'detached' })
  expect(await stored()).toContain('Nineteen bells')
})

test('a character’s trait is stored when its tab or the window closes while it is typed', async () => {
  const program = await startProgram()
  const { page, projectId, uuid } = await openSampleSegment(program)
  const id = await page.evaluate(async projectId => {
    const { id } = await window.api.createConcept(projectId, null, 'Mara')
    // The trait exists beforehand, so the test changes a stored value and never goes through the
    // form for a new one.
    await window.api.addAttribute('concept', id, 'Home', 'Inland')
    return id
  }, projectId)
  await openTabs(page, uuid, [`/concepts/${id}`])
  // The page is a parameter because the restart below gives a new one. Mara has a single trait, so
  // the first entry is the one being typed.
  const stored = (page: Page) =>
    page.evaluate(async id => (await window.api.getAttributes('concept', id))[0]?.value, id)
  const field = page.getByRole('textbox', { name: 'Attribute value' })
  await field.fill('Slack Water')
  await page.keyboard.press('Control+t')
  await expect.poll(() => stored(page), PATIENTLY).toBe('Slack Water')

  // Closing the tab that Control+t opened shows the trait again, and the same locator finds its
  // field.
  await page.keyboard.press('Control+w')
  await field.fill('Slack Water, by the old lock')
  await program.closeWindow()
  await program.start()
  // Read once, not polled: the value must have been stored before the closing window let the
  // program end.
  expect(await stored(await program.mainPage())).toBe('Slack Water, by the old lock')
})

/** A character in the first tab, and a segment in the second. */
async function openMara() {
  const program = await startProgram()
  const { page, projectId, uuid, segmentId } = await openSampleSegment(program)
  const id = await page.evaluate(
    async projectId => (await window.api.createConcept(projectId, null, 'Mara')).id,
    projectId,
  )
  // The callers' Control+1 and Control+2 depend on this order, and they begin on the first tab.
  await openTabs(page, uuid, [`/concepts/${id}`, `/segments/${segmentId}`])
  return { program, page, id }
}

test('a new trait is stored once when another tab is shown while it is typed', async () => {
  const { page, id } = await openMara()
  const stored = () =>
    page.evaluate(async id => {
      const attributes = await window.api.getAttributes('concept', id)
      return attributes.map(({ key, value }) => `${key}: ${value}`)
    }, id)
  // The two rounds leave the half-finished trait in different ways: round 0 switches to the second
  // tab and comes back, round 1 closes the character's tab, which leaves the segment showing. The
  // index in the name tells the two traits apart in the store.
  for (const [index, way] of ['Control+2', 'Control+w'].entries()) {
    await page.getByRole('button', { name: 'Add attribute' }).click()
    await page.keyboard.type(`Home ${index}`)
    await page.keyboard.press('Tab')
    await page.keyboard.type('Slack Water')
    await page.keyboard.press(way)
    await page.getByRole('textbox', { name: 'New Segment' }).waitFor()
    if (way === 'Control+2') await page.keyboard.press('Control+1')
  }
  await expect.poll(stored, PATIENTLY).toContain('Home 1: Slack Water')
  // The exact list is what catches a double save: a trait stored twice would add a third entry,
  // which toContain above would let pass.
  expect(await stored()).toEqual(['Home 0: Slack Water', 'Home 1: Slack Water'])
})

test('what stands in a form is given back when its page goes, and at the next start', async () => {
  const { program, page } = await openMara()
  // a name that the program suggested comes with nothing that was typed
  await page.evaluate(async () => {
    // The 1 stands where openMara passes the project's id, which it does not return. Ida's trait
    // has the name that is picked as an option in Mara's form below.
    const { id } = await window.api.createConcept(1, null, 'Ida')
    await window.api.addAttribute('concept', id, 'Home', 'Inland')
  })
  await page.getByRole('button', { name: 'Add attribute' }).click()
  await page.getByRole('option', { name: 'Home' }).click()
  await page.keyboard.press('Control+2')
  await page.getByRole('textbox', { name: 'New Segment' }).waitFor()
  await page.keyboard.press('Control+1')
  // This time the form holds a value but no name, so there is typed text to give back.
  await page.getByRole('button', { name: 'Add attribute' }).click()
  await page.getByRole('textbox', { name: 'Attribute value' }).fill('She hums on stairs')
  await page.keyboard.press('Control+2')
  await page.locator('.toast', { hasText: 'She hums on stairs' }).waitFor()
  // count() does not wait, so it comes after the awaited toast. Before that, zero could just mean
  // that no notice had appeared yet.
  expect(await page.locator('.toast', { hasText: 'Home' }).count()).toBe(0)

  await page.keyboard.press('Control+1')
  await page.getByRole('button', { name: 'Add Relationship' }).first().click()
  const notes = page.getByRole('textbox', { name: 'Relationship notes' })
  await notes.fill('Dropped')
  // Escape gives the text up on purpose. The form is opened again afterwards, so the window closes
  // on one that holds only the second note.
  await page.keyboard.press('Escape')
  await notes.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'Add Relationship' }).first().click()
  await notes.fill('Since the flood')
  await program.closeWindow()
  await program.start()
  const next = await program.mainPage()
  await next.locator('.toast', { hasText: 'Since the flood' }).waitFor()
  expect(await next.locator('.toast', { hasText: 'Dropped' }).count()).toBe(0)
})

test('a word for the dictionary that was not added yet is given back when its page goes', async () => {
  const program = await startProgram()
  const { page } = await openSampleSegment(program)
  const settings = await openSettings(page, 'dictionary')
  const field = settings.getByRole('textbox', { name: 'Enter a word to add...' })
  await field.fill('Velkorin')
  await field.press('Enter')
  // The word's row in the table shows that it was added, so only the second word is still pending
  // when the page goes.
  await settings.getByRole('cell', { name: 'Velkorin', exact: true }).waitFor()
  await field.fill('Slackwater')
  await page.keyboard.press('Control+t')
  await page.locator('.toast', { hasText: 'Slackwater' }).waitFor()
  expect(await page.locator('.toast', { hasText: 'Velkorin' }).count()).toBe(0)
})

test('the name of a new theme that was not saved yet is given back when its page goes', async () => {
  const program = await startProgram()
  const { page } = await openSampleSegment(program)
  const settings = await openSettings(page, 'studio')
  const field = page.getByTestId('save-new-theme-name-input')
  const openForm = () => settings.getByTestId('save-new-theme-dropdown-trigger').click()
  await openForm()
  await field.fill('Dropped')
  // The first name is abandoned with Escape and the second is left standing in the open form, so
  // just the second may return as a notice.
  await field.press('Escape')
  await field.waitFor({ state: 'detached' })
  await openForm()
  await field.fill('Slackwater')
  await page.keyboard.press('Control+[')
  const notice = page.locator('.toast', { hasText: 'Slackwater' })
  await notice.waitFor()
  expect(await page.locator('.toast', { hasText: 'Dropped' }).count()).toBe(0)

  // nobody has looked at it yet
  await loadAnew(page)
  // a notice is hidden from screen readers that are elsewhere
  await notice.getByRole('button', { name: 'Close', includeHidden: true }).click()
  await notice.waitFor({ state: 'detached' })
  // The event is sent by hand, so that whatever the page writes on leaving is written while the
  // test can still look. Listeners run before dispatchEvent returns, hence the read can follow
  // directly. getItem gives null only when the key is absent, so a closed notice must leave no
  // entry behind.
  const kept = await page.evaluate(() => {
    window.dispatchEvent(new Event('pagehide'))
    return localStorage.getItem('typedAhead')
  })
  expect(kept).toBeNull()
})

test('a name that cannot be stored keeps the window open, and in its field', async () => {
  const program = await startProgram()
  const { page, segmentId } = await openSampleSegment(program)
  await page.getByRole('treeitem', { name: 'New Segment' }).press('F2')
  // The locator matches only while the field has the focus, so reading its value further down also
  // proves that the focus was kept.
  const field = page.locator('.row-name-field:focus')
  await field.fill('Slack Water')
  // The name is typed before the trigger is set and is never confirmed with Enter, so it is the
  // closing window that has to store it.
  const database = openSqliteDatabase(join(program.workspace, appDirectoryName, WORKSPACE_DB_FILE))
  database.exec(
    "CREATE TRIGGER refuse BEFORE UPDATE ON segments BEGIN SELECT RAISE(ABORT, 'no'); END",
  )
  // The page asks for the closing itself, because the window is meant to stay open here and a
  // question has to be answered first.
  await page.evaluate(() => window.api.closeWindow())
  // a very busy machine may not get as far as the failure before the program asks
  const questions = ['Some changes could not be saved', 'Your latest changes are still saving']
  await program.answer(questions, 'Keep Larkspine open')
  // With the trigger gone, the second closing can store the name that is still in the field.
  database.exec('DROP TRIGGER refuse')
  database.close()

  expect(await field.inputValue()).toBe('Slack Water')
  await program.closeWindow()
  await program.start()
  const stored = (await program.mainPage()).evaluate(
    async id => (await window.api.getSegmentById(id)).name,
    segmentId,
  )
  expect(await stored).toBe('Slack Water')
})
