/*
 * Works the tab strip, the split panes and the chapter's scroll position by keyboard, menu and
 * mouse. Control with a number picks a tab by its place in the strip, counted from 1, so what a
 * key does depends on the tabs opened before it. Tabs are stored under the book's uuid and outlast
 * a restart, which several tests use to set up their state. Whether the text stayed in place is
 * judged by the height of a known line before and after a change.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openBook } from './lib/open-book'
import { makeSampleProject, openSampleSegment } from './lib/sample-project'
import { openSettings } from './lib/settings'
import { startProgram } from './lib/start-program'

const tabStrip = (page: Page) => page.getByRole('navigation', { name: 'Tabs' })
/**
 * The names begin with "Open tab", which leaves out the "Close tab" buttons in the same strip, so
 * counts and positions are those of tabs.
 */
const openTabs = (page: Page) => tabStrip(page).getByRole('button', { name: /^Open tab / })
/**
 * Waiting for a title in the pressed tab makes sure that a switch is done before the next key is
 * sent.
 */
const current = (page: Page) =>
  tabStrip(page).getByRole('button', { name: /^Open tab /, pressed: true })

/**
 * The project is made in the first window and opened by the restart, which leaves one tab,
 * "Study". Tests count their tabs from there.
 */
async function startWithProject() {
  const program = await startProgram()
  const landing = await program.mainPage()
  await landing.getByRole('heading', { level: 1 }).waitFor()
  const project = await makeSampleProject(landing)
  await program.closeWindow()
  await program.start()
  const page = await program.mainPage()
  await current(page).getByText('Study').waitFor()
  return { program, page, project }
}

test('tabs open, change and close by keyboard, and are there again after a start', async () => {
  const { program, page } = await startWithProject()
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  await page.keyboard.press('Control+t')
  await openTabs(page).nth(2).waitFor()
  await page.keyboard.press('Control+1')
  await current(page).getByText('Study').waitFor()

  // The command changes the page in the current tab and opens no further one: "Study" becomes
  // "Library", and the strip still has three tabs.
  await page.getByRole('button', { name: 'Search', exact: true }).click()
  await page.getByPlaceholder('type > for commands').fill('>library')
  await page.keyboard.press('Enter')
  await current(page).getByText('Library').waitFor()
  // after a choice the keys are the page's, not those of the button that led to the palette
  await page.locator('main:focus').waitFor()
  // nor do they leave the page when it had the focus already
  await page.keyboard.press('Control+1')
  await page.locator('main:focus').waitFor({ timeout: 5000 })

  // Closes "Library", the first of three. The two new pages are left, one of them current, and
  // this is what the restart has to bring back.
  await page.keyboard.press('Control+w')
  await openTabs(page).nth(2).waitFor({ state: 'detached' })
  await current(page).getByText('New page').waitFor()

  await program.closeWindow()
  await program.start()
  const again = await program.mainPage()
  await current(again).getByText('New page').waitFor()
  await expect.poll(() => openTabs(again).count()).toBe(2)
})

/** Writes "Ebb" into a chapter, and goes on to a new tab. */
async function leaveChapter() {
  const program = await startProgram()
  const { page } = await openSampleSegment(program)
  const text = page.locator('.tiptap')
  await text.click()
  await page.keyboard.type('Ebb')
  await page.keyboard.press('Control+t')
  // once it has the focus, the new page takes it from nobody
  await page.locator('.new-page-search input:focus').waitFor()
  return { page, text }
}

test('whoever comes back to a chapter by keyboard writes on at once', async () => {
  const { page, text } = await leaveChapter()
  await page.keyboard.press('Control+1')
  // Nothing is clicked or awaited before these words. They reach "Ebb" only if the switch itself
  // puts the focus and the caret back where they were.
  await page.keyboard.type(' and flow')
  await text.getByText('Ebb and flow').waitFor()
})

