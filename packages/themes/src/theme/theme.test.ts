/*
 * Pins down how loose input becomes a complete theme, from single tokens up to whole theme files.
 * Gaps in the tokens are filled from defaults or derived from given colours, and edits run against
 * a base theme so that derived colours can follow an accent. Options, names and files follow, the
 * last tying tokens and slugs together. Colours are compared as exact OKLCH strings and errors by
 * a fragment of their message, so a change of format or wording shows up here.
 */
import { describe, expect, it } from 'vitest'
import { getColorContrast } from '../color/contrast'
import { bundledThemeOptions } from './built-in-themes'
import { DEFAULT_THEME_TOKENS } from './default-tokens'
import { parseThemeFile } from './theme-file'
import { isValidThemeSlug, slugifyThemeName, themeDisplayName } from './theme-names'
import { parseThemeOptions } from './theme-options'
import { parseThemeTokens, THEME_TOKEN_KEYS, withThemeToken } from './theme-tokens'

describe('theme tokens', () => {
  it('completes a theme that gives nothing', () => {
    const tokens = parseThemeTokens('{}')
    // Sorting both sides compares the key sets alone, so a missing key fails and so does an extra
    // one.
    expect(Object.keys(tokens).sort()).toEqual([...THEME_TOKEN_KEYS].sort())
  })

  it('makes the accent readable wherever it is used', () => {
    const tokens = parseThemeTokens({ primary: '#ffcc00' })
    for (const [accent, surface] of [
      ['sidebar-primary', 'sidebar-background'],
      ['secondary-sidebar-primary', 'secondary-sidebar'],
      ['primary-foreground', 'primary'],
      ['secondary-sidebar-primary-foreground', 'secondary-sidebar-primary'],
    ] as const) {
      // 4.5 is the WCAG AA contrast ratio for text of normal size.
      expect(getColorContrast(tokens[accent], tokens[surface])).toBeGreaterThanOrEqual(4.5)
    }
  })

  it('lets the colours that go with an edited accent follow it, until they are set', () => {
    const base = parseThemeTokens({})
    const yellow = withThemeToken(base, base, 'primary', 'oklch(0.95 0.1 100)')
    expect(yellow['primary-foreground']).toBe('oklch(0 0 0)')
    const own = withThemeToken(yellow, base, 'primary-foreground', 'oklch(0.2 0.1 20)')
    // The foreground was set by hand just before, so a new accent must leave it alone, while the
    // sidebar accent, still unset, has to adapt.
    const blue = withThemeToken(own, base, 'primary', 'oklch(0.3 0.1 260)')
    expect(blue['primary-foreground']).toBe('oklch(0.2 0.1 20)')
    expect(
      getColorContrast(blue['secondary-sidebar-primary'], base['secondary-sidebar']),
    ).toBeGreaterThanOrEqual(4.5)
    // Putting the accent back must undo what followed it, giving exactly the base and not freshly
    // derived colours.
    expect(withThemeToken(yellow, base, 'primary', base.primary)).toEqual(base)
  })

  it('keeps what is given, readable or not', () => {
    const tokens = parseThemeTokens({ 'sidebar-primary': '#ffffff', border: '#123456' })
    expect(tokens['sidebar-primary']).toBe('oklch(1 0 0)')
    expect(tokens['sidebar-border']).toBe(tokens.border)
    expect(tokens['shell-border']).toBe(tokens.border)
    expect(tokens['shell-background']).toBe(DEFAULT_THEME_TOKENS['shell-background'])
  })

  // The two alternative keys differ in rank: `nav-main-active-bg` yields to `nav-main-accent` when
  // both are given, but `secondary-sidebar-background` beats `secondary-sidebar`. Unknown keys are
  // ignored whatever their value, even `constructor`, a name that plain objects inherit.
  it.each([
    [{ 'nav-main-active-bg': '#fff' }, 'nav-main-accent', 'oklch(1 0 0)'],
    [
      { 'nav-main-accent': '#000', 'nav-main-active-bg': '#fff' },
      'nav-main-accent',
      'oklch(0 0 0)',
    ],
    [{ 'secondary-sidebar-background': '#fff' }, 'secondary-sidebar', 'oklch(1 0 0)'],
    [
      { 'secondary-sidebar': '#000', 'secondary-sidebar-background': '#fff' },
      'secondary-sidebar',
      'oklch(1 0 0)',
    ],
    [{ misspelt: 7, constructor: '' }, 'radius', '0.6rem'],
  ] as const)('reads %j', (input, key, value) => {
    expect(parseThemeTokens(input)[key]).toBe(value)
  })

  it.each([
    [[], 'must be an object'],
    [{ border: ' ' }, '"border" must be a non-empty string'],
    [{ 'nav-main-active-bg': 3 }, '"nav-main-active-bg" must be a non-empty string'],
    [{ border: 'reddish' }, '"border" must be an OKLCH color'],
    [{ radius: '.5rem' }, 'must be a CSS radius value'],
    [{ radius: '1 rem' }, 'must be a CSS radius value'],
  ])('refuses %j', (input, message) => expect(() => parseThemeTokens(input)).toThrow(message))
})

it('reads theme options', () => {
  // Null gets the options that an unbundled slug would get. JSON text is accepted too, and the
  // extra key is dropped.
  expect(parseThemeOptions(null)).toEqual(bundledThemeOptions('custom:x'))
  expect(parseThemeOptions('{"grainy":true,"rounded":false,"more":1}')).toEqual(
    bundledThemeOptions('monastery'),
  )
  expect(() => parseThemeOptions({ grainy: 1 })).toThrow('boolean grainy and rounded')
  expect(() => parseThemeOptions([])).toThrow('must be an object')
})

// Apostrophes vanish without leaving a hyphen, and letters such as "Ç" are dropped, not
// transliterated. A name in another script can therefore end up as an empty slug, which the file
// parser below refuses.
describe('theme names', () => {
  it.each([
    ["  Ada's “Night”  ", 'adas-night'],
    ['Ça va', 'a-va'],
    ['Ночь', ''],
  ])('%s', (name, slug) => expect(slugifyThemeName(name)).toBe(slug))

  it('knows a valid slug and names it', () => {
    expect(['a-1', '', '-a', 'a--b', 'A'].filter(isValidThemeSlug)).toEqual(['a-1'])
    expect(themeDisplayName('dark--academia')).toBe('Dark Academia')
  })
})

describe('theme files', () => {
  const file = { larkspineThemeVersion: 3, name: ' My Theme! ', tokens: {} }

  it('brings an old one up to date', () => {
    const read = parseThemeFile(file)
    expect(read).toMatchObject({ larkspineThemeVersion: 10, name: 'My Theme!', slug: 'my-theme' })
    // A file that was read, saved as JSON and read again must not change any further.
    expect(parseThemeFile(JSON.parse(JSON.stringify(read)))).toEqual(read)
  })

  // Unlike tokens and options, a file is not accepted as JSON text. The version must be a number,
  // and one above the current 10 is refused.
  it.each([
    ['{}', 'must contain an object'],
    [{ ...file, larkspineThemeVersion: '10' }, 'Unsupported'],
    [{ ...file, larkspineThemeVersion: 11 }, 'Unsupported'],
    [{ ...file, name: ' ' }, 'must include a name'],
    [{ ...file, name: 'Ночь' }, 'may only use letters'],
    [{ ...file, tokens: undefined }, 'must be an object'],
  ])('refuses %j', (value, message) => expect(() => parseThemeFile(value)).toThrow(message))
})
