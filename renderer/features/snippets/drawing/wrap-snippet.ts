/*
 * Breaks styled paragraphs into lines for a column and finds the type size at which they fit a
 * given height. Text becomes words, words fill lines, and only then is each line put into its
 * visual order, since filling has to follow the reading order. The fitting repeats all of this for
 * one size after another. Widths come from the caller's `measure`, so nothing here needs a canvas.
 */
import { SOFT_HYPHEN, stripSoftHyphens } from '@shared/typography/soft-hyphen'
import { hasRightToLeftLetters, startsAtTheRight } from '@shared/typography/text-direction'
import { UNSPACED_LETTER } from '@shared/utils/unspaced-letter'
import type { SnippetParagraph, SnippetRun } from '../snippet-text'

/** A word may change its style on the way. */
export type Word = readonly SnippetRun[]
export type Line = {
  /** From left to right. */
  readonly words: readonly Word[]
  /**
   * Also true before a line break of the writer's. Such a line is not stretched when justified,
   * and a paragraph gap follows it.
   */
  readonly endsParagraph: boolean
  readonly isRightToLeft: boolean
}

export type Column = {
  readonly width: number
  readonly measure: (run: SnippetRun) => number
  /** Puts soft hyphens into a word. Without it no word is broken. */
  readonly hyphenate?: (word: string) => string
}

const MIN_FONT_SIZE = 8
/**
 * Cuts between whole characters as a reader sees them, so a letter keeps its accent and an emoji
 * stays in one piece.
 */
const graphemes = new Intl.Segmenter()
const unspacedWords = new Intl.Segmenter(undefined, { granularity: 'word' })
/** Stands between words that have no space between them, as in Chinese. */
const BREAK = '\u200b'
/**
 * Matches a line break, a stretch of other white space, a word with the break mark behind it, or a
 * lone mark. The mark stays on its word, which is how `spaceAfter` later knows that no space
 * follows.
 */
const PIECES = /\n|[^\S\n]+|[^\s\u200b]+\u200b?|\u200b/g
// no line begins with a closing mark or a small kana
const STAYS_WITH_WORD_BEFORE = /^[\s\p{Pe}\p{Pf}\p{Po}ぁぃぅぇぉっゃゅょァィゥェォッャュョー]/u
/**
 * An opening bracket or quote must not be left at the end of a line, so what follows is joined to
 * it.
 */
const STAYS_WITH_WORD_BEHIND = /[\s\p{Ps}\p{Pi}]$/u

export const widthOfWord = (word: Word, { measure }: Column) =>
  word.reduce((width, run) => width + measure(run), 0)

const textOf = (word: Word) => word.map(({ text }) => text).join('')

export const spaceAfter = (word: Word, { measure }: Column) =>
  textOf(word).endsWith(BREAK) ? 0 : measure({ text: ' ', style: word.at(-1)!.style })

/**
 * Counts the spaces between words but none after the last.
 */
export const widthOfLine = (words: readonly Word[], column: Column) =>
  words.reduce(
    (width, word, at) =>
      width + widthOfWord(word, column) + (at > 0 ? spaceAfter(words[at - 1]!, column) : 0),
    0,
  )

function withBreaks(text: string): string {
  if (!UNSPACED_LETTER.test(text)) return text
  // If the segmenter finds 你好, ， and 世界, the comma joins the word before it and one mark goes in
  // front of 世界. White space matches both patterns, so no mark is put beside a space.
  return Array.from(unspacedWords.segment(text), ({ segment }) => segment).reduce((before, word) =>
    STAYS_WITH_WORD_BEFORE.test(word) || STAYS_WITH_WORD_BEHIND.test(before)
      ? before + word
      : before + BREAK + word,
  )
}

/** A line break of the writer's ends a line, as a paragraph does. */
function splitIntoWords(runs: SnippetParagraph): Word[][] {
  // Lines of the writer's, then words, then runs. There is always an open word at the end, so a
  // run that starts without a space continues the word of the run before: that is how one word
  // gets two styles.
  const verses: SnippetRun[][][] = [[[]]]
  for (const { text, style } of runs) {
    for (const piece of withBreaks(stripSoftHyphens(text)).match(PIECES) ?? []) {
      if (piece === '\n') verses.push([[]])
      else if (piece.trim() === '') verses.at(-1)!.push([])
      else verses.at(-1)!.at(-1)!.push({ text: piece, style })
      if (piece.endsWith(BREAK)) verses.at(-1)!.push([])
    }
  }
  // Repeated spaces and empty lines leave empty words and verses behind. They go here, so an empty
  // paragraph takes up no line.
  return verses
    .map(words => words.filter(word => word.length > 0))
    .filter(words => words.length > 0)
}

/**
 * The positions count through the whole word, across its runs. For the runs 'ab' and 'cde', from 1
 * to 3 gives 'b' and 'c'. Runs left without text are dropped.
 */
function sliceWord(word: Word, from: number, to = Infinity): Word {
  let offset = 0
  return word
    .map(({ text, style }) => {
      const start = offset
      offset += text.length
      return { text: text.slice(Math.max(0, from - start), Math.max(0, to - start)), style }
    })
    .filter(({ text }) => text !== '')
}

