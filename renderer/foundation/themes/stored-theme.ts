import { parseJson } from '@shared/utils/parse-json'
import { normalizeAppearanceSelection, themeIdForAppearance } from '@themes/theme/appearance'
import { CUSTOM_DRAFT_THEME_ID } from '@themes/theme/theme-names'
import type { ThemeOptions } from '@themes/theme/theme-options'

/** The unsaved changes of one theme. */
export type ThemeDraft = {
  readonly tokens: Readonly<Record<string, string>>
  readonly options: ThemeOptions
}

/** The attributes of the root element that the style sheets select by. */
export type ThemeAttributes = ThemeOptions & {
  readonly theme: string
  readonly font: string
  readonly titleFont: string
}

/** A stored text. Old stores hold some without the quotes of JSON. */
export function readStoredString(key: string, fallback: string): string {
  const stored = localStorage.getItem(key)
  if (!stored) return fallback
  const value = parseJson(stored)
  if (value === undefined) return stored
  return typeof value === 'string' && value !== '' ? value : fallback
}

export function readStoredBoolean(key: string, fallback: boolean): boolean {
  const value = parseJson(localStorage.getItem(key) ?? '')
  return typeof value === 'boolean' ? value : fallback
}

export const themeDraftKey = (themeId: string) => `themeDraft:${themeId}`

/** Older versions kept one draft for all themes, that of the theme that was changed last. */
export function readStoredDraft(themeId: string): ThemeDraft | null {
  const own = localStorage.getItem(themeDraftKey(themeId))
  const draft = parseJson(own ?? localStorage.getItem('themeDraft') ?? '')
  if (typeof draft !== 'object' || draft === null) return null
  const { baseThemeId, tokens, options } = draft as Partial<Record<string, object>>
  return tokens && (own || String(baseThemeId) === themeId)
    ? ({ tokens, options } as ThemeDraft)
    : null
}

export const prefersDark = () => window.matchMedia('(prefers-color-scheme: dark)').matches

/** The theme to start in, before custom themes and the project are known. */
export function readStoredThemeId(): string {
  const selected = readStoredString('selectedTheme', 'beta')
  const appearance = parseJson(localStorage.getItem('globalThemeAppearance') ?? '')
  const themeId = appearance
    ? themeIdForAppearance(
        normalizeAppearanceSelection(appearance, readStoredString('globalSelectedTheme', selected)),
        prefersDark(),
      )
    : selected
  return readStoredDraft(themeId) ? CUSTOM_DRAFT_THEME_ID : themeId
}

export function readStoredThemeAttributes(): ThemeAttributes {
  return {
    theme: readStoredThemeId(),
    font: readStoredString('selectedFont', 'nunito'),
    titleFont: readStoredString('selectedTitleFont', 'gelasio'),
    grainy: readStoredBoolean('themeGrainy', true),
    rounded: readStoredBoolean('themeRounded', true),
    sidebarItemBorders: readStoredBoolean('themeSidebarItemBorders', true),
  }
}

const onOrOff = (isOn: boolean) => (isOn ? 'on' : 'off')

export function applyThemeAttributes(attributes: ThemeAttributes): void {
  Object.assign(document.documentElement.dataset, {
    theme: attributes.theme,
    font: attributes.font,
    titleFont: attributes.titleFont,
    grainy: onOrOff(attributes.grainy),
    rounded: onOrOff(attributes.rounded),
    sidebarItemBorders: onOrOff(attributes.sidebarItemBorders),
  })
}

/** Called before the first render, so that no page is ever seen in another theme. */
export const applyStoredThemeAttributes = () => applyThemeAttributes(readStoredThemeAttributes())
