/*
 * Checks the parts of the user interface on the showcase, a page apart from the program with its
 * books. The showcase is opened once for all tests, and each group takes pages of its own from it.
 * The groups look for serious accessibility faults in both themes with and without popups, for
 * rows that move by key and by pointer, and for states that can still be told apart in forced
 * colours. Tests that share a page must close what they open, while those that change an order get
 * a fresh page each time.
 */
import type { Locator, Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test } from 'vitest'
import { openShowcase } from '../scripts/lib/showcase.mjs'
import { findSeriousFaults } from './lib/accessibility'
import { drawn } from './lib/drawn'
import { pressQuickly } from './lib/keyboard'

let showcase: Awaited<ReturnType<typeof openShowcase>>
beforeAll(async () => {
  showcase = await openShowcase()
})
// If opening failed, the variable was not set. The question mark keeps this step from adding a
// second error that would hide the first.
afterAll(() => showcase?.close())

/**
 * Gives back a function that still waits for its page, because the tables of tests are built
 * before there is a page to click on.
 */
const press = (name: string) => (page: Page) =>
  page.getByRole('button', { name, exact: true }).click()

const popups: [string, (page: Page) => Promise<void>][] = [
  ['a menu', press('Actions')],
  ['a popover', press('Editor settings')],
  ['a dialog', press('Delete segment')],
  ['the command palette', press('Open palette')],
  ['a list to choose from', page => page.getByLabel('Text font').first().click()],
  ['a list that narrows', page => page.getByLabel('Point of view').click()],
]

describe.each(['beta', 'beta-dark'])('in the theme %s', theme => {
  let page: Page
  beforeAll(async () => {
    page = await showcase.openPage(theme)
  })
  // The tests of a theme share one page, so a popup left open would be examined again with the
  // next one. Base UI draws popups in a portal at the end of the page, where the toaster is left
  // out of account. If no popup is there, as after the first test, the wait ends at once.
  afterEach(async () => {
    await page.keyboard.press('Escape')
    const popup = page.locator('[data-base-ui-portal] > :not(.toaster)').first()
    await popup.waitFor({ state: 'hidden' })
  })
  afterAll(() => page?.close())

  test('nobody is kept from using the kit', async () => {
    expect(await findSeriousFaults(page)).toEqual([])
  })

  test.each(popups)('nor %s', async (_, open) => {
    await open(page)
    // The page itself was examined by the test before, so here the search is limited to what the
    // popup has added.
    expect(await findSeriousFaults(page, '[data-base-ui-portal]')).toEqual([])
  })
})

