/*
 * Turns the stored or imported tokens of a theme into a complete set, and keeps dependent colours
 * in step while a theme is edited. Reading first maps old names and normalizes each value, then
 * derives readable accents and text colours for what is absent, and lastly falls back to the
 * defaults. Editing reuses the same derivation by leaving the dependent tokens out of its input,
 * so a rule changed there affects both paths.
 */
import { readableFillText } from '../color/contrast'
import { normalizeThemeColor } from '../color/read-color'
import { readableThemeColor } from '../color/readable-accent'
import { DEFAULT_THEME_TOKENS } from './default-tokens'
import { readRecord } from './read-record'

/** What a theme sets, in the order in which theme files and styles list it. All but `radius` are colours. */
export const THEME_TOKEN_KEYS = [
  'background',
  'shell-background',
  'shell-foreground',
  'shell-accent',
  'shell-accent-foreground',
  'shell-border',
  'sidebar-background',
  'sidebar-border',
  'secondary-sidebar',
  'border',
  'secondary-sidebar-border',
  'foreground',
  'muted-foreground',
  'sidebar-foreground',
  'sidebar-accent',
  'nav-main-accent',
  'nav-main-accent-foreground',
  'editor-foreground',
  'accent-foreground',
  'secondary-sidebar-foreground',
  'secondary-sidebar-muted-foreground',
  'secondary-sidebar-accent',
  'secondary-sidebar-accent-foreground',
  'secondary-sidebar-primary',
  'secondary-sidebar-primary-foreground',
  'sidebar-primary',
  'primary',
  'primary-foreground',
  'muted',
  'input',
  'ring',
  'accent',
  'highlight',
  'selection',
  'destructive',
  'destructive-foreground',
  'dialogue-highlight',
  'secondary-sidebar-active',
  'colour-1',
  'colour-2',
  'colour-3',
  'colour-4',
  'storygraph-background',
  'storygraph-node',
  'storygraph-edge',
  'storygraph-active',
  'radius',
] as const

export type ThemeTokenKey = (typeof THEME_TOKEN_KEYS)[number]
export type ThemeTokens = Readonly<Record<ThemeTokenKey, string>>

const tokenKeys: ReadonlySet<string> = new Set(THEME_TOKEN_KEYS)
const isTokenKey = (key: string): key is ThemeTokenKey => tokenKeys.has(key)

export const isRadiusToken = (key: ThemeTokenKey) => key === 'radius'

/**
 * A unit is required, as is a digit before the point: "0.5rem" passes, while ".5rem" and "0" do
 * not.
 */
export const RADIUS_TOKEN_PATTERN = /^\d+(?:\.\d+)?(?:rem|px|em)$/

/** Names of older themes. Those that yield count only where the present name is not given. */
const legacyAliases: Readonly<Record<string, { key: ThemeTokenKey; yields: boolean }>> = {
  'secondary-sidebar-background': { key: 'secondary-sidebar', yields: false },
  'secondary-sidebar-hover': { key: 'secondary-sidebar-accent', yields: false },
  'nav-main-active-bg': { key: 'nav-main-accent', yields: true },
  'nav-main-active-icon': { key: 'nav-main-accent-foreground', yields: true },
}

/** Reads the tokens that a theme gives, and works out the others from them. */
export function parseThemeTokens(value: unknown): ThemeTokens {
  const given = readGivenTokens(readRecord(value, 'Theme tokens must be an object.'))
  // The order sets the precedence: a given token beats a derived one, which beats the default.
  return { ...DEFAULT_THEME_TOKENS, ...deriveTokens(given), ...given }
}

function readGivenTokens(input: Readonly<Record<string, unknown>>): Partial<ThemeTokens> {
  const given: Partial<Record<ThemeTokenKey, string>> = {}
  for (const [name, value] of Object.entries(input)) {
    // The own-property check keeps a name such as "constructor" from finding something inherited.
    const alias = Object.hasOwn(legacyAliases, name) ? legacyAliases[name] : undefined
    const key = isTokenKey(name) ? name : alias?.key
    // Unknown names are skipped before their value is checked, so extra members of any type do no
    // harm. A yielding alias is dropped when the present name exists; with the other aliases,
    // whichever of the two names comes later in the record wins.
    if (!key || (alias?.yields && Object.hasOwn(input, key))) continue
    if (typeof value !== 'string' || value.trim() === '') {
      throw new Error(`Theme token "${name}" must be a non-empty string.`)
    }
    given[key] = readToken(key, value.trim())
  }
  return given
}

