import { readRecord } from './read-record'

export type ThemeOptions = {
  /** Paper grain on the surfaces that carry it. */
  readonly grainy: boolean
  /** Corners keep the theme's radius; otherwise every corner is square. */
  readonly rounded: boolean
  /** The lines that join the rows of the sidebar trees. */
  readonly sidebarItemBorders: boolean
}

export const DEFAULT_THEME_OPTIONS: ThemeOptions = {
  grainy: true,
  rounded: true,
  sidebarItemBorders: true,
}

export function parseThemeOptions(value: unknown): ThemeOptions {
  const parsed: unknown = typeof value === 'string' ? JSON.parse(value) : value
  if (parsed === null || parsed === undefined) return { ...DEFAULT_THEME_OPTIONS }
  const { grainy, rounded, sidebarItemBorders } = readRecord(
    parsed,
    'Theme options must be an object.',
  )
  if (typeof grainy !== 'boolean' || typeof rounded !== 'boolean') {
    throw new Error('Theme options must include boolean grainy and rounded values.')
  }
  return { grainy, rounded, sidebarItemBorders: sidebarItemBorders !== false }
}
