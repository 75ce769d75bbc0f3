/*
 * Builds manuscripts in the side panel and checks how the panel, the reader and the stored data
 * agree. The tests share one program and one page and run in order, each going on from what the
 * earlier ones left: the first puts together "New Manuscript", which the reader, quotation and
 * cover tests then use. A second manuscript, "For my agent", is added later, and both are deleted
 * before the last test, which stores a long one of its own and loads the page anew. A test run by
 * itself would therefore lack its starting point.
 */
import { doc, node, paragraph, text, title, titledDoc } from '@shared/content/testing/documents'
import type { Locator, Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { findSeriousFaults } from './lib/accessibility'
import { carryTo, drawn } from './lib/drawn'
import { pressQuickly } from './lib/keyboard'
import { makeProject, manuscriptPanel } from './lib/make-manuscript'
import { openDialog } from './lib/popups'
import { loadAnew } from './lib/sample-project'
import { shareProgram } from './lib/start-program'

const program = shareProgram()
let page: Page
let panel: Locator

const button = (name: string) => page.getByRole('button', { name, exact: true })
const menuItem = (name: string) => page.getByRole('menuitem', { name, exact: true })
/**
 * A string in `hasText` matches any part of the text and ignores case, so a name must not occur in
 * the text of another row.
 */
const row = (name: string) => panel.locator('.manuscript-row-body', { hasText: name })
const listed = (section: string) =>
  panel.getByRole('list', { name: section }).locator('[title]').allTextContents()

beforeAll(async () => {
  const { landing, projectId, openAt } = await makeProject(program())
  // Thirty paragraphs of five sentences, 13 words each, make 1950 words a chapter, so that each
  // runs over several pages.
  const prose = Array.from({ length: 30 }, () =>
    'The tide went out and took the bells with it, one by one. '.repeat(5),
  )
  const chapters = ['Ebb', 'Flood', 'Slack Water'].map(name => ({
    projectId,
    name,
    description: titledDoc(name, ...prose),
  }))
  const sentence = 'Notwithstanding extraordinary circumstances, understanding prevailed. '
  // The zero to seven leading words shift the text from paragraph to paragraph, so that lines
  // break at different places. The dashes stand between italic words, where a change of style
  // meets a possible line break.
  const quotation = Array.from({ length: 60 }, (_, index) =>
    paragraph(
      'Aye, '.repeat(index % 8) + sentence.repeat(3),
      ...Array.from({ length: 9 }, () => [text('aye', 'italic'), '—']).flat(),
    ),
  )
  const letter = {
    projectId,
    name: 'Letter',
    description: doc(title('Letter'), node('blockquote', ...quotation)),
  }
  await landing.evaluate(
    async json => {
      // Awaited one by one, so that the segments are created in the order of the list.
      for (const segment of JSON.parse(json)) await window.api.importSegment(segment)
    },
    JSON.stringify([...chapters, letter]),
  )
  // The quotation test depends on this: it expects justified text and hyphens at line ends.
  await landing.evaluate(
    projectId =>
      window.api.upsertEditorAppearancePreferences({
        projectId,
        scope: 'segment',
        textAlignPreset: 'justify',
        hyphenation: true,
      }),
    projectId,
  )
  page = await openAt(['/new-page'])
  panel = manuscriptPanel(page)
})

/** `share` is how far down the target it is let go. */
async function drag(from: Locator, to: Locator, share: number) {
  const [start, end] = [(await from.boundingBox())!, (await to.boundingBox())!]
  await page.mouse.move(start.x + 20, start.y + start.height / 2)
  await page.mouse.down()
  // Moving in steps gives the page a series of mouse moves, as in a real drag, where a single jump
  // would give it one. With a `share` of 0.9 the mouse ends near the lower edge of the target,
  // with 0.5 in its middle.
  await page.mouse.move(end.x + 60, end.y + end.height * share, { steps: 12 })
  // Let go too early, the drop would have no target yet. The indicator shows that the page has
  // found one.
  await panel.locator('.drop-indicator, [data-over]').first().waitFor()
  await drawn(page)
  await page.mouse.up()
}

test('a manuscript is put together by menu, by mouse and by keyboard', async () => {
  await button('Create manuscript').click()
  // Enter goes to whatever has the focus, so the name field must have it first.
  await panel
    .getByRole('textbox', { name: 'Manuscript name' })
    .and(page.locator(':focus'))
    .waitFor()
  await page.keyboard.press('Enter')
  await panel.and(page.locator(':focus')).waitFor()
  await button('Show or hide Body').click()
  // `nth(2)` is the third match, so this waits until at most two sections still show the
  // placeholder. The entry is then added while Body is folded away, and must be listed all the
  // same.
  await panel.getByText('Drop a segment here').nth(2).waitFor({ state: 'detached' })
  await button('Add Body').click()
  await menuItem('Add segment').click()
  // The spaces and the odd capitals are on purpose: the search has to find "Ebb" despite them.
  await page.getByRole('searchbox', { name: 'Search segments' }).fill(' eBB ')
  await menuItem('Ebb').click()
  await expect.poll(() => listed('Body')).toEqual(['Ebb'])

  const inSidebar = (name: string) =>
    page.locator('.sidebar-area').getByRole('link', { name: `Open segment: ${name}` })
  // let go a little above the first row
  await drag(inSidebar('Flood'), button('Show or hide Body'), 0.9)
  await expect.poll(() => listed('Body')).toEqual(['Flood', 'Ebb'])
  await drag(inSidebar('Slack Water'), panel.getByText('Drop a segment here').last(), 0.5)
  await expect.poll(() => listed('Back matter')).toEqual(['Slack Water'])
  // This carries an entry from one section to another. At 0.8 of its height the mouse is in the
  // lower part of the row "Ebb", so the entry lands after it.
  await drag(row('Slack Water'), row('Ebb'), 0.8)
  await expect.poll(() => listed('Body')).toEqual(['Flood', 'Ebb', 'Slack Water'])

  await row('Flood').focus()
  // Space picks the row up, the arrow carries it one place down, and the second Space lets it go.
  await pressQuickly(page, 'Space', 'ArrowDown', 'Space')
  await expect.poll(() => listed('Body')).toEqual(['Ebb', 'Flood', 'Slack Water'])
  expect(await findSeriousFaults(page, '#manuscript-panel')).toEqual([])

  await button('Add Front matter').press('Enter')
  await menuItem('Add title').press('Enter')
  await page.keyboard.type('Low Water\n')
  await expect.poll(() => listed('Front matter')).toEqual(['Low Water'])
  await row('Low Water').and(page.locator(':focus')).waitFor()

  await button('Close manuscript').press('Enter')
  // The press waits for a button that also has the focus, so it shows that closing the panel hands
  // the focus to the button that opens it.
  await button('Open manuscript view').and(page.locator(':focus')).press('Enter')

  // where the sidebar has no such button, the keyboard goes on in the page
  await page.getByRole('link', { name: 'Help' }).click()
  await button('Close manuscript view').waitFor({ state: 'detached' })
  await button('Close manuscript').press('Enter')
  await page.locator('main:focus, main :focus').waitFor()
  await page.keyboard.press('Control+[')
  await button('Open manuscript view').press('Enter')

  const rename = async (from: string, to: string) => {
    await inSidebar(from).first().press('F2')
    await page.keyboard.type(`${to}\n`)
  }
  // For a moment two segments are called "Flood". Their rows then show how the text begins, to
  // tell them apart, and the second match proves that both do.
  await rename('Ebb', 'Flood')
  await row('Flood').getByText('The tide went out').nth(1).waitFor()
  // Takes the first "Flood" of the sidebar. The order checked next shows that it was the former
  // "Ebb" and that renaming moved no entry.
  await rename('Flood', 'Ebb')
  await expect.poll(() => listed('Body')).toEqual(['Ebb', 'Flood', 'Slack Water'])
})

test('the reader follows the rules, the panel and its own contents', async () => {
  await button('Add Front matter').click()
  await menuItem('Table of Contents').click()
  await row('Table of Contents').waitFor()
  await row('Slack Water').click()
  const reader = page.getByRole('main').getByRole('region', { name: 'New Manuscript' })
  // The table of contents names the chapters too, and comes before them. The last match is thus
  // the heading of the chapter itself.
  const topOf = async (text: string) =>
    (await reader.locator('.pag-line', { hasText: text }).last().boundingBox())!.y
  await expect.poll(() => topOf('Slack Water')).toSatisfy((top: number) => top > 0 && top < 300)
  // so that the space bar scrolls it, and doesn't pick up the chapter
  await reader.and(page.locator(':focus')).waitFor()

  await button('Body rules').click()
  const footer = page.getByRole('switch', { name: 'Running footer' })
  await footer.hover()
  const place = await footer.boundingBox()
  await footer.click()
  await page.getByRole('textbox', { name: 'Running footer text' }).fill('{title}, page {page}')
  // Turning the footer on brings up a text field. The switch must not move away from under the
  // mouse because of it.
  expect(await footer.boundingBox()).toEqual(place)
  await page.getByRole('spinbutton', { name: 'Start at' }).fill('41')
  await page.getByRole('switch', { name: 'Running header' }).click()
  expect(await findSeriousFaults(page, '[role="dialog"]')).toEqual([])
  await page.keyboard.press('Escape')

  await button('Page').click()
  await reader.locator('.pag-line', { hasText: 'Slack Water' }).waitFor()
  await row('Table of Contents').click()
  await reader.getByText('Table of Contents').waitFor()
  expect(await findSeriousFaults(page, 'main')).toEqual([])
  await reader.getByRole('link', { name: /Ebb.*41/ }).click()
  await reader.getByText('New Manuscript, page 41').waitFor()
  await reader.press('ArrowRight')
  await reader.getByText('New Manuscript, page 42').waitFor()
  // This counter runs through the whole manuscript from 1, whatever the Body rules say. Body
  // starts at 41, two pages come before it, and so the page numbered 42 is the fourth.
  await page.getByText(/^Page 4 of \d+$/).waitFor()
  await button('Scroll').click()
  const pageAtTop = () =>
    reader.evaluate(region => {
      const top = region.getBoundingClientRect().top
      const pages = [...region.querySelectorAll('.pag-page')]
      // The first page that reaches more than 20 pixels below the upper edge counts as the one at
      // the top, so a remnant of the page before is passed over. The index starts at 0: page 4
      // gives 3.
      return pages.findIndex(page => page.getBoundingClientRect().bottom > top + 20)
    })
  await expect.poll(pageAtTop).toBe(3)

  // The footer is changed while the reader is gone from view, so the reader has to lay out its
  // pages again on return and still find its place.
  const changeFooterElsewhere = async (footer: string) => {
    await button('New tab').click()
    await reader.waitFor({ state: 'detached' })
    await button('Body rules').click()
    await page.getByRole('textbox', { name: 'Running footer text' }).fill(footer)
    await page.keyboard.press('Enter')
    await page.keyboard.press('Escape')
  }
  await changeFooterElsewhere('{title}, leaf {page}')
  await page.getByRole('button', { name: 'Open tab New Manuscript' }).click()
  await reader.getByText('New Manuscript, leaf 41').waitFor()
  await expect.poll(pageAtTop).toBe(3)

  // nor do the new pages hold it up on its way to a chapter
  await changeFooterElsewhere('{title}, sheet {page}')
  // Scrolling may now be animated, so that the pages are renewed while the reader is still under
  // way. The last line of the test takes the setting back for the tests that follow.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await row('Ebb').click()
  await reader.getByText('New Manuscript, sheet 41').waitFor()
  await expect.poll(() => topOf('Ebb')).toSatisfy((top: number) => top > 0 && top < 300)
  await page.emulateMedia({ reducedMotion: null })
})

test('a quotation is hyphenated and justified, and leaves no line of a paragraph alone', async () => {
  await button('Add Body').click()
  await menuItem('Add segment').click()
  await page.getByRole('searchbox', { name: 'Search segments' }).fill('Letter')
  await menuItem('Letter').click()
  await row('Letter').click()
  // The quotation is cut into one slice for each page it touches. Waiting for the second makes
  // sure that there is a cut to examine.
  const slices = page.locator('.pag-fragment:has(.pag-structure)')
  await slices.nth(1).waitFor()
  const seen = await slices.evaluateAll(slices =>
    slices.map(slice => {
      const { top, bottom } = slice.getBoundingClientRect()
      const lineCounts = [...slice.querySelectorAll('p')].map(paragraph => {
        const range = document.createRange()
        range.selectNodeContents(paragraph)
        // A line can yield several rectangles, one for each run of text, such as the italic words.
        // Those of one line share a rounded middle: a top of 100 and a height of 20 give 110 each
        // time, which the set counts once.
        const middles = [...range.getClientRects()].map(line =>
          Math.round(line.top + line.height / 2),
        )
        // Lines outside the slice belong to other pages. A paragraph that lies wholly outside thus
        // counts 0 lines, and one that is cut counts those shown here.
        return new Set(middles.filter(middle => middle > top && middle < bottom)).size
      })
      return {
        lineCounts,
        text: slice.textContent,
        unbrokenDashes: [...slice.querySelectorAll('[style*=nowrap]')].filter(
          joined =>
            new Set([...joined.getClientRects()].map(({ top }) => Math.round(top))).size === 1,
        ).length,
        align: getComputedStyle(slice.querySelector('p')!).textAlign,
      }
    }),
  )
  for (const { lineCounts, text, align, unbrokenDashes } of seen) {
    // Two dashes split a text into three parts, hence the minus one. The numbers agree when each
    // dash sits in a piece that stays on one line.
    expect(unbrokenDashes).toBe(text.split('—').length - 1)
    expect(lineCounts).not.toContain(1)
    // the outermost paragraphs and the next ones: all sixty on each page would use up the memory
    expect(lineCounts.filter(count => count === 0).length).toBeLessThanOrEqual(4)
    expect(align).toBe('justify')
    // Hyphens at line ends have to be real characters, with no soft hyphen left in the text. The
    // source has no hyphen between letters, so the match below can come from hyphenation alone.
    expect(text).not.toContain('\u00ad')
  }
  expect(seen.map(({ text }) => text).join(' ')).toMatch(/[a-z]-[a-z]/)
})

test('the cover takes a picture, which the wheel and a drag place', async () => {
  // The manuscript of the first test has the id 1.
  const stored = () => page.evaluate(() => window.api.getManuscriptCover(1))
  await button('Add cover').click()
  await page.getByRole('dialog').locator('img').first().click()
  await button('Confirm').click()
  await openDialog(page).first().waitFor({ state: 'detached' })
  await button('Cover').hover()
  await page.mouse.wheel(0, -500)
  await expect.poll(stored).toMatchObject({ zoom: 2, focalX: 0.5 })
  // who only scrolls the panel leaves the picture as it is
  await button('Cover').blur()
  await page.mouse.wheel(0, -500)
  // The mouse still rests in the middle of the cover, where `hover` put it. From there to the
  // right edge is half the cover's width, which at zoom 2 is a quarter of the picture, so `focalX`
  // goes from 0.5 to 0.25.
  const { x, y, width, height } = (await button('Cover').boundingBox())!
  await page.mouse.down()
  await page.mouse.move(x + width, y + height / 2, { steps: 4 })
  await page.mouse.up()
  await expect.poll(stored).toMatchObject({ zoom: 2, focalX: expect.closeTo(0.25, 1) })
  // Letting go after a drag must not count as a click on the button and open a dialog.
  expect(await openDialog(page).count()).toBe(0)
  await button('Clear cover').click()
  await button('Add cover').waitFor()
})

test('the panel shows a new manuscript to go on with, and that of the page in view', async () => {
  const name = panel.getByRole('textbox', { name: 'Manuscript name' })
  await row('Ebb').click()
  await page.getByRole('main').getByRole('region', { name: 'New Manuscript' }).waitFor()
  await button('Open manuscript actions menu').click()
  await menuItem('Create manuscript').click()
  await name.and(page.locator(':focus')).waitFor()
  await page.keyboard.type('For my agent\n')
  // The new manuscript is empty, so the row of the old one has to go.
  await row('Ebb').waitFor({ state: 'detached' })
  await button('New tab').click()
  await button('Add Body').click()
  await menuItem('Add segment').click()
  await menuItem('Ebb').click()
  await row('Ebb').click()
  await page.getByRole('main').getByRole('region', { name: 'For my agent' }).waitFor()
  // The first name comes twice, so that the panel has to follow a change of tab in both
  // directions.
  for (const shown of ['New Manuscript', 'For my agent', 'New Manuscript']) {
    await page
      .getByRole('button', { name: `Open tab ${shown}` })
      .last()
      .click()
    await expect.poll(() => name.inputValue()).toBe(shown)
  }
})

test('the panel closes by its keys, peeks under the mouse, and lets its manuscript be deleted', async () => {
  await page.keyboard.press('Control+Shift+M')
  await panel.waitFor({ state: 'detached' })
  await page
    .locator('.project-header')
    .getByRole('button', { name: /manuscript/i })
    .hover()
  await panel.waitFor()
  // Away from the button and the panel, which ends the peek. The shortcut below then opens the
  // panel to stay.
  await page.mouse.move(1200, 500)
  await panel.waitFor({ state: 'detached' })

  await page.keyboard.press('Control+Shift+M')
  const menu = button('Open manuscript actions menu')
  const deleteShown = async () => {
    await menu.click()
    await menuItem('Delete').click()
    await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click()
    // Without this wait, the second call could meet the dialog of the first while it is still
    // closing.
    await page.getByRole('alertdialog').first().waitFor({ state: 'detached' })
  }
  await deleteShown()
  await deleteShown()
  await page.getByText('This manuscript no longer exists.').waitFor()
  await panel.getByText('No manuscript yet').waitFor()
})

test('a long manuscript renders the rows near the visible ones, and its entries are carried past them', async () => {
  // Four digits throughout, so that no name is part of another, as "Day 1" would be of "Day 10".
  const names = Array.from({ length: 150 }, (_, index) => `Day ${1001 + index}`)
  const manuscriptId = await page.evaluate(async names => {
    const projectId = Number(localStorage.getItem('currentProjectId'))
    const { id } = await window.api.createManuscript(projectId, 'Log')
    for (const title of names)
      await window.api.createManuscriptEntry({ manuscript_id: id, entry_type: 'title', title })
    const uuid: string = JSON.parse(localStorage.getItem('currentProjectUuid') ?? '')
    // The panel reads its manuscript from this key when the page loads, so it must be written
    // before `loadAnew`.
    localStorage.setItem(`selectedManuscriptId:${uuid}`, String(id))
    return id
  }, names)
  await loadAnew(page)
  const placeOfFirst = () =>
    page.evaluate(async id => {
      const { entries } = (await window.api.getManuscriptById(id))!
      return entries.findIndex(({ title }) => title === 'Day 1001')
    }, manuscriptId)
  const rows = panel.getByRole('list', { name: 'Body' }).getByRole('listitem')
  await row('Day 1001').waitFor()
  expect(await rows.count()).toBeLessThan(50)
  // The last of the 150 is rendered as well, though far from view, and tells its place in the
  // whole list rather than among the rendered rows.
  expect(await rows.last().getAttribute('aria-posinset')).toBe('150')

  await row('Day 1001').press('Space')
  for (const name of names.slice(1, 31)) {
    await page.keyboard.press('ArrowDown')
    // Waiting for the indicator at each step keeps the keys from running ahead of the list. Thirty
    // steps, from "Day 1002" to "Day 1031", bring the first entry to index 30.
    await rows.filter({ hasText: name }).locator('.drop-indicator').waitFor()
  }
  await page.keyboard.press('Space')
  await expect.poll(placeOfFirst).toBe(30)
  await row('Day 1001').and(page.locator(':focus')).waitFor()

  // away from the edges, where the list scrolls by itself
  const scroller = page.locator('.manuscript-scroller')
  const { x, y, height } = (await scroller.boundingBox())!
  const [across, middle] = [x + 40, y + height / 2]
  await row('Day 1001').hover()
  await page.mouse.down()
  await carryTo(page, { x: across, y: middle })
  await scroller.evaluate(area => area.scrollTo(0, 4800))
  await row('Day 1100').waitFor()
  const { top } = await row('Day 1100').evaluate(each => each.getBoundingClientRect())
  // Afterwards the top of the row is 8 pixels above the mouse, which so points at the row's upper
  // part and asks for a place before it.
  await scroller.evaluate((area, by) => area.scrollBy(0, by), top + 8 - middle)
  await carryTo(page, { x: across, y: middle })
  await rows.filter({ hasText: 'Day 1100' }).locator('.drop-indicator').waitFor()
  await page.mouse.up()
  // Without "Day 1001" the list starts with "Day 1002" at index 0, so "Day 1100" has index 98. The
  // entry takes that place and pushes it down.
  await expect.poll(placeOfFirst).toBe(98)
})
