import { parse } from 'node:path'
import type { FontCategory } from '@shared/typography/custom-fonts'
import { firstFree } from '@shared/utils/first-free'

/** The first match wins, so "extralight" stands before "light". */
const WEIGHT_WORDS = [
  [/thin/, 100],
  [/extralight|ultralight/, 200],
  [/light/, 300],
  [/medium/, 500],
  [/semibold|demibold/, 600],
  [/extrabold|ultrabold/, 800],
  [/black|heavy/, 900],
  [/bold/, 700],
] as const

const STYLE_WORDS = /\b(demo|regular|italic|bold|medium|light|black|thin|extrabold|semibold)\b/gi

/** In “Condensed Bold” or “Caption Italic”, what is neither weight nor slant. */
const CUT_WORDS =
  /\b((semi|extra|ultra)[ -]?)?(cond(ensed)?|narrow|compressed|expanded|extended|wide)\b|\b(caption|small ?text|subhead|display)\b/i

/** Each width of a font, and each cut for a size of print, is a family that can be chosen. */
export function familyOfCut(family: string, subfamily: string): string {
  const [cut] = CUT_WORDS.exec(subfamily) ?? []
  return cut ? `${family} ${cut}` : family
}

export const detectWeight = (name: string): number =>
  WEIGHT_WORDS.find(([words]) => words.test(name.toLowerCase()))?.[1] ?? 400

export const detectStyle = (fileName: string) => (/italic/i.test(fileName) ? 'italic' : 'normal')

/**
 * By the file's PANOSE numbers: the second is its kind of serifs (none from 11 on), the fourth 9 for one width.
 * Many files leave them at 0; then the name decides, and else it has serifs, as books are set.
 */
export function detectCategory(family: string, panose: readonly number[] = []): FontCategory {
  const [, serifs = 0, , proportion] = panose
  if (proportion === 9 || /mono/i.test(family)) return 'monospace'
  return serifs > 10 || (serifs < 2 && /sans/i.test(family)) ? 'sans-serif' : 'serif'
}

export function guessFamilyFromPath(path: string): string {
  const { name } = parse(path)
  return name.replace(/[-_]+/g, ' ').replace(STYLE_WORDS, '').replace(/\s+/g, ' ').trim() || name
}

export function nextFontId(family: string, usedIds: readonly string[]): string {
  const slug = family
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 80)
  const base = `custom-${slug || 'custom-font'}`
  return firstFree(
    base,
    id => usedIds.includes(id),
    number => `${base}-${number}`,
  )
}