function readToken(key: ThemeTokenKey, value: string): string {
  if (key === 'radius') {
    if (RADIUS_TOKEN_PATTERN.test(value)) return value
    throw new Error('Theme token "radius" must be a CSS radius value.')
  }
  // Colours are stored in the single OKLCH notation whatever they were written in, so later steps
  // can compare them as plain strings.
  const color = normalizeThemeColor(value)
  if (color) return color
  throw new Error(`Theme token "${key}" must be an OKLCH color or legacy HSL component value.`)
}

/** Looking for a readable accent takes long, so nothing is worked out that is given. */
function deriveTokens(given: Partial<ThemeTokens>): Partial<ThemeTokens> {
  const value = (key: ThemeTokenKey) => given[key] ?? DEFAULT_THEME_TOKENS[key]
  // Worked out once up front because two entries below need it: the accent itself and the text
  // that lies on it. The search throws when no lightness is readable on the surface, and then
  // reading the whole theme fails.
  const slatePrimary =
    given['secondary-sidebar-primary'] ??
    readableThemeColor(value('primary'), value('secondary-sidebar'))
  // Functions rather than values, so that the filter below can discard the given keys before any
  // costly search runs.
  const derived: Partial<Record<ThemeTokenKey, () => string | undefined>> = {
    'sidebar-primary': () => readableThemeColor(value('primary'), value('sidebar-background')),
    'secondary-sidebar-primary': () => slatePrimary,
    'secondary-sidebar-primary-foreground': () =>
      readableFillText(slatePrimary, value('secondary-sidebar')),
    'primary-foreground': () => readableFillText(value('primary'), value('background')),
    'destructive-foreground': () => readableFillText(value('destructive'), value('background')),
    'shell-background': () => given['sidebar-background'],
    'shell-foreground': () => given['sidebar-foreground'],
    'shell-accent': () => given.muted,
    'shell-accent-foreground': () => given['sidebar-foreground'],
    'shell-border': () => given.border,
    'sidebar-border': () => given.border,
  }
  const entries = Object.entries(derived).filter(([key]) => !(key in given))
  // Entries that merely copy another token give undefined when that token was not given. They are
  // removed here, since an undefined member would overwrite the default in the caller's spread.
  return Object.fromEntries(
    entries.map(([key, derive]) => [key, derive()]).filter(([, token]) => token),
  )
}

/** What has to be readable on a colour, or be it in a readable shade. */
const followers: Partial<Record<ThemeTokenKey, readonly ThemeTokenKey[]>> = {
  primary: [
    'primary-foreground',
    'sidebar-primary',
    'secondary-sidebar-primary',
    'secondary-sidebar-primary-foreground',
  ],
  destructive: ['destructive-foreground'],
}

/**
 * Changes one token of an edited theme. The tokens that are derived from it change too, unless the
 * writer has set them.
 */
export function withThemeToken(
  tokens: ThemeTokens,
  base: ThemeTokens,
  key: ThemeTokenKey,
  value: string,
): ThemeTokens {
  const changed = { ...tokens, [key]: value }
  const following = followers[key] ?? []
  if (following.length === 0) return changed
  const before = deriveAnew(tokens, following)
  // Going back to the base value restores the base's own dependent tokens, which may have been
  // chosen by hand and differ from what derivation gives.
  const after = value === base[key] ? base : deriveAnew(changed, following)
  // A dependent token counts as untouched if it equals the base's value or what the old colour
  // derives. Any other value was set by the writer and stays: after a custom `primary-foreground`,
  // changing `primary` moves only the other three followers.
  const free = following.filter(name => [base[name], before[name]].includes(tokens[name]))
  return { ...changed, ...Object.fromEntries(free.map(name => [name, after[name]])) }
}

function deriveAnew(tokens: ThemeTokens, names: readonly ThemeTokenKey[]): Partial<ThemeTokens> {
  // Derivation skips keys that are present, so the named ones must be taken out to be worked out
  // again. As the other tokens are all there, the result holds just those names.
  const others = Object.entries(tokens).filter(([name]) => !names.includes(name as ThemeTokenKey))
  return deriveTokens(Object.fromEntries(others))
}
