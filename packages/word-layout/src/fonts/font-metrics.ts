import { remember } from '../utils'
import families from './generated/font-metrics.json'

type Family = (typeof families)[keyof typeof families]
type Height = { readonly lineHeight: number; readonly descent: number }

const FAMILIES = new Map<string, Family>(
  Object.entries(families).map(([name, family]) => [name.toLowerCase(), family]),
)

export const findFamily = (name: string) => FAMILIES.get(name.toLowerCase())

/** A word processor substitutes a font that it lacks; this is the best guess at the substitute. */
const familyOrSubstitute = (name: string): Family => findFamily(name) ?? families['Times New Roman']

export function heightOf(name: string, size: number): Height {
  const { lineHeight, descent } = familyOrSubstitute(name)
  return { lineHeight: lineHeight * size, descent: descent * size }
}

const widthTables = new Map<string, ReadonlyMap<number, number>>()

/** The data lists widths in font units for consecutive code points; "@" and a number jumps to one. */
function widthTable(listed: string): ReadonlyMap<number, number> {
  const widths = new Map<number, number>()
  let codePoint = 0
  for (const entry of listed.split(' ')) {
    if (entry.startsWith('@')) codePoint = Number(entry.slice(1))
    else widths.set(codePoint++, Number(entry))
  }
  return widths
}

const NO_WIDTH = /[\p{Mn}\p{Cf}]/u
const FULL_WIDTH = /[\u2e80-\ud7ff\uf900-\ufaff\uff00-\uff60\u{10000}-\u{3ffff}]/u

/** In ems, for characters that the font lacks. */
const guessedWidth = (character: string) =>
  NO_WIDTH.test(character) ? 0 : FULL_WIDTH.test(character) ? 1 : 0.55

type Face = { readonly name: string; readonly bold: boolean; readonly italic: boolean }

function widthsOf(font: Face) {
  const { faces } = familyOrSubstitute(font.name)
  // regular, bold, italic, bold italic; a family without italics slants its upright faces
  const index = ((font.bold ? 1 : 0) + (font.italic ? 2 : 0)) % faces.length
  return remember(widthTables, `${font.name} ${index}`, () => widthTable(faces[index]!))
}

/** Whether the data has this very font, and every character of the text in it. */
export function hasBuiltInWidth(text: string, font: Face): boolean {
  if (!findFamily(font.name)) return false
  const widths = widthsOf(font)
  return [...text].every(character => widths.has(character.codePointAt(0)!))
}

export function builtInWidth(text: string, font: Face & { readonly size: number }): number {
  const { unitsPerEm } = familyOrSubstitute(font.name)
  const widths = widthsOf(font)
  let ems = 0
  for (const character of text) {
    const units = widths.get(character.codePointAt(0)!)
    ems += units === undefined ? guessedWidth(character) : units / unitsPerEm
  }
  return ems * font.size
}

/** The fonts that Word falls back to for a script, with ascent and descent in thousandths of an em. */
const FALLBACKS: readonly (readonly [script: RegExp, ascent: number, descent: number])[] = [
  [/\p{sc=Devanagari}/u, 1241, 438], // Mangal
  [/\p{sc=Thai}/u, 941, 410], // Angsana New
  [/[\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}]/u, 1008, 289], // MS Gothic, MS Mincho
  [/\p{Emoji_Presentation}/u, 1000, 313], // Apple Color Emoji
  [/[\u2600-\u27bf\u2b00-\u2bff]/u, 1079, 251], // Segoe UI Symbol
  [/[\u2200-\u2211\u2213-\u22ff\u{1d400}-\u{1d7ff}]/u, 950, 222], // Cambria Math
  [/\p{sc=Arabic}/u, 905, 212], // Arial
  [/\p{sc=Hebrew}/u, 891, 216], // Times New Roman
]

const BEYOND_LATIN_FONTS = /[\u0590-\u1dff\u2200-\uffff]/

/** The height of a text that is partly drawn in fallback fonts; nothing when it is not. */
export function fallbackHeight(text: string, own: Height, size: number): Height | undefined {
  if (!BEYOND_LATIN_FONTS.test(text)) return undefined
  const used = FALLBACKS.filter(([script]) => script.test(text))
  const ascent = Math.max(own.lineHeight - own.descent, ...used.map(row => (row[1] * size) / 1000))
  const descent = Math.max(own.descent, ...used.map(row => (row[2] * size) / 1000))
  return { lineHeight: ascent + descent, descent }
}
