/*
 * Works through the study page and the bookshelves with mouse and keyboard, and compares what the
 * page shows with what `window.api` returns. The helpers at the top find elements by role and
 * exact name; those further down drag, open menus by key and fill a library. Results that come
 * later than the gesture are polled for. Many steps rest on the focus or the open menu left by the
 * step before, so their order matters, and where the focus lands is often the very thing tested.
 */
import { resolve } from 'node:path'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { carryTo } from './lib/drawn'
import { openBook, PATIENTLY } from './lib/open-book'
import { openDialog } from './lib/popups'
import { loadAnew, openTabs } from './lib/sample-project'
import { chooseFiles, openSettings } from './lib/settings'
import { startProgram } from './lib/start-program'

/**
 * Exact names keep "Delete" from matching "Delete Ebb". Playwright ignores `exact` for a regular
 * expression, which therefore brings its own anchor, as in /^Today: /.
 */
const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true })
const item = (page: Page, name: string) => page.getByRole('menuitem', { name, exact: true })
const region = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
/**
 * Reads the `dd` directly after the `dt` whose whole text is the label, so "Net" does not find
 * "Net words".
 */
const figure = (within: Locator, label: string) =>
  within.locator(`dt:text-is("${label}") + dd`).first().textContent()

test('once a book has text, its name no longer waits to be typed over', async () => {
  const program = await startProgram()
  const page = await program.mainPage()
  await button(page, 'New project').click()
  // The name has to hold the focus first, or its absence after the import would prove nothing.
  await page.locator('h1 textarea:focus').waitFor()
  await openSettings(page, 'import')
  await chooseFiles(button(page, 'Choose files'), { 'Ebb.md': '# Ebb\n\nGulls rose.' })
  await button(page, 'Import').click()
  await page.getByText(/^Imported Ebb/).waitFor()
  await page.locator('.rail').getByRole('button', { name: 'Study' }).click()
  await region(page, 'Continue editing').waitFor()
  // `count` does not wait, so the study page must stand before it is asked.
  expect(await page.locator('h1 textarea:focus').count()).toBe(0)

  // the last part of the page to come: Chromium begins another step of undo when a placeholder is removed
  await page.getByText(/^Connections appear here/).waitFor()

  // nor when its last text has gone
  const name = page.locator('h1 textarea')
  await name.fill('Tides')
  await name.press('End')
  // one undo takes back all that was typed, not its last letter
  await page.keyboard.type(' of June')
  // All eight keys of " of June" go back together and leave the name that `fill` had set.
  await name.press('Control+z')
  expect(await name.inputValue()).toBe('Tides')
  await name.press('Enter')
  const text = page.getByRole('treeitem', { name: 'Ebb' })
  await text.press('Enter')
  await page.getByRole('textbox', { name: 'Ebb' }).waitFor()
  await text.press('Shift+F10')
  await item(page, 'Delete Ebb').press('Enter')
  await button(page, 'Write the first segment').waitFor()
  // `and` narrows the button to one that has the focus, so this waits for the focus too, which
  // must not have gone to the book's name.
  await button(page, 'New segment').and(page.locator(':focus')).waitFor()
})

