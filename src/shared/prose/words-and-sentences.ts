import { safeExtractTextFromContent } from '../content/plain-text'

const WORD = /[\p{L}\p{N}]+(?:['’-][\p{L}\p{N}]+)*/gu
const FIRST_WORD = new RegExp(WORD.source, 'u')
const SENTENCE = /[^.!?]+[.!?]*/g
const PARAGRAPH_SEPARATOR = '\u2029'

const collapsed = (text: string) => text.replace(/\s+/g, ' ').trim()

/** What the analysis of a text reads: no code, no title, mentions by their labels. */
export const analysisPlainText = (content: unknown) =>
  safeExtractTextFromContent(content ?? '', 'asWritten', { skipCode: true }).trim()

export const analysisWords = (text: string) => text.toLowerCase().match(WORD) ?? []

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
export const wordSpans = (text: string) => spansOf(text, WORD)

export const firstWord = (text: string) => text.match(FIRST_WORD)?.[0] ?? ''

/** The sentences of `splitSentences`, from their first to their last visible character. */
export const sentenceSpans = (paragraph: string): TextSpan[] =>
  spansOf(paragraph, SENTENCE)
    .filter(({ text }) => /[\p{L}\p{N}]/u.test(text))
    .map(({ text, to }) => ({
      text: collapsed(text),
      from: to - text.trimStart().length,
      to: to - (text.length - text.trimEnd().length),
    }))

/** A set of the words of a list that is written as one line. */
export const wordSet = (words: string): ReadonlySet<string> => new Set(words.split(' '))