test('no key leads to another tab behind an open dialog, where the next words would change its text unseen', async () => {
  const { page, text } = await leaveChapter()

  await page.keyboard.press('Control+p')
  const search = page.getByRole('dialog').getByPlaceholder('type > for commands')
  await search.pressSequentially('gu')
  // The word is split around the key. If the key changed tabs, the field would keep "gu" and "lls"
  // would go into the chapter.
  await page.keyboard.press('Control+1')
  await page.keyboard.type('lls')
  await expect.poll(() => search.inputValue()).toBe('gulls')
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'Open type add menu' }).click()
  await page.getByRole('menuitem', { name: 'Create type' }).click()
  const name = page.getByRole('dialog').getByRole('textbox').first()
  await name.waitFor()
  await page.keyboard.press('Control+1')
  // This second shortcut has to be held back as well. The count of 0 below is taken after the name
  // has arrived in the field, when the keys before it have been handled.
  await page.keyboard.press('Control+Shift+M')
  await page.keyboard.type('Birds')
  await expect.poll(() => name.inputValue()).toBe('Birds')
  expect(await page.locator('.shell-manuscript').count()).toBe(0)
  await page.getByRole('dialog').getByRole('button', { name: 'Cancel' }).click()

  // With the dialogs closed the key works again. The exact match would fail if any of the words
  // typed above had reached the chapter.
  await page.keyboard.press('Control+1')
  await text.getByText('Ebb', { exact: true }).waitFor()
})

test('two pages stand side by side, each with its own', async () => {
  const { page } = await startWithProject()
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  const zone = page.getByText('Open on the right')
  await tabStrip(page).locator('.tab').first().hover()
  await page.mouse.down()
  // Moves in several steps, so that the page sees a drag and not a single jump. The zone is looked
  // for only afterwards, while the button is still down.
  await page.mouse.move(600, 300, { steps: 5 })
  await zone.hover()
  await page.mouse.up()
  const panes = page.locator('section.pane')
  await panes.nth(1).getByText('Study').first().waitFor()

  const line = page.getByRole('separator', { name: 'Resize workspace panes' })
  // End takes the divider to its limit, which is 0.8 and not 1, so neither pane can be pushed away
  // entirely.
  await line.press('End')
  expect(await line.getAttribute('aria-valuenow')).toBe('0.8')
  await tabStrip(page).getByRole('button', { name: 'Close tab New page' }).click()
  // The locator is looked up anew each time, so "detached" means that no pane is left at all: a
  // single page stands without this element.
  await panes.first().waitFor({ state: 'detached' })
  await current(page).getByText('Study').waitFor()

  // the same without a mouse
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  await chooseInMenu(current(page), 'Move left')
  await expect.poll(() => openTabs(page).nth(1).innerText()).toBe('New page')
  await chooseInMenu(openTabs(page).first(), 'Open on the right')
  await panes.nth(1).getByText('Study').first().waitFor()
})

// On the left the new page comes before the text, on the right after it, so the text is tried in
// both places.
test.for(['left', 'right'])('a text keeps its undo steps beside a page on the %s', async side => {
  const program = await startProgram()
  const { page } = await openSampleSegment(program)
  const text = page.locator('.tiptap')
  const words = text.getByText('Ebb', { exact: true })
  await text.click()
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  await page.keyboard.press('Control+1')
  await text.click()
  await page.keyboard.type('Ebb')
  // The layout changes after "Ebb" was typed. An editor built anew for the split would have no
  // history, and the undo below would leave the word standing.
  await chooseInMenu(openTabs(page).nth(1), `Open on the ${side}`)
  const panes = page.locator('section.pane')
  await panes.nth(1).waitFor()
  await text.click()
  await page.keyboard.press('Control+z')
  await words.waitFor({ state: 'detached' })
  await page.keyboard.press('Control+y')
  await words.waitFor()

  await tabStrip(page).getByRole('button', { name: 'Close tab New page' }).first().click()
  await panes.first().waitFor({ state: 'detached' })
  await text.click()
  // The redo put "Ebb" back, so there is a step to undo once more, now after the change back to a
  // single page.
  await page.keyboard.press('Control+z')
  await words.waitFor({ state: 'detached' })
})

test('the lines in view stay there when a page is opened and closed beside them', async () => {
  const { page } = await openBook(['Ebb'])
  const text = page.locator('.tiptap')
  await text.getByText('Ebb.').click()
  // Pushes "Sandbank" well down the page, so that its place depends on how far the text is
  // scrolled.
  for (let count = 0; count < 30; count += 1) await page.keyboard.press('Enter')
  await page.keyboard.type('Sandbank')
  await page.keyboard.press('Enter')
  // in a narrow pane, only what follows grows
  await page.keyboard.insertText('Gulls. '.repeat(3000))
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  await page.keyboard.press('Control+1')
  await text.getByText('Sandbank').click()
  // Heights are compared in steps of ten pixels, which forgives small shifts: 437 and 443 both
  // give 44, while 446 gives 45.
  const heightOfLine = async () =>
    Math.round((await text.getByText('Sandbank').boundingBox())!.y / 10)
  const before = await heightOfLine()

  await chooseInMenu(openTabs(page).nth(1), 'Open on the right')
  await page.locator('section.pane').nth(1).waitFor()
  await expect.poll(heightOfLine, { timeout: 5000 }).toBe(before)
  await tabStrip(page).getByRole('button', { name: 'Close tab New page' }).first().click()
  await page.locator('section.pane').first().waitFor({ state: 'detached' })
  await expect.poll(heightOfLine, { timeout: 5000 }).toBe(before)
})