test('a goal is set, and footer, timer and study count the same words', async () => {
  const { page } = await openBook(['Arrival'])
  const goToStudy = () => page.locator('.rail').getByRole('button', { name: 'Study' }).click()
  await goToStudy()
  const goalField = page.getByRole('textbox', { name: 'Word goal' })
  // Typed with a comma, as a writer might; the dialog below must show plain 9000.
  await goalField.pressSequentially('9,000')
  await goalField.press('Enter')
  await page.getByRole('tabpanel').and(page.locator(':focus')).waitFor({ timeout: 10_000 })
  await button(page, 'Adjust goal').click()
  const dialog = page.getByRole('dialog', { name: 'Project goal' })
  expect(await dialog.getByRole('textbox', { name: 'Word goal' }).inputValue()).toBe('9000')
  await button(dialog, 'Deadline: No deadline').click()
  await page.getByRole('button', { name: 'Go to the Next Month' }).click()
  // A day in the next month lies ahead whatever the date is today. The 20th also stands clear of
  // the days of neighbouring months that a calendar may show at its edges, so one cell matches.
  await page.getByRole('gridcell').getByText('20', { exact: true }).click()
  await button(dialog, 'Save').click()
  const goal = button(page, /^Today: /)
  // Takes the digits in the order of the label: first the words of today, then the pace. A
  // separator would split a number, 1,200 into 1 and 200, but 9000 words over at least 20 days
  // make no more than 450 a day.
  const readGoal = async () => (await goal.getAttribute('aria-label'))!.match(/\d+/g)!.map(Number)
  const [wordsBefore, perDay] = await readGoal()
  await expect.poll(() => figure(region(page, 'Momentum'), 'Needed pace')).toBe(`${perDay} /day`)

  await region(page, 'Continue editing').getByRole('link').click()
  await page.getByRole('textbox', { name: 'Arrival' }).locator('p').click()
  await page.keyboard.press('End')
  await button(page, 'Timer').click()
  await button(page, /^Minutes/).click()
  await page.keyboard.type('25')
  // who starts the timer begins to write at once
  await button(page, 'Start timer').click()
  // The time is up in the middle of the sentence: the dialog must not take the rest of it.
  await page.evaluate(() => {
    // Keeps the real clock. From the "b" of "bell" on, `Date.now` runs 25 × 60,000 ms ahead, which
    // is the 25 minutes set above, so the timer ends without a real wait.
    const { now } = Date
    const endTime = ({ key }: KeyboardEvent) => {
      if (key === 'b') Date.now = () => now() + 25 * 60_000
    }
    window.addEventListener('keydown', endTime)
  })
  // After the "b" come 23 more keys, about 1.4 seconds at this pace, which gives the dialog time
  // to open while letters are still arriving.
  await page.keyboard.type(' The bell rang nineteen times', { delay: 60 })
  const finished = page.getByRole('dialog', { name: 'Wow, you did the thing!' })
  // "The bell rang nineteen times" makes five words; if the dialog caught the keys halfway, fewer
  // could be counted.
  expect(await figure(finished, 'Net')).toBe('+5')
  await button(finished, 'Continue').click()
  await button(page, /^0 min \+5 -0/).waitFor()
  // The pace of the day has to stay as it was, although five words fewer are left to write.
  await expect.poll(readGoal, PATIENTLY).toEqual([wordsBefore! + 5, perDay])

  await goToStudy()
  await page.getByRole('tab', { name: 'Progress' }).click()
  await expect
    .poll(() => figure(region(page, 'Writing activity'), 'Net words'))
    .toBe(String(wordsBefore! + 5))
  await page.locator('[data-activity-date][aria-current]').hover()
  await page
    .getByRole('tooltip')
    .getByText(`Net: +${wordsBefore! + 5} words`)
    .waitFor()
  expect(await findSeriousFaults(page)).toEqual([])
})

/**
 * Titles come in the order of the page, so comparing them checks the places of the books as well
 * as their shelf.
 */
const booksOn = (page: Page, shelf: string) =>
  region(page, shelf)
    .locator('.book')
    .evaluateAll(books => books.map(book => book.getAttribute('title')))

/**
 * The hover puts the pointer on the middle of `from` before the press, so `to` is the point where
 * that middle is let go.
 */
async function drag(page: Page, from: Locator, to: { x: number; y: number }) {
  await from.hover()
  await page.mouse.down()
  await carryTo(page, to)
  await page.mouse.up()
  // dnd-kit takes a click within 50 ms for the end of the drag, which no hand can meet
  await page.waitForTimeout(100)
}

/**
 * `share` runs from the left edge to the right: 0.2 of a book 40 wide at x = 100 gives 108. The
 * height is the middle in any case. An element that is not visible has no box, so it must be shown
 * before this is called.
 */
async function pointIn(element: Locator, share = 0.5) {
  const { x, y, width, height } = (await element.boundingBox())!
  return { x: x + width * share, y: y + height / 2 }
}

/** Opens a book's menu and presses its entries, with the keyboard alone. */
async function chooseByKeys(page: Page, book: string, ...entries: Locator[]) {
  // that of the last book fades out, with entries of the same names
  await page.getByRole('menu').first().waitFor({ state: 'detached' })
  await button(page, `Options for ${book}`).press('Enter')
  // `press` waits for its entry and focuses it, so an entry of a submenu can follow the one that
  // opens it. Without entries the menu stays open for the caller.
  for (const entry of entries) await entry.press('Enter')
}

