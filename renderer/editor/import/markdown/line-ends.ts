import { BROKEN_LINE } from './typewritten-text'

/** A heading, quotation, item, row, note, tag, fence or code: Markdown knows where its lines end. */
const STRUCTURE = /^(?:\s|$|#{1,6}\s|[>|<:]|(?:[-*+]|\d+[.)])\s|\[\^|```|~~~)/
const UNDERLINE = /^(?:=+|-+)\s*$/

/** Longer lines are not from hard-wrapped text. */
const WIDEST = 200
const NARROWEST = 60

/** With a larger share of longer lines, each line is a paragraph, even in a chapter of dialogue. */
const LONG_SHARE = 0.1

/** Up to this share of hard-wrapped lines may have grown beyond their width when they were edited. */
const GROWN_SHARE = 0.05

type LineEnds = {
  readonly text: string
  /** Whether line breaks within a paragraph are kept. */
  readonly breaks: boolean
}

/**
 * Markdown joins consecutive lines, because text used to be hard-wrapped. But most writers press Enter once between
 * paragraphs, and their programs show it so. This finds out which of the two a file is.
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
    // an empty line between such paragraphs is a scene break, so it needs one more
    const parted = lines.map((line, at) => (isOwnLine(line, lines[at + 1]) ? `${line}\n` : line))
    return { text: parted.join('\n'), breaks: true }
  }
  const lengths = joined.map(({ length }) => length).sort((one, other) => one - other)
  const width = Math.max(lengths[Math.floor(lengths.length * (1 - GROWN_SHARE))] ?? 0, NARROWEST)
  const earlyCount = joined.filter(line => line.lengthWithNextWord <= width).length
  // edited by hand, hard-wrapped text has a few short lines too
  return { text, breaks: earlyCount > joined.length / 3 }
}

const isOwnLine = (line: string, next = '') =>
  !STRUCTURE.test(line) && !BROKEN_LINE.test(line) && !UNDERLINE.test(next)