/** The longest beginning of a word that fits, and the rest. A word alone on its line may break anywhere. */
function breakWord(word: Word, room: number, column: Column, isAlone: boolean) {
  if (!column.hyphenate) return null
  const text = textOf(word)
  const syllables = column.hyphenate(text).split(SOFT_HYPHEN)
  // Where the word may be divided, counted in its own text: the syllables 'ty', 'po' and 'graphy'
  // give 2 and 4.
  const points = syllables.slice(1).map((_, at) => syllables.slice(0, at + 1).join('').length)
  const hyphenated = (point: number) => {
    const head = sliceWord(word, 0, point)
    return [...head, { text: '-', style: head.at(-1)!.style }]
  }
  // The hyphen is measured along with the beginning, so it can't stick out of the column.
  const point = points.findLast(each => widthOfWord(hyphenated(each), column) <= room)
  if (point) return { head: hyphenated(point), rest: sliceWord(word, point) }
  // With other words before it, the word moves to the next line whole rather than being cut
  // without a hyphen.
  if (!isAlone) return null
  const borders = [...graphemes.segment(text)].map(({ index }) => index).slice(1)
  const tooWide = borders.findIndex(each => widthOfWord(sliceWord(word, 0, each), column) > room)
  // Takes the border before the first one that is too wide: with borders 1, 2, 3 and 3 too wide,
  // it is 2. If even the first is too wide it is taken all the same, so each cut shortens the word
  // and the filling comes to an end. A word of one character has no border and gives `null`.
  const border = borders.at(tooWide === -1 ? -1 : Math.max(0, tooWide - 1))
  return border ? { head: sliceWord(word, 0, border), rest: sliceWord(word, border) } : null
}

function fillLines(words: readonly Word[], column: Column): Word[][] {
  const lines: Word[][] = [[]]
  for (let word of words) {
    // Each pass either places the word and stops, or opens a new line for what is left of it.
    for (;;) {
      const line = lines.at(-1)!
      const last = line.at(-1)
      // In a column of 100 with 70 filled and a space of 5, a word has 25 left.
      const room = column.width - (last ? widthOfLine(line, column) + spaceAfter(last, column) : 0)
      const fits = widthOfWord(word, column) <= room
      const broken = fits ? null : breakWord(word, room, column, !last)
      // A word that is alone and can't be broken is placed although it is too wide. Otherwise new
      // lines would be opened forever.
      if (fits || (!broken && !last)) {
        line.push(word)
        break
      }
      if (broken) line.push(broken.head)
      word = broken?.rest ?? word
      lines.push([])
    }
  }
  return lines
}

export const wrapSnippet = (paragraphs: readonly SnippetParagraph[], column: Column): Line[] =>
  paragraphs.flatMap(splitIntoWords).flatMap(words => {
    // Decided once for the whole verse, so a Hebrew sentence keeps its direction on a line that
    // happens to begin with an English name.
    const isRightToLeft = startsAtTheRight(words.map(textOf).join(' '))
    return fillLines(words, column).map((line, at, all) => ({
      words: fromLeftToRight(line, isRightToLeft),
      endsParagraph: at === all.length - 1,
      isRightToLeft,
    }))
  })

/** Words of the other direction, such as an English name in Hebrew, keep their own order among themselves. */
function fromLeftToRight(line: readonly Word[], isRightToLeft: boolean): readonly Word[] {
  // Lines with nothing written from the right are already in visual order.
  if (!isRightToLeft && !line.some(word => hasRightToLeftLetters(textOf(word)))) return line
  const groups: { readonly isTurned: boolean; readonly words: Word[] }[] = []
  for (const word of line) {
    const text = textOf(word)
    // A word without letters, such as a number or a dash, goes with the direction of the
    // paragraph.
    const isTurned = /\p{L}/u.test(text) ? startsAtTheRight(text) : isRightToLeft
    if (groups.at(-1)?.isTurned === isTurned) groups.at(-1)!.words.push(word)
    else groups.push({ isTurned, words: [word] })
  }
  // With Hebrew words A, B, C, the line A B one two C falls into three groups. Turning the words
  // inside the Hebrew ones gives B A, one two, C; turning the order of the groups gives C one two
  // B A.
  const ordered = groups.map(({ isTurned, words }) =>
    isTurned ? words.toReversed().map(word => word.toReversed()) : words,
  )
  return (isRightToLeft ? ordered.toReversed() : ordered).flat()
}

/** The largest type in which the text fits between the margins; the smallest if it never does. */
export function fitSnippetText(
  { width, height }: { readonly width: number; readonly height: number },
  linesAt: (fontSize: number) => Line[],
) {
  // Margins of 19% and 22% are kept free, which leaves 590 of a height of 1000.
  const room = height - Math.round(height * 0.19) - Math.round(height * 0.22)
  for (
    let fontSize = Math.max(34, Math.round(Math.min(width * 0.041, height * 0.056)));
    ;
    fontSize--
  ) {
    const lines = linesAt(fontSize)
    const lineHeight = Math.round(fontSize * 1.22)
    const paragraphGap = Math.round(lineHeight * 0.62)
    // The last line has no gap below it. Four lines that end paragraphs at the second and fourth
    // have one gap: at size 41 that makes 4 × 50 + 31 = 231.
    const gaps = lines.slice(0, -1).filter(({ endsParagraph }) => endsParagraph).length
    const textHeight = lines.length * lineHeight + gaps * paragraphGap
    // The second condition ends the search: at the smallest size the lines are returned even if
    // they are too high for the room.
    if (textHeight <= room || fontSize <= MIN_FONT_SIZE)
      return { fontSize, lines, lineHeight, paragraphGap, textHeight }
  }
}
