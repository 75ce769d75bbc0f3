/*
 * Turns a paragraph's items into a flat list of measured tokens, and gathers the names of features
 * that the layout does not follow. Text and page items are split into font pieces, break
 * opportunities are found over all pieces at once, and the pieces are then cut into words, spaces,
 * tabs and soft hyphens; other items become one token each. `position` and `isInWord` run on
 * through the whole paragraph, so pieces must be added in item order. The set of reasons is shared
 * too: measuring a text box may still add to it.
 */
import type { LayoutItem, LayoutParagraph, Reason, RunFont, TextBoxItem } from '../model'
import { TOLERANCE } from '../utils'
import { findBreakOpportunities } from './break-opportunities'
import { type Measuring, stackHeight } from './measuring'
import { type Piece, splitRunByFontSlot, unsupportedRunFeature } from './run-pieces'

export type Token = Readonly<
  { width: number } & (
    | { kind: 'word'; text: string; font: Piece; mayBreakBefore: boolean }
    | { kind: 'space'; text: string; font: Piece }
    | { kind: 'softHyphen'; hyphenWidth: number }
    | { kind: 'tab'; font: RunFont }
    | { kind: 'break'; breaks: 'line' | 'column' | 'page'; font: RunFont }
    | { kind: 'box'; ascent: number; descent: number; standsAlone?: boolean }
    | { kind: 'marker'; name: string }
    | { kind: 'drawing'; item: number }
  )
>

export type Tokenized = { readonly tokens: readonly Token[]; readonly reasons: readonly Reason[] }

export const isPageItem = (item: LayoutItem) =>
  item.type === 'pageReference' ||
  item.type === 'pageCount' ||
  item.type === 'pageNumber' ||
  item.type === 'sectionNumber'

export function tokenize(paragraph: LayoutParagraph, measuring: Measuring): Tokenized {
  const pieces = paragraph.items.map(item => piecesOf(item, paragraph, measuring))
  const breaks = findBreakOpportunities(pieces.flat(), paragraph.format)
  const reasons = new Set(pieces.flat().flatMap(piece => unsupportedRunFeature(piece) ?? []))
  if (hyphenates(paragraph, measuring) && !measuring.hyphenation)
    reasons.add('automatic hyphenation')
  const tokens: Token[] = []
  let position = 0
  let isInWord = false

  function addWord(text: string, font: Piece): void {
    // A word that directly follows another, as where the font changes inside it, may start a line
    // only at a break opportunity. If a paragraph starts with "foo" in bold and "bar" in plain,
    // "bar" gets false unless 3 is in `breaks`.
    const mayBreakBefore = !isInWord || breaks.has(position)
    tokens.push({
      kind: 'word',
      text,
      font,
      mayBreakBefore,
      width: textWidth(text, font, paragraph, measuring),
    })
    isInWord = true
    // Counts code points, as `splitAt` does, so that a surrogate pair is one step. Without breaks
    // the position decides nothing, and the count is skipped.
    if (breaks.size > 0) position += [...text].length
  }

  function addPiece(font: Piece): void {
    // A run of spaces is one token, but each tab or soft hyphen is one of its own. A no-break
    // space is matched by the last group and so stays inside its word.
    for (const text of font.text.match(/ +|[\t\u00ad]|[^ \t\u00ad]+/g) ?? []) {
      if (!' \t\u00ad'.includes(text[0]!)) {
        for (const part of splitAt(text, position, breaks)) addWord(part, font)
        continue
      }
      position += text.length
      // `isInWord` stays true here, so the text after a soft hyphen still counts as the same word.
      if (text === '\u00ad')
        tokens.push({
          kind: 'softHyphen',
          width: 0,
          hyphenWidth: textWidth('-', font, paragraph, measuring),
        })
      else {
        tokens.push(
          text === '\t'
            ? { kind: 'tab', width: 0, font }
            : { kind: 'space', text, font, width: textWidth(text, font, paragraph, measuring) },
        )
        isInWord = false
      }
    }
  }

  paragraph.items.forEach((item, index) => {
    pieces[index]!.forEach(addPiece)
    const token = tokenOf(item, index, measuring, reasons)
    if (token) tokens.push(token)
    // Markers and drawings take no width and may stand inside a word, so they do not end it.
    if (token && token.kind !== 'marker' && token.kind !== 'drawing') isInWord = false
  })
  return { tokens, reasons: [...reasons] }
}

const hyphenates = ({ format }: LayoutParagraph, { settings }: Measuring) =>
  settings.autoHyphenation && !format.suppressAutoHyphens

function piecesOf(item: LayoutItem, paragraph: LayoutParagraph, measuring: Measuring): Piece[] {
  if (isPageItem(item)) return splitRunByFontSlot(measuring.fieldText(item), item.font)
  if (item.type !== 'text') return []
  const hyphenated =
    hyphenates(paragraph, measuring) && measuring.hyphenation?.(item.text, item.font.language)
  return splitRunByFontSlot(hyphenated || item.text, item.font)
}

function splitAt(word: string, start: number, breaks: ReadonlySet<number>): string[] {
  if (breaks.size === 0) return [word]
  const parts = ['']
  let position = start
  for (const character of word) {
    // A break at the very start is left to `mayBreakBefore`; splitting there would give an empty
    // first part. "abcd" from 5 with a break at 7 gives "ab" and "cd".
    if (position > start && breaks.has(position)) parts.push('')
    parts[parts.length - 1] += character
    position++
  }
  return parts
}

/** On a character grid, East Asian characters fill whole cells. */
export function textWidth(
  text: string,
  font: RunFont,
  { grid }: LayoutParagraph,
  { measurer }: Measuring,
): number {
  const width = measurer.measureWidth(text, font)
  // The tolerance keeps a width that is a hair over whole cells from taking one more. At a pitch
  // of 12, a width of 30 takes three cells, 36.
  if (grid?.characterPitch && font.eastAsian)
    return Math.ceil(width / grid.characterPitch - TOLERANCE) * grid.characterPitch
  return grid?.characterSpace ? width + grid.characterSpace * [...text].length : width
}

function tokenOf(
  item: LayoutItem,
  index: number,
  measuring: Measuring,
  reasons: Set<Reason>,
): Token | undefined {
  switch (item.type) {
    case 'tab':
      return { kind: 'tab', width: 0, font: item.font }
    case 'break':
      return { kind: 'break', width: 0, breaks: item.kind, font: item.font }
    case 'marker':
      return { kind: 'marker', width: 0, name: item.name }
    case 'drawing':
      return { kind: 'drawing', width: 0, item: index }
    case 'box':
      return { kind: 'box', width: item.width, ascent: item.height, descent: item.below ?? 0 }
    case 'equation':
      return {
        kind: 'box',
        width: item.width,
        ascent: item.ascent,
        descent: item.descent,
        standsAlone: item.display,
      }
    case 'textBox':
      return {
        kind: 'box',
        width: item.width,
        ascent: textBoxHeight(item, measuring, reasons),
        descent: 0,
      }
    default:
      return undefined
  }
}

function textBoxHeight(
  { blocks, textWidth: width, room, fixed }: TextBoxItem,
  measuring: Measuring,
  reasons: Set<Reason>,
) {
  const height = stackHeight(measuring.stack(blocks, width))
  // A fixed box keeps its height whatever it holds; text that overflows it only adds a reason.
  if (fixed && height > fixed.inner + TOLERANCE)
    reasons.add('a text box with more text than it shows')
  return fixed?.height ?? height + room
}