/**
 * The books are made one after another, so their ids follow the order of `names`. The 1 below, and
 * the ids used in the tests, count on a new database in which the first book gets 1.
 */
async function openLibrary(names: readonly string[]) {
  const picture = resolve('resources/template-banners/banner-3.jpg')
  // The picture's path is handed over at the start; the test that uploads it picks no file itself.
  const program = await startProgram({ environment: { LARKSPINE_E2E_IMAGE_DIALOG_PATHS: picture } })
  const page = await program.mainPage()
  await page.getByRole('heading', { level: 1 }).waitFor()
  const uuid = await page.evaluate(async names => {
    for (const name of names) {
      const { id } = await window.api.createProject(null)
      await window.api.updateProject({ id, name, spine_height: 130 })
    }
    localStorage.setItem('currentProjectId', '1')
    return (await window.api.getProjectById(1)).projects.uuid
  }, names)
  await openTabs(page, uuid, ['/overview'])
  return { program, page }
}

test('books are shelved, put in a series and archived, a picture is hung, and all stays in place', async () => {
  const { program, page } = await openLibrary(['Salt', 'Tide', 'Bell', 'Moth', 'Gull'])
  const book = (name: string) => button(page, `Open ${name}`)
  await button(page, 'Shelf options for Stories').click()
  await item(page, 'New shelf').hover()
  // a hand takes longer for a press than the field to appear
  await page.mouse.down()
  await page.getByRole('textbox', { name: 'Shelf name' }).waitFor()
  await page.mouse.up()
  // The name is typed in two halves with the pointer moved onto another entry in between. Hovering
  // must not take the focus from the field, or the "a" would be lost and no shelf would be called
  // "Sea".
  await page.keyboard.type('Se')
  await item(page, 'Rename shelf').hover()
  await page.keyboard.type('a')
  await page.keyboard.press('Enter')

  await drag(page, book('Salt'), await pointIn(page.getByText('Drag a book here')))
  await expect.poll(() => booksOn(page, 'Sea')).toEqual(['Salt'])
  // A moved book must keep the focus, whether it went by mouse or by menu, so that the keyboard
  // can go on from there.
  const hasFocus = (name: string) => book(name).and(page.locator(':focus')).waitFor()
  await hasFocus('Salt')
  // Let go left of Salt's middle, so that Tide lands before it and not behind.
  await drag(page, book('Tide'), await pointIn(book('Salt'), 0.2))
  await expect.poll(() => booksOn(page, 'Sea')).toEqual(['Tide', 'Salt'])
  await hasFocus('Tide')
  await chooseByKeys(
    page,
    'Bell',
    item(page, 'Move to shelf'),
    page.getByRole('menuitemradio', { name: 'Sea' }),
  )
  await hasFocus('Bell')

  await chooseByKeys(page, 'Tide', item(page, 'Add to series'), item(page, 'New series'))
  await page.getByRole('textbox', { name: 'Series name' }).fill('Harb')
  // The same trial as with the shelf: "Harb" and "our" must still come together as "Harbour".
  await item(page, 'Archive').hover()
  await page.keyboard.type('our')
  await page.keyboard.press('Enter')
  await button(page, 'Series options for Harbour').waitFor()
  await chooseByKeys(
    page,
    'Salt',
    item(page, 'Add to series'),
    page.getByRole('menuitemradio', { name: 'Harbour' }),
  )
  // Bell passes both books of the series in one step, once the shelf knows of the second
  await chooseByKeys(page, 'Salt')
  await item(page, 'Change series').waitFor()
  // The next call first waits until no menu is left, so this one has to be closed.
  await page.keyboard.press('Escape')
  await chooseByKeys(page, 'Bell', item(page, 'Reorder'), item(page, 'Move earlier'))
  // Bell goes from third to first in one step. Had it passed a single book, the order would be
  // Tide, Bell, Salt.
  await expect.poll(() => booksOn(page, 'Sea')).toEqual(['Bell', 'Tide', 'Salt'])

  // The space made here is looked for after the restart, as a `shelf_gap_before` of 50.
  await page.getByRole('separator', { name: 'Space before Moth' }).press('Shift+ArrowRight')
  await chooseByKeys(page, 'Gull', item(page, 'Archive'))
  await page.getByText('“Gull” moved to the archive').waitFor()
  await expect.poll(() => booksOn(page, 'Archive')).toEqual(['Gull'])
  await chooseByKeys(page, 'Moth', item(page, 'Customise book…'))
  await page.getByRole('switch', { name: 'Show cover' }).click()
  await page.keyboard.press('Escape')

  await button(page, 'Add image').click()
  await page.getByRole('button', { name: 'Upload image' }).click()
  await openDialog(page).first().waitFor({ state: 'detached' })
  const picture = (page: Page) => button(page, 'Image on the bookshelf')
  await picture(page).press('Shift+ArrowDown')
  // Held near the right edge, not in the middle. The same point must then lie exactly 60 further
  // right and 40 higher, so the picture may neither jump to the pointer nor change its size on the
  // way.
  const grip = await pointIn(picture(page), 0.9)
  await page.mouse.move(grip.x, grip.y)
  await page.mouse.down()
  await page.mouse.move(grip.x + 60, grip.y - 40, { steps: 4 })
  await page.mouse.up()
  await expect.poll(() => pointIn(picture(page), 0.9)).toEqual({ x: grip.x + 60, y: grip.y - 40 })
  expect(await findSeriousFaults(page)).toEqual([])
  // Position and size are kept from before the restart, and the picture must come back with both
  // unchanged.
  const hung = await picture(page).boundingBox()

  await program.closeWindow()
  await program.start()
  const again = await program.mainPage()
  await expect.poll(() => picture(again).boundingBox(), PATIENTLY).toEqual(hung)
  await expect
    .poll(() => Promise.all(['Stories', 'Sea', 'Archive'].map(shelf => booksOn(again, shelf))))
    .toEqual([['Moth'], ['Bell', 'Tide', 'Salt'], ['Gull']])
  // Other books and other columns may be there too; just the named fields are compared.
  expect(await again.evaluate(() => window.api.getAllProjects())).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ name: 'Moth', shelf_gap_before: 50, shelf_face: 'cover' }),
      expect.objectContaining({ name: 'Salt', series_id: 1, series_position: 1 }),
    ]),
  )
})

