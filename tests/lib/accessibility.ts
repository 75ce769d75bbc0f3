import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { AxeResults, RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'

const axeScript = readFileSync(
  createRequire(import.meta.url).resolve('axe-core/axe.min.js'),
  'utf8',
)

type Axe = {
  run(scope: { include: string; exclude: string }, options: RunOptions): Promise<AxeResults>
  setup(): void
  teardown(): void
  commons: { text: { accessibleText(element: Element): string } }
}
type PageWithAxe = { readonly axe: Axe }

/** They are focused for no longer than it takes to send the focus on. */
const FOCUS_GUARDS = '[data-base-ui-focus-guard]'

/** A page needs as long to load it as for a check. */
async function loadAxe(page: Page): Promise<void> {
  const isThere = await page.evaluate(() => 'axe' in globalThis)
  if (!isThere) await page.evaluate(axeScript)
}

/** What would keep somebody from using the page or a part of it, each fault with the elements it concerns. */
export async function findSeriousFaults(page: Page, part = 'html') {
  await page.locator(part).first().waitFor({ state: 'attached' })
  // What still fades in has too little contrast, and one change may begin the next.
  await page.evaluate(async () => {
    const findMoving = () =>
      document
        .getAnimations()
        // what follows the scrolling of a part may never come to its end
        .filter(
          ({ timeline, playState }) => timeline === document.timeline && playState === 'running',
        )
        .filter(animation => animation.effect?.getComputedTiming().endTime !== Infinity)
    for (let moving = findMoving(); moving.length > 0; moving = findMoving()) {
      await Promise.allSettled(moving.map(({ finished }) => finished))
    }
  })
  await loadAxe(page)
  const { violations } = await page.evaluate(
    scope =>
      // a megabyte about what is right would take as long again to come here
      (globalThis as unknown as PageWithAxe).axe.run(scope, {
        reporter: 'no-passes',
        selectors: false,
      }),
    { include: part, exclude: FOCUS_GUARDS },
  )
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(({ id, nodes }) => [id, ...nodes.map(node => node.html)])
}

const FIELDS = `input:not([type=hidden], [type=file]), textarea, select, [contenteditable=true],
  [role=combobox], [role=slider], [role=spinbutton], [role=switch], [role=checkbox]`

/**
 * The fields without a name, or with one that another field has, too, unless what stands in them tells them
 * apart. A placeholder is no name: it goes with the first letter.
 */
export async function findUnclearFields(page: Page, part = 'html') {
  await loadAxe(page)
  return page.evaluate(
    ([part, selector]) => {
      const { axe } = globalThis as unknown as PageWithAxe
      const isUsed = (field: Element) =>
        field.checkVisibility() && !field.closest('[aria-hidden=true], [inert]')
      const isInPart = (field: Element) => field.closest(part) !== null
      const fields = [...document.querySelectorAll<HTMLInputElement>(selector)]
        .filter(isInPart)
        .filter(isUsed)
      axe.setup()
      const named = fields.map(field => {
        const placeholder = field.getAttribute('placeholder')
        field.removeAttribute('placeholder')
        const name = axe.commons.text.accessibleText(field)
        if (placeholder !== null) field.setAttribute('placeholder', placeholder)
        const kind = `${field.role} ${field.type}`
        const key = `${kind} ${name}: ${field.value ?? field.textContent}`
        return { name, key, html: field.outerHTML }
      })
      axe.teardown()
      return named
        .filter(({ name, key }, at) => !name || named.findIndex(each => each.key === key) !== at)
        .map(({ name, html }) => [name, html.slice(0, 300)])
    },
    [part, FIELDS] as const,
  )
}