test('a chapter shows the same lines when the window or the zoom changes, also meanwhile', async () => {
  const { page } = await openBook(['Ebb'])
  await page.setViewportSize({ width: 1440, height: 900 })
  const text = page.locator('.tiptap')
  await text.getByText('Ebb.').click()
  // Here the long paragraph stands above "Sandbank", 21,000 characters of it. A narrower window
  // breaks it into more lines and would push the line down if the scroll position were not
  // adjusted.
  await page.keyboard.insertText('Gulls. '.repeat(3000))
  for (let count = 0; count < 40; count += 1) await page.keyboard.press('Enter')
  await page.keyboard.type('Sandbank')
  const heightOfLine = async () =>
    Math.round((await text.getByText('Sandbank').boundingBox())!.y / 10)
  const before = await heightOfLine()

  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  // The width changes while the chapter is behind another tab, so its place has to be put right on
  // return. The change back to 1440 happens with the chapter in view.
  await page.setViewportSize({ width: 700, height: 900 })
  await page.keyboard.press('Control+1')
  await text.getByText('Sandbank').waitFor()
  await expect.poll(heightOfLine, { timeout: 5000 }).toBe(before)
  await page.setViewportSize({ width: 1440, height: 900 })
  await expect.poll(heightOfLine, { timeout: 5000 }).toBe(before)

  // the bar above the text hides the end of the long paragraph
  const topLine = text.locator('p:empty, p:has(> br)').first()
  await topLine.evaluate(line => {
    const scroller = line.closest('.editor-scroller')!
    // Adds the distance between the two tops: with the line at 500 and the scroller at 120, it
    // scrolls 380 further and the line stands at the upper edge.
    scroller.scrollTop += line.getBoundingClientRect().top - scroller.getBoundingClientRect().top
  })
  const scrolled = await heightOfLine()
  const width = await text.evaluate(element => element.clientWidth)
  await page.setViewportSize({ width: 700, height: 900 })
  // The text has to be narrower before heights are compared, or the poll could pass on the old
  // layout.
  await expect.poll(() => text.evaluate(element => element.clientWidth)).toBeLessThan(width)
  await expect.poll(heightOfLine, { timeout: 5000 }).toBe(scrolled)

  // Zoom doubles the distances between lines, so "Sandbank" has to move. The line at the upper
  // edge is the one that can stay.
  const heightOfTopLine = async () => Math.round((await topLine.boundingBox())!.y / 10)
  const top = await heightOfTopLine()
  await page.getByRole('button', { name: 'Editor zoom: 100%' }).click()
  await page.getByRole('button', { name: '200%' }).click()
  await page.getByRole('button', { name: 'Editor zoom: 200%' }).waitFor()
  // Read once and without polling: as soon as the button says 200%, the line has to be in its
  // place.
  expect(await heightOfTopLine()).toBe(top)

  // nor does the end of the text leave the window
  await topLine.evaluate(line => line.closest('.editor-scroller')!.scrollTo(0, 1e6))
  expect(await heightOfLine()).toBeGreaterThan(30)
})

