// @vitest-environment happy-dom
import {
  appearanceFromThemeId,
  normalizeAppearanceSelection,
  projectAppearanceSelection,
  withTheme,
} from '@themes/theme/appearance'
import { DEFAULT_THEME_TOKENS } from '@themes/theme/default-tokens'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { customThemesCss, themeTokensCss } from './custom-theme-styles'
import { colorToRgbaString, cssColorToHex, hslToRgb8, readableSidebarColor } from './page-colors'
import { applyStoredThemeAttributes, readStoredThemeAttributes } from './stored-theme'
import { importThemeFile, uniqueThemeSlug } from './theme-import'

describe('appearance', () => {
  // Only the background differs from the default tokens, which is enough to make the theme a dark
  // one.
  const night = { slug: 'night', tokens: { ...DEFAULT_THEME_TOKENS, background: 'oklch(0.1 0 0)' } }

  it('puts a theme on its side', () => {
    const darkSide = { mode: 'dark', lightTheme: 'beta' }
    expect(appearanceFromThemeId('wisteria')).toEqual({ ...darkSide, darkTheme: 'wisteria' })
    expect(appearanceFromThemeId('custom:night', [night])).toMatchObject(darkSide)
    // Without the list of custom themes the id cannot be matched to its tokens, and it counts as
    // light.
    expect(appearanceFromThemeId('custom:night')).toMatchObject({ mode: 'light' })
  })

  it('names the mode that a chosen theme belongs to', () => {
    const byDay = { mode: 'light', lightTheme: 'sakura', darkTheme: 'forest' } as const
    const bySystem = { ...byDay, mode: 'system' } as const
    const inkAtNight = { ...byDay, mode: 'dark', darkTheme: 'inkspill' }
    // The dark theme takes the dark side and the mode follows it; the light side keeps `sakura`.
    expect(withTheme(byDay, 'inkspill', false)).toEqual(inkAtNight)
    // The system mode survives only if the flag agrees with the side of the chosen theme. With
    // false, the dark theme would not be on show, so the mode becomes dark.
    expect(withTheme(bySystem, 'inkspill', true)).toEqual({ ...inkAtNight, mode: 'system' })
    expect(withTheme(bySystem, 'inkspill', false)).toEqual(inkAtNight)
    // A dark theme stored on the light side is moved over, and the mode with it.
    const asBefore = { ...byDay, lightTheme: 'inkspill' }
    expect(normalizeAppearanceSelection(asBefore, 'beta')).toMatchObject({
      mode: 'dark',
      darkTheme: 'inkspill',
    })
  })

  it('replaces a selection that is not whole', () => {
    const whole = { mode: 'system', lightTheme: 'gone', darkTheme: 'forest' }
    // `toBe` asks for the same object, so a whole selection must not even be copied.
    expect(normalizeAppearanceSelection(whole, 'beta')).toBe(whole)
    expect(normalizeAppearanceSelection({ ...whole, mode: 'auto' }, 'sakura').lightTheme).toBe(
      'sakura',
    )
    expect(
      projectAppearanceSelection({
        appearance_mode: null,
        appearance_light_theme: null,
        appearance_dark_theme: null,
        appearance_theme: null,
      }),
    ).toEqual(appearanceFromThemeId('beta'))
  })
})

describe('the theme at start', () => {
  // Null is stored as the text `null`, which is not the same as a missing key; the discarded draft
  // below depends on that.
  const store = (key: string, value: unknown) => localStorage.setItem(key, JSON.stringify(value))
  // Only `matches` is given, as `prefersDark` reads nothing else.
  const preferDark = (matches: boolean) =>
    vi.spyOn(window, 'matchMedia').mockReturnValue({ matches } as MediaQueryList)
  const both = { mode: 'system', lightTheme: 'sakura', darkTheme: 'forest' }

  beforeEach(() => localStorage.clear())

  // Each row has a name, what is stored, and the theme expected. In the row of the discarded
  // draft, the theme's own key holds `null`, so the shared `themeDraft` is not consulted although
  // it names the same theme. Without that key, the shared one counts, but only if its
  // `baseThemeId` matches. Empty tokens are still a draft.
  it.each([
    ['nothing stored', {}, 'beta'],
    ['a number', { selectedTheme: 7 }, 'beta'],
    ['both sides by day', { globalThemeAppearance: both }, 'sakura'],
    ['both sides by night', { globalThemeAppearance: both, dark: true }, 'forest'],
    [
      'half a selection',
      { globalThemeAppearance: { mode: 'dark' }, globalSelectedTheme: 'lilac' },
      'lilac',
    ],
    [
      'a draft of the theme',
      { selectedTheme: 'lilac', 'themeDraft:lilac': { tokens: {} }, 'themeDraft:beta': null },
      'custom-draft-current',
    ],
    [
      'a draft that was discarded',
      {
        selectedTheme: 'lilac',
        'themeDraft:lilac': null,
        themeDraft: { baseThemeId: 'lilac', tokens: {} },
      },
      'lilac',
    ],
    [
      'a draft of an older version',
      { selectedTheme: 'lilac', themeDraft: { baseThemeId: 'lilac', tokens: {} } },
      'custom-draft-current',
    ],
    [
      'an older draft of another theme',
      { selectedTheme: 'lilac', themeDraft: { baseThemeId: 'beta', tokens: {} } },
      'lilac',
    ],
  ])('%s', (_, { dark, ...stored }: Record<string, unknown>, themeId) => {
    // `dark` was taken out of the row above, so it sets the system's preference and is not stored.
    preferDark(dark === true)
    for (const [key, value] of Object.entries(stored)) store(key, value)
    expect(readStoredThemeAttributes().theme).toBe(themeId)
  })

  it('is on the page before anything is drawn, also from an old store', () => {
    preferDark(false)
    // Written without the quotes of JSON, so the raw text itself is taken as the theme.
    localStorage.setItem('selectedTheme', 'goblin')
    store('themeGrainy', false)
    // Not a boolean, so the fallback applies and the attribute is `on`.
    localStorage.setItem('themeRounded', 'broken')
    applyStoredThemeAttributes()
    // Spread into a plain object and compared as a whole: one more data attribute on the root
    // element would fail this.
    expect({ ...document.documentElement.dataset }).toEqual({
      theme: 'goblin',
      font: 'nunito',
      titleFont: 'gelasio',
      grainy: 'off',
      rounded: 'on',
      sidebarItemBorders: 'on',
    })
  })
})

