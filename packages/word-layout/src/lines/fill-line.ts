import type { LayoutParagraph } from '../model'
import { TOLERANCE } from '../utils'
import type { Measuring } from './measuring'
import { type Token, textWidth } from './tokens'

/** Room on a line, measured from the left edge of the column. */
export type Span = { readonly start: number; readonly end: number }

export type LineJob = Readonly<{
  paragraph: LayoutParagraph
  measuring: Measuring
  /** A word that is longer than a line is split in this list. */
  tokens: Token[]
}>

/** `next` is the first token of the next line, `end` the position after this line's last word. */
type Filled = { readonly next: number; readonly end: number }

/** Takes as many tokens as fit, and at least one. */
export function fillLine(job: LineJob, from: number, room: Span): Filled {
  const { tokens } = job
  let position = room.start - (from === 0 ? numberShift(job) : 0)
  let end = position
  let hasContent = false
  let lastBreak: Filled | undefined
  let hyphenBreak: Filled | undefined
  let border: { key: string; room: number } | undefined
  let isClosed = false
  for (let index = from; index < tokens.length; index++) {
    const token = tokens[index]!
    if (token.kind === 'break') return { next: index + 1, end }
    if (token.kind === 'space') position += token.width
    if (
      token.kind === 'softHyphen' &&
      hasContent &&
      position + token.hyphenWidth <= room.end + TOLERANCE
    ) {
      hyphenBreak = { next: index + 1, end: position + token.hyphenWidth }
    }
    if (token.kind === 'tab') {
      const stop = tabPosition(job, index, position, room)
      if (stop > room.end + TOLERANCE && hasContent) return { next: index, end }
      position = stop
      hasContent = true
    }
    if (token.kind !== 'word' && token.kind !== 'box') continue
    const standsAlone = token.kind === 'box' && Boolean(token.standsAlone)
    if (hasContent && (token.kind === 'box' || token.mayBreakBefore)) {
      lastBreak = { next: withLeadingMarkers(tokens, index), end }
      hyphenBreak = undefined
      if (standsAlone || isClosed) return lastBreak
    }
    const own = token.kind === 'word' ? token.font.border : undefined
    if (own?.key !== border?.key) position += (border?.room || 0) + (own?.room || 0)
    border = own
    if (position + token.width + (own?.room || 0) > room.end + TOLERANCE) {
      const chosen = chooseBreak(job, lastBreak, hyphenBreak, room)
      if (chosen) return chosen
      if (token.kind === 'word' && splitWord(job, index, room.end - position, hasContent))
        return { next: index + 1, end: room.end }
      if (hasContent) return { next: index, end }
    }
    position += token.width
    end = position + (own?.room || 0)
    hasContent = true
    isClosed = standsAlone
  }
  return { next: tokens.length, end }
}

/** Automatic hyphenation leaves a word whole when the line is nearly full without it. */
function chooseBreak(
  { measuring: { settings } }: LineJob,
  atWord: Filled | undefined,
  atHyphen: Filled | undefined,
  room: Span,
) {
  const isNearlyFull =
    atWord && settings.autoHyphenation && room.end - atWord.end <= settings.hyphenationZone
  return isNearlyFull ? atWord : (atHyphen ?? atWord)
}

/** A bookmark or an anchor goes with the word after it. */
function withLeadingMarkers(tokens: readonly Token[], index: number): number {
  let start = index
  while (tokens[start - 1]?.kind === 'marker' || tokens[start - 1]?.kind === 'drawing') start--
  return start
}

/** No line holds more characters than this; it bounds the work for an endless word. */
const MOST_CHARACTERS = 1000

/** Splits the word after its last character that fits. Returns false when there is nothing to split. */
function splitWord(
  { tokens, paragraph, measuring }: LineJob,
  index: number,
  room: number,
  hasContent: boolean,
): boolean {
  const word = tokens[index]!
  if (word.kind !== 'word') return false
  let head = ''
  let width = 0
  for (const character of word.text.slice(0, MOST_CHARACTERS)) {
    const wider = width + textWidth(character, word.font, paragraph, measuring)
    if (wider > room + TOLERANCE && (head || hasContent)) break
    head += character
    width = wider
  }
  if (head === '' || head === word.text) return false
  const rest = { ...word, text: word.text.slice(head.length), width: word.width - width }
  tokens.splice(index, 1, { ...word, text: head, width }, rest)
  return true
}

const isNumber = (token: Token) => token.kind === 'word' && token.font.listNumber === 'number'

/** How far a centred or right-aligned list number starts before the first line's indent. */
function numberShift({ paragraph: { numberAlignment }, tokens }: LineJob): number {
  if (!numberAlignment) return 0
  const width = tokens.filter(isNumber).reduce((total, token) => total + token.width, 0)
  return numberAlignment === 'right' ? width : width / 2
}

/** Where the text after a tab starts. */
function tabPosition(
  { paragraph, measuring, tokens }: LineJob,
  index: number,
  position: number,
  room: Span,
): number {
  const { tabStops, format, numberLegacy } = paragraph
  const tab = tokens[index]!
  if (numberLegacy && tab.kind === 'tab' && tab.font.listNumber) {
    return Math.max(room.start + numberLegacy.indent, position + numberLegacy.space)
  }
  const stop = tabStops.find(each => each.position > position + TOLERANCE)
  // a hanging first line has a stop at the indent of the other lines
  const indent = format.indentLeft ?? 0
  if (indent > position + TOLERANCE && (!stop || indent < stop.position)) return indent
  const step = measuring.settings.defaultTabStop
  if (!stop) return (Math.floor((position + TOLERANCE) / step) + 1) * step
  return Math.max(
    position,
    Math.min(stop.position, room.end) - alignedWidth(tokens, index + 1, stop.alignment),
  )
}

/** The width of the text that stands before a right, centre or decimal stop. */
function alignedWidth(tokens: readonly Token[], from: number, alignment: string): number {
  if (!['right', 'end', 'center', 'decimal'].includes(alignment)) return 0
  let width = 0
  for (let index = from; index < tokens.length; index++) {
    const token = tokens[index]!
    if (token.kind === 'tab' || token.kind === 'break') break
    const point =
      alignment === 'decimal' && token.kind === 'word'
        ? token.text.indexOf('.') / token.text.length
        : -1
    if (point >= 0) return width + token.width * point
    width += token.width
  }
  return alignment === 'center' ? width / 2 : width
}
