import { isDarkSurface } from '../color/dark-surface'
import { DARK_BUNDLED_THEME_IDS, isBundledThemeId } from './built-in-themes'
import { customThemeId } from './theme-names'
import type { ThemeOptions } from './theme-options'
import type { ThemeTokens } from './theme-tokens'

export type AppearanceMode = 'light' | 'dark' | 'system'

/** One theme for the day and one for the night, and which of them to show. */
export type AppearanceSelection = {
  readonly mode: AppearanceMode
  readonly lightTheme: string
  readonly darkTheme: string
}

/** A theme that the writer has made or imported. */
export type CustomTheme = {
  readonly id: number
  readonly name: string
  readonly slug: string
  readonly tokens: ThemeTokens
  readonly options: ThemeOptions
  readonly createdAt: number
  readonly updatedAt: number
}

type ThemeBySlug = Pick<CustomTheme, 'slug' | 'tokens'>

export const isAppearanceMode = (value: unknown): value is AppearanceMode =>
  value === 'light' || value === 'dark' || value === 'system'

const isKnownTheme = (themeId: string, customThemes: readonly ThemeBySlug[]) =>
  isBundledThemeId(themeId) || customThemes.some(({ slug }) => customThemeId(slug) === themeId)

function isDarkTheme(themeId: string, customThemes: readonly ThemeBySlug[]): boolean {
  const theme = customThemes.find(({ slug }) => customThemeId(slug) === themeId)
  return theme ? isDarkSurface(theme.tokens.background) : DARK_BUNDLED_THEME_IDS.has(themeId)
}

/** Puts one theme on its side, with the first theme or its night version on the other. */
export function appearanceFromThemeId(
  themeId: string,
  customThemes: readonly ThemeBySlug[] = [],
): AppearanceSelection {
  return isDarkTheme(themeId, customThemes)
    ? { mode: 'dark', lightTheme: 'beta', darkTheme: themeId }
    : { mode: 'light', lightTheme: themeId, darkTheme: 'beta-dark' }
}

/** Puts a theme on its own side, and shows that side. One that is not loaded yet goes to the shown side. */
export function withTheme(
  selection: AppearanceSelection,
  themeId: string,
  systemPrefersDark: boolean,
  customThemes: readonly ThemeBySlug[] = [],
): AppearanceSelection {
  const shownSide = resolveAppearanceMode(selection.mode, systemPrefersDark)
  const ownSide = isDarkTheme(themeId, customThemes) ? 'dark' : 'light'
  const side = isKnownTheme(themeId, customThemes) ? ownSide : shownSide
  const mode = side === shownSide ? selection.mode : side
  return { ...selection, mode, [`${side}Theme`]: themeId }
}

/**
 * The selection if it is whole, else what the fallback theme gives. Older versions put a dark theme on
 * the light side when it was chosen there; the mode then follows the theme.
 */
export function normalizeAppearanceSelection(
  selection: unknown,
  fallbackThemeId: string,
  customThemes: readonly ThemeBySlug[] = [],
): AppearanceSelection {
  const { mode, lightTheme, darkTheme } = (selection ?? {}) as Partial<Record<string, unknown>>
  const isWhole =
    isAppearanceMode(mode) &&
    [lightTheme, darkTheme].every(theme => typeof theme === 'string' && theme !== '')
  if (!isWhole) return appearanceFromThemeId(fallbackThemeId, customThemes)
  const whole = selection as AppearanceSelection
  const shown = themeIdForAppearance(whole, false)
  const isElsewhere =
    mode !== 'system' &&
    isKnownTheme(shown, customThemes) &&
    isDarkTheme(shown, customThemes) !== (mode === 'dark')
  return isElsewhere ? appearanceFromThemeId(shown, customThemes) : whole
}

export function resolveAppearanceMode(mode: AppearanceMode, systemPrefersDark: boolean) {
  if (mode !== 'system') return mode
  return systemPrefersDark ? 'dark' : 'light'
}

export function themeIdForAppearance(selection: AppearanceSelection, systemPrefersDark: boolean) {
  const mode = resolveAppearanceMode(selection.mode, systemPrefersDark)
  return mode === 'dark' ? selection.darkTheme : selection.lightTheme
}

/**
 * The chosen theme, or the first one of its side while the chosen one is deleted: the choice stays, so that
 * undoing the deletion is enough.
 */
export function themeToShow(
  selection: AppearanceSelection,
  systemPrefersDark: boolean,
  customThemes: readonly ThemeBySlug[],
): string {
  const chosen = themeIdForAppearance(selection, systemPrefersDark)
  if (isKnownTheme(chosen, customThemes)) return chosen
  return resolveAppearanceMode(selection.mode, systemPrefersDark) === 'dark' ? 'beta-dark' : 'beta'
}

type ProjectAppearance = {
  readonly appearance_mode: string | null
  readonly appearance_light_theme: string | null
  readonly appearance_dark_theme: string | null
  readonly appearance_theme: string | null
}

export function projectAppearanceSelection(
  project: ProjectAppearance,
  customThemes: readonly ThemeBySlug[] = [],
): AppearanceSelection {
  const selection = {
    mode: project.appearance_mode,
    lightTheme: project.appearance_light_theme,
    darkTheme: project.appearance_dark_theme,
  }
  return normalizeAppearanceSelection(selection, project.appearance_theme || 'beta', customThemes)
}