test('a book is pushed, renamed and resized, the archive is reordered, and a background is chosen', async () => {
  const { page } = await openLibrary(['Salt', 'Tide', 'Moth', 'Gull'])
  // Id 2 is Tide, the second name given above, and it stays the same book after the name becomes
  // Ebb.
  const stored = () => page.evaluate(async () => (await window.api.getProjectById(2)).projects)
  // Drags sideways from the middle of the handle; a negative `by` goes to the left.
  const pull = async (handle: Locator, by: number) => {
    const { x, y } = await pointIn(handle)
    await drag(page, handle, { x: x + by, y })
  }
  await pull(page.getByRole('separator', { name: 'Space before Tide' }), 40)
  await expect.poll(stored, PATIENTLY).toMatchObject({ shelf_gap_before: 40 })
  // Pulling the book itself 20 to the left takes the space before it from 40 down to 20.
  await pull(button(page, 'Open Tide'), -20)
  await expect.poll(stored, PATIENTLY).toMatchObject({ shelf_gap_before: 20 })

  await chooseByKeys(page, 'Tide', item(page, 'Rename'))
  await page.getByRole('textbox', { name: 'Rename book' }).and(page.locator(':focus')).waitFor()
  // The typed name has to replace "Tide", not follow it. Playwright sends the line break as Enter,
  // which confirms it.
  await page.keyboard.type('Ebb\n')
  await chooseByKeys(page, 'Ebb', item(page, 'Customise book…'))
  await button(page, 'Feather').click()
  await button(page, 'Dimensions').click()
  await page.getByRole('slider', { name: 'Lean' }).press('ArrowRight')
  await button(page, 'Book colour').click()
  await page.getByRole('textbox', { name: 'Hex colour' }).fill('aa3311')
  // Leaves the colour field by a click elsewhere; `force` skips Playwright's check that nothing
  // covers the heading. The colour typed as aa3311 must be stored as #AA3311.
  await page.locator('h1').click({ force: true })
  await expect.poll(stored, PATIENTLY).toMatchObject({
    name: 'Ebb',
    book_mark: 'FeatherIcon',
    spine_lean_degrees: 1,
    color: '#AA3311',
  })

  for (const name of ['Moth', 'Gull']) {
    await chooseByKeys(page, name, item(page, 'Archive'))
    // Waiting for each book to arrive fixes the order of the archive as Moth, Gull, which the drag
    // below then turns round.
    await button(region(page, 'Archive'), name).waitFor()
  }
  const archived = region(page, 'Archive').locator('[draggable="true"]')
  await archived.last().dragTo(archived.first())
  await expect.poll(() => booksOn(page, 'Archive'), PATIENTLY).toEqual(['Gull', 'Moth'])
  await chooseByKeys(page, 'Gull', item(page, 'Restore'))
  // The restored book goes to the end of its shelf, behind Ebb.
  await expect.poll(() => booksOn(page, 'Stories'), PATIENTLY).toEqual(['Salt', 'Ebb', 'Gull'])
  // into the empty space behind the others
  await pull(button(page, 'Open Salt'), 400)
  await expect.poll(() => booksOn(page, 'Stories'), PATIENTLY).toEqual(['Ebb', 'Gull', 'Salt'])

  await button(page, 'Background').click()
  await button(page, 'Image').click()
  await page.getByRole('dialog', { name: 'Gallery' }).locator('img').first().click()
  await button(page, 'Confirm').click()
  await page.getByRole('spinbutton', { name: 'Opacity' }).fill('40')
  await page.keyboard.press('Enter')
  // The field counts in percent while the setting is a fraction, so 40 is stored as 0.4.
  await expect
    .poll(() => page.evaluate(() => window.api.getOverviewBackground()), PATIENTLY)
    .toMatchObject({ mode: 'image', settings: { opacity: 0.4 } })
  // Closes what is still open before the animations are counted. Those bound to another timeline
  // than the document's, such as one driven by scrolling, are left out of the count.
  await page.keyboard.press('Escape')

  // Nothing moves while the writer only looks.
  await expect
    .poll(
      () =>
        page.evaluate(
          () =>
            document
              .getAnimations()
              .filter(
                ({ playState, timeline }) =>
                  playState === 'running' && timeline === document.timeline,
              ).length,
        ),
      PATIENTLY,
    )
    .toBe(0)
})

