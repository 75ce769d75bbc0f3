import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import { isLong } from '../long-line'
import { BROKEN_LINE, linesOf, partIndentedParagraphs } from './typewritten-text'

/** Word processors break lines and pages with characters that no line of the editor shows. */
export const toLineFeeds = (text: string) => text.replace(/\r\n?|[\v\f\u0085\u2028\u2029]/g, '\n')

/** A heading, quotation, item, row, note, tag, scene break or code: Markdown knows where its lines end. */
const STRUCTURE = /^(?:[ \t]|[*#~•\s]*$|#{1,6}\s|[>|<:]|(?:[-*+]|\d+[.)])\s|\[\^|.*\n)/u
const UNDERLINE = /^(?:=+|-+)\s*$/

const QUOTED = /^ {0,3}> ?/

/** Markdown takes wide blanks, such as those before a Chinese paragraph, for text. */
const WIDE_INDENT = /^[^\S \t]/

/** Shorter lines are not from hard-wrapped text. */
const NARROWEST = 60

/** With a larger share of longer or indented lines, each line is a paragraph, even in a chapter of dialogue. */
const LONG_SHARE = 0.1

/** Speeches and other short paragraphs have it; verse and addresses seldom do. */
const SENTENCE_END = /[.!?…:]\W*$/

/** Up to this share of hard-wrapped lines may have grown beyond their width when they were edited. */
const GROWN_SHARE = 0.05

type LineEnds = {
  readonly text: string
  /** Whether line breaks within a paragraph are kept. */
  readonly breaks: boolean
}

/** Whether it is text that Markdown may join with the lines around it. */
function isOwnLine(line: string, at: number, lines: readonly string[]): boolean {
  // below a paragraph, the line is no title but its last
  const isTitle = UNDERLINE.test(lines[at + 1] ?? '') && !lines[at - 1]?.trim()
  return !STRUCTURE.test(line) && !BROKEN_LINE.test(line) && !isTitle
}

/** The lines that Markdown joins with the next one. */
const findJoined = (lines: readonly string[]) =>
  lines.flatMap((line, at) => {
    const next = lines[at + 1] ?? ''
    const isLast = STRUCTURE.test(next) || UNDERLINE.test(next)
    return isLast || !isOwnLine(line, at, lines) ? [] : [{ line, next, at }]
  })

/** Behind the blanks that may put it in the middle of its line. */
const SCENE_BREAK = /^(?:(?:\t| {4})\s*)?( *[*#~•][*#~•\s]*)$/

const gapBeside = (line = '') => (line.trim() ? [''] : [])

/** A line of signs parts scenes. Markdown would join it with the lines around it. */
function partScenes(line: string, at: number, lines: readonly string[]): readonly string[] {
  const [, signs] = SCENE_BREAK.exec(line) ?? []
  return signs ? [...gapBeside(lines[at - 1]), signs, ...gapBeside(lines[at + 1])] : [line]
}

/** Finds out how a plain text parts its paragraphs: by empty lines, by single line breaks or by indents. */
export function readLines(source: string): LineEnds {
  const parted = partIndentedParagraphs(source)
  const typewritten = parted && readLineEnds(parted)
  // broken lines with indents are those of an outline, or code
  const { text, breaks } = typewritten && !typewritten.breaks ? typewritten : readLineEnds(source)
  return { text: linesOf(text).flatMap(partScenes).join('\n'), breaks }
}

/**
 * The same for who shows each line as a paragraph: joins those of hard-wrapped text. A few lines that begin with
 * capitals may be notes without full stops.
 */
export function joinLines(source: string): string {
  const { text, breaks } = readLines(source)
  const lines = linesOf(text)
  const joined = findJoined(lines)
  const begun = joined.filter(({ next }) => /^\P{L}*\p{Lu}/u.test(next))
  if (breaks || begun.length > joined.length / 2) return source
  const ends = new Set(joined.map(({ at }) => at))
  const gapBefore = (at: number) => (ends.has(at - 1) ? ' ' : '\n')
  return lines.reduce((text, line, at) => text + gapBefore(at) + line).replace(/\n(\n+)/g, '$1')
}

/**
 * Markdown joins consecutive lines, because text used to be hard-wrapped. But most writers press Enter once between
 * paragraphs, and their programs show it so. This finds out which of the two a file is.
 */
function readLineEnds(text: string): LineEnds {
  const lines = linesOf(text)
  const joined = findJoined(lines)
  // a song or a letter may be all that has several lines
  const quoted = findJoined(lines.map(line => (QUOTED.test(line) ? line.replace(QUOTED, '') : '')))
  const lengths = joined
    .flatMap(({ line, next }) => [line.length, next.length])
    .sort((one, other) => one - other)
  const width = Math.max(lengths[Math.floor(lengths.length * (1 - GROWN_SHARE))] ?? 0, NARROWEST)
  // text without spaces is never wrapped: joined again, it would have some
  const endsEarly = ({ line, next }: (typeof joined)[number]) =>
    UNSPACED_LETTER.test(next) || line.length + 1 + next.search(/\s|$/) <= width
  // edited by hand, hard-wrapped text has a few short lines too
  const areBroken = (lines: typeof joined) => lines.filter(endsEarly).length > lines.length / 3
  const longCount = joined.filter(({ line }) => isParagraph(line)).length
  const sentenceCount = joined.filter(({ line }) => SENTENCE_END.test(line)).length
  // of all lines: between spaced paragraphs, a few such lines are a letter or a motto
  const areSentences = sentenceCount >= Math.max(1, lines.filter(isOwnLine).length / 2)
  if (longCount > joined.length * LONG_SHARE || areSentences) {
    // an empty line between such paragraphs is a scene break, so it needs one more
    const parted = lines.map((line, at) => (isOwnLine(line, at, lines) ? `${line}\n` : line))
    return { text: parted.join('\n'), breaks: true }
  }
  return { text, breaks: areBroken([...joined, ...quoted]) }
}

export const isParagraph = (line: string) => WIDE_INDENT.test(line) || isLong(line)
