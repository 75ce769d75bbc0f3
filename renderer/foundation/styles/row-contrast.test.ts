import { readFileSync } from 'node:fs'
import { getColorContrast } from '@themes/color/contrast'
import { BUNDLED_THEME_IDS, DARK_BUNDLED_THEME_IDS } from '@themes/theme/built-in-themes'
import { parseThemeTokens } from '@themes/theme/theme-tokens'
import { expect, test } from 'vitest'
import { readBuiltInTokens } from '../../../packages/themes/src/testing/built-in-tokens'

const read = (path: string) => readFileSync(new URL(path, import.meta.url), 'utf8')
const themes = read('../../../packages/themes/src/built-in-themes.css')
const tokens = read('tokens.css')
const shell = read('shell.css')
const popups = read('popups.css')
const rows = read('sidebar.css')

/** What the style sheet writes between `start` and the next semicolon. */
function valueAfter(css: string, start: string): string {
  const at = css.indexOf(start)
  if (at < 0) throw new Error(`The style sheet has no ${start}`)
  return css.slice(at + start.length, css.indexOf(';', at)).trim()
}

/** The background of the first rule that has `selector`. */
function backgroundOf(css: string, selector: string): string {
  const at = css.indexOf(selector)
  if (at < 0) throw new Error(`The style sheet has no ${selector}`)
  return valueAfter(css.slice(at, css.indexOf('}', at)), ' background:')
}

const [lightWash, darkWash] = tokens
  .split('[data-appearance="dark"]')
  .map(part => (part.includes('--page-wash:') ? valueAfter(part, '--page-wash:') : ''))
  .filter(Boolean)

/** The variables that mean something else on each surface. */
const surfaces = {
  background: (isDark: boolean) => ({ wash: isDark ? darkWash! : lightWash! }),
  'shell-background': () => ({ wash: valueAfter(shell, '--wash:') }),
  'sidebar-background': () => ({
    wash: valueAfter(read('../../sidebar/sidebar.css'), '--wash:'),
    'row-accent': valueAfter(rows, '--row-accent:'),
  }),
  'secondary-sidebar': () => ({
    wash: valueAfter(read('surfaces.css'), '--wash:'),
    'row-accent': valueAfter(rows.slice(rows.indexOf('--row-accent:') + 1), '--row-accent:'),
  }),
}

const hoveredRow = backgroundOf(rows, '.sidebar-item:hover > & {')
const openRow = backgroundOf(rows, '[aria-current="page"]) {')

test.each([
  ['a selected search result', backgroundOf(popups, '&[data-selected="true"] {'), 'background'],
  ['a highlighted menu item', backgroundOf(popups, '&[data-active] {'), 'background'],
  ['a hovered row of the page', 'var(--wash)', 'background'],
  ['a hovered row of the file tree', hoveredRow, 'sidebar-background'],
  ['the open row of the file tree', openRow, 'sidebar-background'],
  ['a hovered row of the concept tree', hoveredRow, 'secondary-sidebar'],
  ['the open row of the concept tree', openRow, 'secondary-sidebar'],
  ['a hovered button of the rail', 'var(--wash)', 'shell-background'],
  [
    'the open page in the rail',
    backgroundOf(shell, '&[aria-current="page"] {'),
    'shell-background',
  ],
] as const)('%s stands out in every theme', (_, fill, surface) => {
  const faint = BUNDLED_THEME_IDS.flatMap(id => {
    const theme = parseThemeTokens(readBuiltInTokens(themes, id))
    const variables = { ...theme, ...surfaces[surface](DARK_BUNDLED_THEME_IDS.has(id)) }
    const contrast = getColorContrast(resolveColor(fill, variables), theme[surface])
    return contrast < 1.1 ? `${id}: ${contrast.toFixed(2)}` : []
  })
  expect(faint).toEqual([])
})

/** Follows variables, and what makes a share of a colour transparent. */
function resolveColor(css: string, variables: Readonly<Record<string, string>>): string {
  const [, name, share] =
    /^(?:color-mix\(in oklab, )?var\(--([\w-]+)\)(?: (\d+)%, transparent\))?$/.exec(css) ?? []
  if (!name) return css
  const color = resolveColor(variables[name] ?? '', variables)
  return share ? color.replace(/\)$/, ` / ${Number(share) / 100})`) : color
}