describe('custom themes', () => {
  it('become style blocks that set every token', () => {
    const css = themeTokensCss('custom:a"b', { primary: '#ffcc00' })
    // The quote in the id is escaped, or it would end the selector's string early.
    expect(css.split('\n')[0]).toBe('[data-theme="custom:a\\"b"] {')
    expect(css).toContain('\n  --sidebar-primary: oklch(')
    // One line for the selector, 47 for the tokens and one for the closing brace. A new default
    // token changes this number.
    expect(css.split('\n')).toHaveLength(49)
    // The whole value has to match the pattern, so this one is replaced by the default and cannot
    // close the block.
    expect(themeTokensCss('x', { ring: '1px; } body { top: 0' })).not.toContain('body')
    const theme = { slug: 'x', tokens: DEFAULT_THEME_TOKENS }
    // Blocks are parted by an empty line, and there is none inside a block, so the pieces are the
    // themes.
    expect(customThemesCss([theme, theme]).split('\n\n')).toHaveLength(2)
  })

  it('get a slug that no other theme has', async () => {
    const others = [{ slug: 'beta-2' }, { slug: 'beta-3' }]
    // `beta` itself is bundled, and 2 and 3 are taken.
    expect(uniqueThemeSlug('beta', others)).toBe('beta-4')
    expect(uniqueThemeSlug('night', others)).toBe('night')
    expect(uniqueThemeSlug('', [{ slug: 'theme' }])).toBe('theme-2')
    // The file states no slug, so the one expected below comes from its name.
    const text = JSON.stringify({ larkspineThemeVersion: 1, name: 'Beta', tokens: {} })
    const create = vi.fn(async theme => theme)
    await importThemeFile({ text: async () => text }, others, create)
    expect(create.mock.calls[0]?.[0]).toMatchObject({ name: 'Beta', slug: 'beta-4' })
    // Broken JSON rejects the import instead of being replaced by defaults.
    await expect(importThemeFile({ text: async () => '{' }, [], create)).rejects.toThrow()
  })
})

describe('colours of the page', () => {
  // Where a shade has to be searched for, only the form of the result is checked, six upper-case
  // digits, not its contrast. The last row gives undefined because a chosen colour is read as hex
  // only.
  it.each([
    ['readable as it is', '#004488', '#FFFFFF', '#004488'],
    ['too pale for paper', '#FFEE88', '#FFFFFF', expect.stringMatching(/^#[0-9A-F]{6}$/)],
    ['too dark for the slate', '#112233', '#202020', expect.stringMatching(/^#[0-9A-F]{6}$/)],
    ['no hex colour', 'oklch(0.5 0.1 20)', '#FFFFFF', undefined],
  ])('%s', (_, color, sidebarBackground, expected) => {
    expect(readableSidebarColor(color, { sidebarBackground })).toEqual(expected)
  })

  it('are written the ways that pages need', () => {
    // The alpha is dropped here, as it follows a comma; after the slash below it is kept as `ff`.
    expect(cssColorToHex('rgba(0, 0, 0, 0.5)')).toBe('#000000')
    expect(cssColorToHex('rgb(0 0 0 / 1)')).toBe('#000000ff')
    // 80 in hex is 128 of 255, about 0.502; halved it is about 0.251, so only the beginning is
    // matched.
    expect(colorToRgbaString('#ff000080', 0.5, { composeAlpha: true })).toMatch(
      /^rgba\(255, 0, 0, 0\.25/,
    )
    // Green sits at sector (8 + 30 / 30) % 12 = 9, where 9 - 9 = 0 leaves the lightness 0.5, and
    // 127.5 is rounded up to 128.
    expect(hslToRgb8(30, 100, 50)).toEqual({ r: 255, g: 128, b: 0 })
  })
})