test('an archived book can be brought back after the last other one is deleted', async () => {
  const { page } = await openLibrary(['Salt', 'Moth'])
  await chooseByKeys(page, 'Moth', item(page, 'Archive'))
  await button(region(page, 'Archive'), 'Moth').waitFor()
  // Moth's own button leaves the shelf with the book, so the focus has to pass to the book that
  // remains.
  await button(page, 'Options for Salt').and(page.locator(':focus')).waitFor()
  await chooseByKeys(page, 'Salt', item(page, 'Delete…'))
  await page.getByText('“Salt · 0 words”').waitFor()
  await button(page, 'Delete').click()
  await button(page, 'Restore: Moth').click()
  await page.getByRole('heading', { name: 'Continue where you left off' }).waitFor()
})

test('the way back from the settings ends on the page of all books, not in nowhere', async () => {
  const program = await startProgram()
  const page = await program.mainPage()
  await button(page, 'New project').waitFor()
  // Made through the api and not by the page's own button, so the page is loaded anew to show the
  // book.
  await page.evaluate(() => window.api.createProject(null))
  await loadAnew(page)
  await page.getByRole('link', { name: 'Settings' }).press('Enter')
  // The shortcut goes to whatever has the focus, so the settings must hold it before the keys are
  // pressed.
  await page.getByRole('main', { name: 'Settings' }).and(page.locator(':focus')).waitFor()
  await page.keyboard.press('Control+[')
  // The button is sought inside a `main` that has the focus itself. If the focus had fallen back
  // to the body, nothing would match, even with the right page showing.
  await page.locator('main:focus').getByRole('button', { name: 'New story' }).waitFor()
})
