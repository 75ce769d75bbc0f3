/*
 * Cuts a run into pieces of one font and size, and names features that the layout does not
 * support. Each character is first given a slot (Latin, East Asian or complex), and neighbours in
 * the same slot form a stretch. The stretch takes the font settings of its slot, and capitals are
 * applied last, so that small capitals are reduced from the slot's own size.
 */
import { type Reason, type RunFont, sizeOf } from '../model'

/** A stretch of a run that is drawn in one font at one size. */
export type Piece = RunFont & { readonly text: string }

type Slot = 'latin' | 'eastAsian' | 'complex'

/**
 * Both factors can apply in turn, each rounded to half points: size 10 becomes 6.5 as script and
 * then 5 as a small capital, while lineSize stays 10.
 */
const SMALL_CAPITALS_FACTOR = 0.8
const SCRIPT_FACTOR = 0.65

const EAST_ASIAN =
  /[\u1100-\u11ff\u2e80-\ud7af\uf900-\ufaff\ufe30-\ufe4f\uff00-\uffef\u{20000}-\u{3ffff}]/u
/** Letters with a font, a size, bold and italics of their own: Hebrew, Arabic, Hindi, Thai and their like. */
export const COMPLEX = /[\u0590-\u0eff\ufb1d-\ufdff\ufe70-\ufefe]/
/** Punctuation and symbols that a run's font hint sends to the East Asian font. */
const HINTED = /[§°±×÷\u2010-\u27bf]/

/**
 * Also serves as the list of known marks: unsupportedRunFeature reports a mark that is not a key
 * here.
 */
const EMPHASIS_SIDES = new Map<string, RunFont['emphasis']>([
  ['dot', 'above'],
  ['comma', 'above'],
  ['circle', 'above'],
  ['underDot', 'below'],
])

/** The form and spacing that a font's figures have without any OpenType feature. */
const DEFAULT_FIGURES = new Map([
  ...['arial', 'calibri', 'cambria', 'tahoma', 'times new roman'].map(
    name => [name, ['lining', 'tabular']] as [string, string[]],
  ),
  ['georgia', ['oldStyle', 'proportional']],
])

export function unsupportedRunFeature(font: RunFont): Reason | undefined {
  if (font.numberForm || font.numberSpacing) {
    // The defaults are listed for upright, regular fonts, so in bold or italics any requested form
    // is reported. In Georgia, old-style figures pass and lining ones do not.
    const own =
      font.bold || font.italic ? [] : (DEFAULT_FIGURES.get(font.font?.toLowerCase() ?? '') ?? [])
    if ([font.numberForm, font.numberSpacing].some(wanted => wanted && !own.includes(wanted)))
      return 'OpenType number forms or spacing'
  }
  if (font.stylisticSets || font.contextualAlternates)
    return 'OpenType stylistic sets or contextual alternates'
  // NaN stands for a border whose room could not be determined; a missing border is undefined and
  // passes.
  if (Number.isNaN(font.border?.room))
    return 'a run border of a style, width or space not yet followed'
  if (font.emphasisMark && font.emphasisMark !== 'none' && !EMPHASIS_SIDES.has(font.emphasisMark)) {
    return "emphasis marks of a kind that isn't known"
  }
  return undefined
}

export function splitRunByFontSlot(text: string, font: RunFont): Piece[] {
  if (font.hidden || text === '') return []
  return slotStretches(text, font).flatMap(stretch =>
    applyCapitals({ ...fontOfSlot(font, stretch.slot), text: stretch.text }),
  )
}

function slotStretches(text: string, font: RunFont): { slot: Slot; text: string }[] {
  // A shortcut for plain text: with no hint and no such letters, slotOf would give 'latin' for
  // each character.
  if (!font.hint && !EAST_ASIAN.test(text) && !COMPLEX.test(text)) return [{ slot: 'latin', text }]
  const stretches: { slot: Slot; text: string }[] = []
  for (const character of text) {
    const last = stretches.at(-1)
    const slot = slotOf(character, last?.slot ?? 'latin', font)
    if (last?.slot === slot) last.text += character
    else stretches.push({ slot, text: character })
  }
  return stretches
}

/**
 * A combining mark stays with the letter before it, and a space after complex text stays complex,
 * so two Hebrew words with a space between them form one stretch. A space after East Asian text is
 * Latin.
 */
function slotOf(character: string, before: Slot, { hint }: RunFont): Slot {
  if (EAST_ASIAN.test(character) || (hint === 'eastAsia' && HINTED.test(character)))
    return 'eastAsian'
  if (COMPLEX.test(character)) return 'complex'
  return /\p{M}/u.test(character) || (character === ' ' && before === 'complex') ? before : 'latin'
}

/**
 * Fonts and the complex size fall back to the run's own, but the East Asian language and complex
 * bold and italics do not: a bold run leaves its Arabic regular unless complexBold is set.
 */
function fontOfSlot(run: RunFont, slot: Slot): RunFont {
  const font: RunFont = {
    ...run,
    emphasis: EMPHASIS_SIDES.get(run.emphasisMark ?? ''),
    ...(slot === 'eastAsian' && {
      font: run.eastAsianFont ?? run.font,
      language: run.eastAsianLanguage,
      eastAsian: true,
    }),
    ...(slot === 'complex' && {
      font: run.complexFont ?? run.font,
      size: run.complexSize ?? run.size,
      bold: run.complexBold,
      italic: run.complexItalic,
    }),
  }
  // Comes after the slot's settings, so that a complex size is the one reduced.
  return font.isScript ? smaller(font, SCRIPT_FACTOR) : font
}

/** Word rounds sizes to half points. The line keeps the height of the full size. */
const smaller = <Font extends RunFont>(font: Font, factor: number): Font => ({
  ...font,
  size: Math.round(sizeOf(font) * factor * 2) / 2,
  lineSize: font.lineSize ?? sizeOf(font),
})

/**
 * All capitals win over small capitals. Upper case can lengthen the text, as "ß" becomes "SS".
 */
function applyCapitals(piece: Piece): Piece[] {
  if (piece.allCaps) return [{ ...piece, text: piece.text.toUpperCase() }]
  if (!piece.smallCaps) return [piece]
  // The two alternatives cover every character, so no text is lost. "aB 1c" gives a small "A", a
  // full-size "B 1" and a small "C".
  return [...piece.text.matchAll(/(\p{Ll}+)|\P{Ll}+/gu)].map(([text, lower]) =>
    lower
      ? smaller({ ...piece, text: text.toUpperCase() }, SMALL_CAPITALS_FACTOR)
      : { ...piece, text },
  )
}
