/** Part of a block's text, its end not included, counted in UTF-16 units. */
export type TextRange = { readonly from: number; readonly to: number }

/** How a book marks speech: between quotation marks, or by a dash that opens the line. */
export type DialogueMode = 'quotes' | 'raya'

const QUOTE_PAIRS = [
  ['"', '"'],
  ['“', '”'],
] as const

/**
 * Single marks are also apostrophes: only a speech closes right after its punctuation. Many keyboards have a hyphen in
 * place of the dash that opens a line.
 */
const OTHER_MARKS = /[«»„”「『]|[,.!?…]['’](?!s\b)|^-+ ?[\p{L}¿¡]/mu

/** Whether a text without dialogue, its blocks on lines of their own, may have some behind marks that count as none. */
export const hasOtherSpeechMarks = (text: string) => OTHER_MARKS.test(text)

/** Hebrew abbreviations have a quotation mark before their last letter. */
const MARK_IN_WORD = /(?<=\p{Script=Hebrew})"(?=\p{Script=Hebrew}(?!\p{Script=Hebrew}))/gu

const DASH_MARKERS = '—–'
const RESUME_PUNCTUATION = '.,;:!?¿¡'

export function getDialogueHighlightRanges(
  text: string,
  mode: DialogueMode = 'quotes',
): TextRange[] {
  return mode === 'raya'
    ? getDashDialogueHighlightRanges(text)
    : getQuoteDialogueHighlightRanges(text)
}

/** Both conventions together. A quotation inside a speech is part of it. */
export function getDialogueRanges(text: string): TextRange[] {
  const ranges = [...getQuoteDialogueHighlightRanges(text), ...getDashDialogueHighlightRanges(text)]
  const joined: TextRange[] = []
  for (const range of ranges.sort((a, b) => a.from - b.from || b.to - a.to)) {
    const last = joined.at(-1)
    if (!last || range.from >= last.to) joined.push(range)
    else if (range.to > last.to) joined[joined.length - 1] = { from: last.from, to: range.to }
  }
  return joined
}

export function getQuoteDialogueHighlightRanges(text: string): TextRange[] {
  const quoted = text.replace(MARK_IN_WORD, '״')
  return QUOTE_PAIRS.flatMap(([open, close]) => rangesBetween(quoted, open, close)).sort(
    (a, b) => a.from - b.from || a.to - b.to,
  )
}

function rangesBetween(text: string, open: string, close: string): TextRange[] {
  const ranges: TextRange[] = []
  let opening = text.indexOf(open)
  while (opening >= 0) {
    const from = opening + 1
    const to = text.indexOf(close, from)
    if (to < 0) break
    if (to > from) ranges.push({ from, to })
    opening = text.indexOf(open, to + 1)
  }
  return ranges
}

export function getDashDialogueHighlightRanges(text: string): TextRange[] {
  const ranges: TextRange[] = []
  let lineStart = 0
  for (const line of text.split('\n')) {
    for (const { from, to } of getDashDialogueLineRanges(line)) {
      ranges.push({ from: lineStart + from, to: lineStart + to })
    }
    lineStart += line.length + 1
  }
  return ranges
}

/** Speech and narration take turns, parted by dashes: "—Come in —she said—. Sit down." */
function getDashDialogueLineRanges(line: string): TextRange[] {
  const ranges: TextRange[] = []
  let isSpeech = true
  let start = getDashDialogueContentStart(line)
  while (start !== null && start < line.length) {
    const end = findNextDashDialogueMarker(line, start, isSpeech)
    const range = isSpeech ? trimRange(line, start, end ?? line.length) : null
    if (range) ranges.push(range)
    start = end === null ? null : startAfterMarker(line, end, isSpeech)
    isSpeech = !isSpeech
  }
  return ranges
}

function getDashDialogueContentStart(line: string): number | null {
  const marker = skipWhitespace(line, 0)
  return isDashDialogueMarker(line, marker) ? skipWhitespace(line, marker + 1) : null
}

/** Speech ends at a dash after a space; narration at one that a space or punctuation follows. */
function findNextDashDialogueMarker(line: string, start: number, isSpeech: boolean): number | null {
  for (let index = start; index < line.length; index += 1) {
    if (!isDashDialogueMarker(line, index)) continue
    const isEnd = isSpeech
      ? isWhitespace(line, index - 1)
      : isWhitespace(line, index + 1) || isRayaResumePunctuation(line, index + 1)
    if (isEnd) return index
  }
  return null
}

function startAfterMarker(line: string, marker: number, wasSpeech: boolean): number {
  let start = marker + 1
  if (wasSpeech) return skipWhitespace(line, start)
  while (isRayaResumePunctuation(line, start)) start += 1
  start = skipWhitespace(line, start)
  return isDashDialogueMarker(line, start) ? skipWhitespace(line, start + 1) : start
}

function trimRange(text: string, start: number, end: number): TextRange | null {
  const from = skipWhitespace(text, start)
  let to = end
  while (to > from && isWhitespace(text, to - 1)) to -= 1
  return to > from ? { from, to } : null
}

function skipWhitespace(text: string, start: number): number {
  let index = start
  while (isWhitespace(text, index)) index += 1
  return index
}

function isWhitespace(text: string, index: number): boolean {
  const character = text.charAt(index)
  return character !== '' && character.trim() === ''
}

function isDashDialogueMarker(text: string, index: number): boolean {
  return isOneOf(DASH_MARKERS, text, index)
}

function isRayaResumePunctuation(text: string, index: number): boolean {
  return isOneOf(RESUME_PUNCTUATION, text, index)
}

function isOneOf(characters: string, text: string, index: number): boolean {
  const character = text.charAt(index)
  return character !== '' && characters.includes(character)
}
