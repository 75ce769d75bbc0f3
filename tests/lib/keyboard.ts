import type { Page } from 'playwright-core'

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
