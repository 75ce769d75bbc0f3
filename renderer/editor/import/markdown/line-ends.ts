import { BROKEN_LINE } from './typewritten-text'

/** A heading, quotation, item, row, note, tag, fence or code: Markdown knows where its lines end. */
const STRUCTURE = /^(?:\s|$|#{1,6}\s|[>|<:]|(?:[-*+]|\d+[.)])\s|\[\^|```|~~~)/
const UNDERLINE = /^(?:=+|-+)\s*$/

/** Nobody wraps text at more or fewer letters. */
const WIDEST = 200
const NARROWEST = 60

/** Even a chapter of talk has so many paragraphs that are longer than a wrapped line. */
const LONG_SHARE = 0.1

type LineEnds = {
  readonly text: string
  /** Whether the lines of a paragraph stay apart. */
  readonly breaks: boolean
}

/**
 * Markdown joins lines that follow each other, since programs once wrapped texts at a width. Most writers press
 * Enter once between two paragraphs, or between the lines of an address, and their programs show it so.
 */
export function readLineEnds(text: string): LineEnds {
  const lines = text.split('\n')
  const joined = lines.flatMap((line, at) => {
    const next = lines[at + 1] ?? ''
    if (STRUCTURE.test(next) || !isOwnLine(line, next)) return []
    return { length: line.length, lengthWithNextWord: line.length + 1 + next.search(/\s|$/) }
  })
  const longCount = joined.filter(({ length }) => length > WIDEST).length
  if (longCount > joined.length * LONG_SHARE) {
    // an empty line means more there than the end of a paragraph
    const parted = lines.map((line, at) => (isOwnLine(line, lines[at + 1]) ? `${line}\n` : line))
    return { text: parted.join('\n'), breaks: true }
  }
  const width = joined.reduce((widest, { length }) => Math.max(widest, length), NARROWEST)
  const earlyCount = joined.filter(line => line.lengthWithNextWord <= width).length
  // edited by hand, a wrapped text has a few such lines too
  return { text, breaks: earlyCount > joined.length / 3 }
}

const isOwnLine = (line: string, next = '') =>
  !STRUCTURE.test(line) && !BROKEN_LINE.test(line) && !UNDERLINE.test(next)
