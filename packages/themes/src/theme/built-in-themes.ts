/*
 * Holds the one table of bundled themes, from which the list of ids, the set of dark ids and the
 * options of each theme are all drawn. The position of an entry carries meaning as well as its
 * content, because the dark set is cut from the ordered list.
 */
import { DEFAULT_THEME_OPTIONS, type ThemeOptions } from './theme-options'

/** The themes of `built-in-themes.css`, in the order of every list, with where they differ in options. */
const builtInThemes = {
  beta: {},
  sakura: {},
  lilac: { grainy: false },
  monastery: { rounded: false },
  bauhaus: { grainy: false },
  'library-card': { grainy: false },
  'specimen-cabinet': {},
  goblin: {},
  royal: {},
  'beta-dark': {},
  wisteria: { grainy: false },
  code: { grainy: false },
  nightshade: { grainy: false },
  'amber-night': { grainy: false },
  forest: { grainy: false, sidebarItemBorders: false },
  cyberpunk: { grainy: false, sidebarItemBorders: false },
  inkspill: { grainy: false },
  redline: { grainy: false, rounded: false },
  'dark-academia': {},
} as const satisfies Readonly<Record<string, Partial<ThemeOptions>>>

export type BundledThemeId = keyof typeof builtInThemes

export const BUNDLED_THEME_IDS = Object.keys(builtInThemes) as readonly BundledThemeId[]

/**
 * Every entry from `beta-dark` to the end counts as dark, so a light theme has to be inserted
 * above it.
 */
export const DARK_BUNDLED_THEME_IDS: ReadonlySet<string> = new Set(
  BUNDLED_THEME_IDS.slice(BUNDLED_THEME_IDS.indexOf('beta-dark')),
)

export const isBundledThemeId = (id: string): id is BundledThemeId =>
  Object.hasOwn(builtInThemes, id)

export function bundledThemeOptions(id: string): ThemeOptions {
  // Later spreads win, so `forest` turns off grain and sidebar borders but stays rounded; an
  // unknown id gets the plain defaults.
  return { ...DEFAULT_THEME_OPTIONS, ...(isBundledThemeId(id) ? builtInThemes[id] : {}) }
}
