import { normalizeHexColor } from '../colors/hex-color'
import { isLooseNode } from './rich-content'

export const DIVIDER_LINES = [
  'straight',
  'double',
  'dashed',
  'dotted',
  'beaded',
  'echo',
  'swell',
  'none',
] as const

export type DividerLine = (typeof DIVIDER_LINES)[number]

export type DividerOrnament = { readonly line: DividerLine; readonly mark: string | null }

/** Names the picture of an ornament in Word files, so that it comes back as a divider. */
export const DIVIDER_PICTURE_NAME = 'Larkspine divider'
/** Those of the catalogue come back as they were; their id follows. */
export const ORNAMENT_PICTURE_NAME = 'Larkspine ornament'

/** What Word files have for a scene break without an ornament. */
export const PLAIN_DIVIDER = '─'.repeat(50)

/** Older documents name line and mark in one word. */
export const LEGACY_DIVIDER_STYLES: ReadonlyMap<unknown, DividerOrnament> = new Map([
  ['diamond', { line: 'straight', mark: 'DiamondIcon' }],
  ['star', { line: 'straight', mark: 'SparkleIcon' }],
  ['laurel', { line: 'straight', mark: 'Leaf01Icon' }],
  ['hexagon', { line: 'beaded', mark: 'DiamondIcon' }],
  ['echo', { line: 'echo', mark: 'DotIcon' }],
  ['orbit', { line: 'double', mark: 'DotIcon' }],
  ['cadence', { line: 'straight', mark: 'Asterisk02Icon' }],
  ['floret', { line: 'swell', mark: 'SakuraIcon' }],
  ['diamond-dashes', { line: 'dashed', mark: 'DiamondIcon' }],
])

export function getDividerLine(value: unknown): DividerLine | null {
  return DIVIDER_LINES.find(line => line === value) ?? null
}

/** The name of an ornament icon, by its shape alone: whether the icon exists, only the pages know. */
export function getOrnamentMark(value: unknown): string | null {
  return typeof value === 'string' && /^[A-Z][A-Za-z0-9]{0,62}Icon$/.test(value) ? value : null
}

/** Only colours of this one form are written into style attributes. */
export function getDividerColor(value: unknown): string | null {
  return typeof value === 'string' ? normalizeHexColor(value) : null
}

/** A plain rule is no ornament at all. */
export function normalizeDividerOrnament(
  ornament: DividerOrnament | null | undefined,
): DividerOrnament | null {
  if (!ornament) return null
  const isPlain = !ornament.mark && (ornament.line === 'straight' || ornament.line === 'none')
  return isPlain ? null : ornament
}

export function resolveDividerOrnament(attributes: unknown): DividerOrnament | null {
  const { dividerLine, dividerMark, dividerStyle } = isLooseNode(attributes) ? attributes : {}
  const line = getDividerLine(dividerLine)
  const mark = getOrnamentMark(dividerMark)
  if (line || mark) return normalizeDividerOrnament({ line: line ?? 'straight', mark })
  return LEGACY_DIVIDER_STYLES.get(dividerStyle) ?? null
}
