/*
 * Checks that the search fields inside menus keep the focus and every typed letter, whatever the
 * pointer does. `searchableMenus` lists the menus with what to type and what Enter should lead to,
 * and one loop runs through them in a single sample book. Each entry therefore meets what the
 * earlier ones changed, and every menu must be closed before the next is opened. The end of the
 * test opens menus by keyboard and under a resting pointer, and counts the scenes.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { manuscriptPanel } from './lib/make-manuscript'
import { openSampleBook } from './lib/sample-book'

type SearchableMenu = {
  readonly of: Locator
  /** The entry whose submenu has the field, if the menu itself has none. */
  readonly submenu?: string
  /**
   * Typed in two parts, split after the second letter.
   */
  readonly search: string
  /** What Enter leads to, and how many there are then. */
  readonly chosen?: readonly [Locator, number]
}

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const treeRow = (page: Page, name: string) => page.getByRole('treeitem', { name })
const tags = (page: Page, row: string) =>
  treeRow(page, row).getByRole('button', { name: 'Consideration' })
const bodyOf = (page: Page) =>
  manuscriptPanel(page).getByRole('list', { name: 'Body' }).locator('[title^="Scene"]')

/**
 * The numbers are totals after Enter, not differences. Scene 04 already stands in the body, so
 * adding it again gives 2, while the new column has it once. Entries without `chosen` only check
 * the typing.
 */
const searchableMenus = (page: Page): readonly SearchableMenu[] => [
  {
    of: button(page, 'Add Body'),
    submenu: 'Add segment',
    search: 'scene 04',
    chosen: [bodyOf(page).and(page.getByTitle('Scene 04')), 2],
  },
  { of: button(page, 'Add Body'), submenu: 'Add segment', search: 'no such scene' },
  {
    of: button(page, 'Add in New column'),
    submenu: 'Existing segments',
    search: 'scene 04',
    chosen: [page.getByRole('group', { name: 'Scene 04', exact: true }), 1],
  },
  {
    of: treeRow(page, 'Scene 05'),
    submenu: 'Update tag',
    search: 'consid',
    chosen: [tags(page, 'Scene 05'), 1],
  },
  {
    of: button(page, 'Edit tags on segment 3'),
    search: 'consid',
    chosen: [tags(page, 'Scene 03'), 0],
  },
  { of: button(page, 'Filter on tags'), search: 'no such tag' },
  { of: treeRow(page, 'Thread Two'), submenu: 'Change folder icon', search: 'a bell' },
  { of: button(page, 'Outline'), submenu: 'Change icon', search: 'a bell' },
]

test('what is typed in a menu stands in its search field while the pointer moves, and Enter takes what was found', async () => {
  const { page } = await openSampleBook('/kanban')
  await button(page, 'Expand all folders').click()
  await button(page, 'Open manuscript view').click()
  await bodyOf(page).nth(9).waitFor()

  for (const { of, submenu, search, chosen } of searchableMenus(page)) {
    // A button that announces a popup is opened with the left button; other elements, such as a
    // tree row, by their context menu.
    await of.click({ button: (await of.getAttribute('aria-haspopup')) ? 'left' : 'right' })
    const entry = page.getByRole('menuitem', { name: submenu })
    const field = page.getByRole('dialog').locator('input')
    const focused = field.and(page.locator(':focus'))
    if (submenu) {
      // Hovering opens the submenu and focuses its field; the click that follows must not close it
      // or take the focus away.
      await entry.hover()
      await focused.waitFor()
      await entry.click()
    }
    await focused.waitFor()

    await page.keyboard.type(search.slice(0, 2))
    // The pointer goes back to the entry in the middle of the word: "sc", then the hover, then
    // "ene 04".
    if (submenu) await entry.hover()
    await page.keyboard.type(search.slice(2))
    // Read once and not polled, as a letter that went elsewhere would not arrive later.
    expect(await field.inputValue()).toBe(search)

    await page.keyboard.press('Enter')
    if (chosen) await expect.poll(() => chosen[0].count()).toBe(chosen[1])
    if (submenu === 'Update tag') {
      // it stays open for the next one
      await page.keyboard.type('no')
      // The field holds just the new letters, so Enter must have cleared the earlier search or
      // left it selected.
      expect(await field.inputValue()).toBe('no')
    }
    // Nested menus may take more than one Escape, and one left open would cover the next button.
    while (await page.locator('.menu').count()) await page.keyboard.press('Escape')
  }
  // an input method begins a word only where the focus is in a field
  const focusedField = page.getByRole('searchbox').and(page.locator(':focus'))
  await button(page, 'Filter on tags').press('Enter')
  await focusedField.waitFor()
  await page.keyboard.press('Escape')
  await button(page, 'Add in New column').press('Enter')
  await page.getByRole('menuitem', { name: 'Existing segments' }).press('ArrowRight')
  await focusedField.waitFor()
  await page.keyboard.type('scene 05')
  await page.keyboard.press('Enter')
  await page.getByRole('group', { name: 'Scene 05', exact: true }).waitFor()

  // the pointer lies where the entry comes, so that it does not move there
  await button(page, 'Add in New column').press('Enter')
  const entry = page.getByRole('menuitem', { name: 'Existing segments' })
  await entry.hover()
  while (await page.locator('.menu').count()) await page.keyboard.press('Escape')
  await button(page, 'Add in New column').press('Enter')
  await entry.waitFor()
  // Pressed and released without a move, because `click` on the entry would move the pointer
  // first.
  await page.mouse.down()
  await page.mouse.up()
  await page.getByRole('dialog').locator('input').and(page.locator(':focus')).waitFor()

  // a search that finds nothing makes no new scene
  const files = await page.evaluate(() => window.api.getProjectFiles(1))
  // Enter was also pressed on searches without a result, and existing scenes were added elsewhere;
  // neither may change the number of segments.
  expect(files.segments).toHaveLength(10)
})
