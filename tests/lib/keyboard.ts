import { setTimeout as sleep } from 'node:timers/promises'
import type { Page } from 'playwright-core'

/** At a writer's pace: a moment after what they did before, then ten keys a second. */
export async function write(page: Page, words: string) {
  await sleep(200)
  await page.keyboard.type(words, { delay: 100 })
}

/** At a writer's pace. */
export async function press(page: Page, ...keys: readonly string[]) {
  for (const key of keys) {
    await sleep(150)
    await page.keyboard.press(key)
  }
}

/** None waits for the one before: the page has no time to draw, scroll or measure anything between them. */
export const pressQuickly = (page: Page, ...keys: readonly string[]) =>
  Promise.all(keys.map(key => page.keyboard.press(key)))

/** Goes on with Tab until the button has the focus, as somebody does who cannot see a pointer. */
export async function pressByKeyboard(
  page: Page,
  name: string,
  role: 'button' | 'link' = 'button',
) {
  const control = page.getByRole(role, { name, exact: true, disabled: false }).first()
  await control.waitFor()
  for (let steps = 0; steps < 100; steps++) {
    if (await control.evaluate(element => element === document.activeElement)) {
      return page.keyboard.press('Enter')
    }
    await page.keyboard.press('Tab')
  }
  throw new Error(`A hundred steps with Tab did not lead to "${name}"`)
}