describe('a list to put in order', () => {
  let page: Page
  beforeEach(async () => {
    page = await showcase.openPage('beta')
    // Vitest calls the function that `beforeEach` returns once the test is over, so each test
    // starts from the first order of the lists.
    return () => page.close()
  })
  // Hands back the unfinished expectation, and the caller adds `toEqual`. The texts are then read
  // again until they fit or time runs out.
  const order = (rows: Locator) => expect.poll(() => rows.allTextContents())
  const line = () => page.locator('.grouped-gap[data-over]')

  test('moves a row by one place with each arrow key, however quickly the keys come', async () => {
    const handles = page.getByRole('button', { name: 'Move month' })
    const months = page.locator('.grouped-row', { has: handles })
    // Each round starts from the order the last one left. The months begin as Thaw, Seedtime,
    // Haymonth. Thaw goes down one place, then up from the end by one, then up from the end by
    // two, which brings back the first order. A lost key would leave Thaw one place short.
    for (const [from, keys, expected] of [
      [0, ['ArrowDown'], ['Seedtime', 'Thaw', 'Haymonth']],
      [2, ['ArrowUp'], ['Seedtime', 'Haymonth', 'Thaw']],
      [2, ['ArrowUp', 'ArrowUp'], ['Thaw', 'Seedtime', 'Haymonth']],
    ] as const) {
      await handles.nth(from).focus()
      await pressQuickly(page, 'Space', ...keys, 'Space')
      await order(months).toEqual(expected)
    }
  })

  test('moves a value within its group, and the group by its key', async () => {
    const values = page.getByRole('group', { name: 'Move value' })
    const dragBelow = async (x: number, target: Locator) => {
      // How far from the left edge the row is taken decides what is carried: at 140 pixels the
      // value alone, at 20 the key and with it the whole group.
      await values.first().hover({ position: { x, y: 14 } })
      await page.mouse.down()
      const box = (await target.boundingBox())!
      // Ends 4 pixels above the lower edge of the target, in its lower half, which stands for the
      // place below it. The steps send moves on the way, as a hand would.
      await page.mouse.move(box.x + x, box.y + box.height - 4, { steps: 8 })
      // The button is let go only when a gap is marked as the place to drop. Let go earlier, the
      // row could fall before the list knows where.
      await line().waitFor({ state: 'attached' })
      await drawn(page)
      await page.mouse.up()
    }
    await values.last().scrollIntoViewIfNeeded()
    await dragBelow(140, values.nth(1))
    await order(values).toEqual(['TradeRinger', 'TradeClerk', 'TradePilot', 'HomeHarrowmouth'])
    // TradeRinger is the first value by now. Taken by its key, it brings TradeClerk and TradePilot
    // along, and the three keep their order below Home.
    await dragBelow(20, values.last())
    await order(values).toEqual(['HomeHarrowmouth', 'TradeRinger', 'TradeClerk', 'TradePilot'])
  })
})

describe('in high contrast', () => {
  let page: Page
  beforeAll(async () => {
    page = await showcase.openPage('beta')
    await page.emulateMedia({ forcedColors: 'active' })
  })
  afterAll(() => page?.close())

  /** A few pixels of a thing's left side, where no text is. */
  const edgeOf = async (thing: Locator, distance = 0) => {
    await thing.scrollIntoViewIfNeeded()
    const { x, y, height } = (await thing.boundingBox())!
    // A strip 3 pixels wide and 2 high at half the height of the thing. For a box at x 100 and y
    // 40 that is 30 high, it begins at x 100 and y 55. A negative distance begins it to the left
    // of the box.
    const clip = { x: x + distance, y: y + height / 2, width: 3, height: 2 }
    // As text, two pictures can be compared with a plain `!==`.
    return (await page.screenshot({ clip, animations: 'disabled' })).toString('base64')
  }
  // Opening the menu is not enough for the comparison. The arrow key makes sure that one row is
  // highlighted while others are not.
  const toMenu = async () => {
    await press('Actions')(page)
    await page.keyboard.press('ArrowDown')
  }

  test.each([
    [
      'a chosen option',
      async () => {},
      '.segment[aria-pressed=true]',
      '.segment[aria-pressed=false]',
    ],
    ['a switch that is on', async () => {}, '.switch[data-checked]', '.switch[data-unchecked]'],
    [
      'the row of a menu',
      toMenu,
      '.menu-item[data-highlighted]',
      '.menu-item:not([data-highlighted])',
    ],
    [
      'the row of a search',
      press('Open palette'),
      '.command-dialog .command-item[data-selected=true]',
      '.command-dialog .command-item[data-selected=false]',
    ],
  ])('%s looks different from the others', async (_, open, marked, other) => {
    await open(page)
    const [markedEdge, otherEdge] = [page.locator(marked).first(), page.locator(other).first()]
    // a popup may still be fading in
    await expect
      .poll(async () => (await edgeOf(markedEdge)) !== (await edgeOf(otherEdge)))
      .toBe(true)
    await page.keyboard.press('Escape')
  })

  test('a popup ends with a line', async () => {
    await toMenu()
    const menu = page.locator('.menu')
    // From 2 pixels outside, the strip still takes in the first pixel column of the menu; from 12
    // outside it shows just what lies behind. If both looked the same, the menu would have no
    // visible end.
    await expect.poll(async () => (await edgeOf(menu, -2)) !== (await edgeOf(menu, -12))).toBe(true)
  })
})
