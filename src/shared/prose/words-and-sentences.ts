import { safeExtractTextFromContent } from '../content/plain-text'
import { UNSPACED_LETTER } from '../utils/unspaced-letter'

/** Persian joins the parts of a word by a sign without width. */
const WORD = /[\p{L}\p{M}\p{N}]+(?:['’\u200c-][\p{L}\p{M}\p{N}]+)*/gu
const FIRST_WORD = new RegExp(WORD.source, 'u')
const SENTENCE = /[^\p{Sentence_Terminal}…]+[\p{Sentence_Terminal}…]*/gu
const segmenter = new Intl.Segmenter(undefined, { granularity: 'word' })
const PARAGRAPH_SEPARATOR = '\u2029'

const collapsed = (text: string) => text.replace(/\s+/g, ' ').trim()

/** Turkish has an i without a dot, and one that keeps it as a capital. With a country, each call would take longer. */
export function lowerCaseIn(language: string | null) {
  const [code] = (language ?? 'en').split('-')
  return (text: string) => text.toLocaleLowerCase(code)
}

/** What the analysis of a text reads: no code, no title, mentions by their labels. */
export const analysisPlainText = (content: unknown) =>
  safeExtractTextFromContent(content ?? '', 'asWritten', { skipCode: true }).trim()

export function analysisWords(text: string, language: string | null = null): readonly string[] {
  const words = lowerCaseIn(language)(text).match(WORD) ?? []
  if (!UNSPACED_LETTER.test(text)) return words
  return words.flatMap(word => unspacedWords(word).map(({ segment }) => segment))
}

/** The words of a run of letters: in Chinese, a whole clause is one. */
export const unspacedWords = (run: string) =>
  UNSPACED_LETTER.test(run) ? [...segmenter.segment(run)] : [{ segment: run, index: 0 }]

export function splitParagraphs(content: unknown) {
  if (!content) return []
  const isPlainText = typeof content === 'string' && !/^\s*[[{]/.test(content)
  const paragraphs = isPlainText
    ? content.split(/\n{2,}/).map(collapsed)
    : safeExtractTextFromContent(content, 'asWritten', {
        skipCode: true,
        blockSeparator: PARAGRAPH_SEPARATOR,
      })
        .split(PARAGRAPH_SEPARATOR)
        .map(text => text.trim())
  return paragraphs.filter(Boolean)
}

/** A sentence runs to its last full stop, and one without a word is none. */
export const splitSentences = (paragraph: string) =>
  sentenceSpans(paragraph).map(({ text }) => text)

/** A piece of a paragraph, with the offsets at which it stands there. */
export type TextSpan = { readonly text: string; readonly from: number; readonly to: number }

export const spansOf = (text: string, pattern: RegExp): TextSpan[] =>
  [...text.matchAll(pattern)].map(({ 0: found, index }) => ({
    text: found,
    from: index,
    to: index + found.length,
  }))

/** The words in the case in which they are written. */
export function wordSpans(text: string): TextSpan[] {
  const runs = spansOf(text, WORD)
  if (!UNSPACED_LETTER.test(text)) return runs
  return runs.flatMap(run =>
    unspacedWords(run.text).map(({ segment, index }) => {
      const from = run.from + index
      return { text: segment, from, to: from + segment.length }
    }),
  )
}

export const firstWord = (text: string) => text.match(FIRST_WORD)?.[0] ?? ''

/** With the semicolon that asks in Greek as the question mark that it is. Lengths stay. */
export const withQuestionMarks = (text: string) =>
  text.replace(/(?<=\p{Script=Greek});|\u037e/gu, '?')

/** The sentences of `splitSentences`, from their first to their last visible character. */
export const sentenceSpans = (paragraph: string): TextSpan[] =>
  spansOf(withQuestionMarks(paragraph), SENTENCE)
    .map(({ from, to }) => ({ text: paragraph.slice(from, to), to }))
    .filter(({ text }) => /[\p{L}\p{N}]/u.test(text))
    .map(({ text, to }) => ({
      text: collapsed(text),
      from: to - text.trimStart().length,
      to: to - (text.length - text.trimEnd().length),
    }))

/** A set of the words of a list that is written as one line. */
export const wordSet = (words: string): ReadonlySet<string> => new Set(words.split(' '))
