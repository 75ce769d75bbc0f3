import type { Locator, Page } from 'playwright-core'

/** Menus, lists and dialogs, but not the bars that always lie on a page. */
const POPUPS = ':is(.popup:not(.tooltip), .dialog):not(main *):visible'

/** The dialog that is open. Notices have that role, too, and stay. */
export const openDialog = (page: Page) => page.locator('[role=dialog]:not(.toast)')

const TRIGGERS =
  '[aria-haspopup]:not([aria-haspopup=false], :disabled, [aria-disabled=true], [data-disabled]):visible'

/** Buttons of one kind differ only by the thing that they belong to. */
const kindOf = (trigger: Locator) =>
  trigger.evaluate(element => {
    const name = element.ariaLabel ?? element.textContent
    return `${element.className} ${name.split(/[:“\d]| for | to | on /)[0]}`
  })

/**
 * Opens, one of each kind, what the buttons of the page open, with its submenus, and hands it to `look`.
 * Everything is done by keyboard, and one press of Escape has to close each.
 */
export async function openPopups(
  page: Page,
  look: (name: string) => Promise<void>,
  seen = new Set<string>(),
  depth = 0,
): Promise<void> {
  const popups = page.locator(POPUPS)
  // the list of a field in a popup often belongs to that popup
  const triggers =
    depth === 0
      ? page.locator(TRIGGERS)
      : popups.nth(depth - 1).locator(`:not([role=combobox])${TRIGGERS}`)
  const count = await triggers.count()
  for (let index = 0; index < count; index++) {
    const trigger = triggers.nth(index)
    const kind = await kindOf(trigger)
    if (seen.has(kind)) continue
    seen.add(kind)
    const isField = (await trigger.getAttribute('role')) === 'combobox'
    await trigger.press(isField ? 'ArrowDown' : 'Enter')
    await popups.nth(depth).waitFor()
    await look(kind)
    await openPopups(page, look, seen, depth + 1)
    await page.keyboard.press('Escape')
    await popups.nth(depth).waitFor({ state: 'detached' })
  }
}