test('a chapter comes back with the same lines where its open inspector has no room', async () => {
  const { page } = await openBook(['Ebb'])
  await page.setViewportSize({ width: 1440, height: 900 })
  const text = page.locator('.tiptap')
  await text.getByText('Ebb.').click()
  // "Terns." ends the long paragraph, so the last search has a word far from where its paragraph
  // begins.
  await page.keyboard.insertText(`${'Gulls. '.repeat(3000)}Terns.`)
  await page.keyboard.press('Enter')
  await page.keyboard.type('Sandbank')
  for (let count = 0; count < 40; count += 1) await page.keyboard.press('Enter')
  await text.getByText('Sandbank').click()
  const inspector = page.getByRole('button', { name: 'Show or hide the inspector' })
  // The button toggles, so it is pressed only when the inspector is closed.
  if ((await inspector.getAttribute('aria-expanded')) === 'false') await inspector.click()
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  await page.setViewportSize({ width: 700, height: 900 })
  await page.keyboard.press('Control+1')
  await text.getByText('Sandbank').click()
  const heightOfLine = async () =>
    Math.round((await text.getByText('Sandbank').boundingBox())!.y / 10)
  const before = await heightOfLine()

  await page.keyboard.press('Control+2')
  await current(page).getByText('New page').waitFor()
  await page.keyboard.press('Control+1')
  await text.getByText('Sandbank').waitFor()
  await expect.poll(heightOfLine, { timeout: 5000 }).toBe(before)

  // words that are searched for are shown instead of them
  await text.press('Control+Home')
  await expect.poll(heightOfLine, { timeout: 5000 }).toBeGreaterThan(90)
  // Leaves a scroll position that does not show "Sandbank". If the chapter came back to it after
  // the search, the check below 90 would fail.
  await text.evaluate(element => element.closest('.editor-scroller')!.scrollTo(0, 200))
  await page.keyboard.press('Control+2')
  await page.locator('.new-page-search input').fill('Sandbank')
  await page.getByRole('option', { name: 'Ebb' }).waitFor()
  await page.keyboard.press('Enter')
  await text.getByText('Sandbank').waitFor()
  // the lines of before would take their place a frame later
  await page.waitForTimeout(500)
  expect(await heightOfLine()).toBeLessThan(90)

  // also where their paragraph is longer than the page
  await page.keyboard.press('Control+t')
  await page.locator('.new-page-search input').fill('Terns')
  await page.getByRole('option', { name: 'Ebb' }).waitFor()
  await page.keyboard.press('Enter')
  // Measures the caret, because the box of a paragraph longer than the page does not tell where
  // the word is. It gives null until the selection is in the text that ends with "Terns.", and the
  // poll goes on until then.
  const heightOfCaret = () =>
    text.evaluate(({ ownerDocument: page }) => {
      const selection = page.getSelection()
      return selection?.anchorNode?.textContent?.endsWith('Terns.')
        ? selection.getRangeAt(0).getBoundingClientRect().y
        : null
    })
  await expect.poll(heightOfCaret, { timeout: 5000 }).toBeGreaterThan(0)
  expect(await heightOfCaret()).toBeLessThan(900)
})

/**
 * Opens the tab's menu by keyboard and goes down until the named item has the focus. The focus is
 * checked before each step, so an item that has it from the start is not passed over. The name has
 * to be one that the arrow keys can reach, as nothing else ends the loop.
 */
async function chooseInMenu(tab: Locator, name: string) {
  await tab.press('Shift+F10')
  const item = tab.page().getByRole('menuitem', { name })
  await item.waitFor()
  while (!(await item.evaluate(element => element === document.activeElement))) {
    await tab.page().keyboard.press('ArrowDown')
  }
  await tab.page().keyboard.press('Enter')
}

test('a number that now names another book opens none, and its tabs stay with the old one', async () => {
  const { program, page, project } = await startWithProject()
  await page.keyboard.press('Control+t')
  await current(page).getByText('New page').waitFor()
  // shows without a book, too
  await openSettings(page, 'backups-sync')
  // as after a restore, or in another workspace
  await page.evaluate(uuid => {
    const tabs = localStorage.getItem(`workspaceTabs:${uuid}`) ?? ''
    localStorage.setItem('workspaceTabs:another book', tabs)
    localStorage.setItem('currentProjectUuid', '"another book"')
  }, project.uuid)
  await program.closeWindow()
  await program.start()
  const landing = await program.mainPage()
  await landing.getByRole('heading', { name: 'Continue where you left off' }).waitFor()
  // Tabs are stored under the current uuid, and one of them needs no book, yet none may show.
  expect(await tabStrip(landing).count()).toBe(0)

  // This button leads to the old book: its uuid becomes the current one again, and both of its
  // tabs are back.
  await landing.getByRole('button', { name: 'New Project' }).first().click()
  await openTabs(landing).nth(1).waitFor()
  await expect
    .poll(() => landing.evaluate(() => localStorage.getItem('currentProjectUuid')))
    .toBe(JSON.stringify(project.uuid))
})
