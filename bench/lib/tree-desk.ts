import '@pages/foundation/data/window-api'
import type { Page } from 'playwright-core'
import { passFrames } from './frame-work'

/** Of each deed that goes on for a while. */
export const STEPS = 20
/** Long enough for a change to be answered, and for whatever is read again after it. */
const AFTERMATH_MS = 1000
/** The pause after which a text is saved, and the same again. */
const SAVING_MS = 1800
const POINTER_X = 220

export type Deed =
  'scroll' | 'leap' | 'pickUp' | 'drag' | 'dragScroll' | 'drop' | 'rename' | 'autosave'

/** Is handed each deed to be done, without what only leads up to it. */
export type During = (deed: Deed, act: () => Promise<unknown>) => Promise<unknown>

/**
 * Does once each thing that a writer does with the tree of an open book, and fails if one of them has
 * no effect.
 */
export async function workInTree(page: Page, during: During) {
  await scroll(page, during)
  await moveRow(page, during)
  await renameOpenSegment(page, during)
  await write(page, during)
}

async function inSteps(page: Page, step: (at: number) => Promise<unknown>) {
  for (let at = 0; at < STEPS; at += 1) {
    await step(at)
    await passFrames(page, 1)
  }
}

/** With the wheel, and by the bar, where every step brings nothing but new rows. */
async function scroll(page: Page, during: During) {
  const area = page.locator('.sidebar-area [data-row-scroll]')
  const leapTo = (share: number) =>
    area.evaluate((element, part) => element.scrollTo(0, part * element.scrollHeight), share)
  await page.mouse.move(POINTER_X, 400)
  await during('scroll', () => inSteps(page, () => page.mouse.wheel(0, 84)))
  if (await area.evaluate(({ scrollTop }) => scrollTop < 1000)) throw new Error('Nothing scrolled')
  await during('leap', () => inSteps(page, at => leapTo((at % 4) / 4)))
  await leapTo(0)
  await passFrames(page, 10)
}

async function moveRow(page: Page, during: During) {
  const { mouse } = page
  const key = await page.locator('[data-tree-key^="segment"]').nth(3).getAttribute('data-tree-key')
  const carried = page.locator(`[data-tree-key="${key}"]`)
  const top = async () => (await carried.boundingBox())!.y
  const from = await top()
  await carried.hover()
  await mouse.down()
  await during('pickUp', async () => {
    await mouse.move(POINTER_X, from + 24)
    await passFrames(page, 5)
  })
  await during('drag', () => inSteps(page, at => mouse.move(POINTER_X, from + 24 + 18 * at)))
  await during('dragScroll', () => inSteps(page, at => mouse.wheel(0, at < STEPS / 2 ? 56 : -56)))
  await during('drop', async () => {
    await mouse.up()
    await page.waitForTimeout(AFTERMATH_MS)
  })
  if ((await top()) < from + 200) throw new Error('The row was not moved')
}

async function renameOpenSegment(page: Page, during: During) {
  const row = page.locator('[role="treeitem"][aria-current]')
  const name = (await row.getAttribute('aria-label')) === 'Ebb' ? 'Flood' : 'Ebb'
  await row.press('F2')
  await page.locator('.row-name-field').fill(name)
  await during('rename', async () => {
    await page.keyboard.press('Enter')
    await page.waitForTimeout(AFTERMATH_MS)
  })
  if ((await row.getAttribute('aria-label')) !== name) throw new Error('The row was not renamed')
}

async function write(page: Page, during: During) {
  const key = await page.locator('[role="treeitem"][aria-current]').getAttribute('data-tree-key')
  const storedWords = () =>
    page.evaluate(
      async id => (await window.api.getSegmentById(id)).word_count,
      Number(key?.replace('segment-', '')),
    )
  const before = await storedWords()
  await page.locator('.tiptap > p').last().click()
  await during('autosave', async () => {
    await page.keyboard.type(' a bell ', { delay: 40 })
    await page.waitForTimeout(SAVING_MS)
  })
  if ((await storedWords()) === before) throw new Error('The words were not saved')
}
