import { safeExtractTextFromContent } from '../content/plain-text'

const WORD = /[\p{L}\p{N}]+(?:['’-][\p{L}\p{N}]+)*/gu
const SENTENCE = /[^.!?]+[.!?]*/g
const PARAGRAPH_SEPARATOR = '\u2029'

const collapsed = (text: string) => text.replace(/\s+/g, ' ').trim()

/** What the analysis of a text reads: no code, no title, mentions by their labels. */
export const analysisPlainText = (content: unknown) =>
  safeExtractTextFromContent(content ?? '', { skipCode: true }).trim()

export const analysisWords = (text: string) => text.toLowerCase().match(WORD) ?? []

export function splitParagraphs(content: unknown) {
  if (!content) return []
  const isPlainText = typeof content === 'string' && !/^\s*[[{]/.test(content)
  const paragraphs = isPlainText
    ? content.split(/\n{2,}/).map(collapsed)
    : safeExtractTextFromContent(content, { skipCode: true, blockSeparator: PARAGRAPH_SEPARATOR })
        .split(PARAGRAPH_SEPARATOR)
        .map(text => text.trim())
  return paragraphs.filter(Boolean)
}

/** A sentence runs to its last full stop, and one without a word is none. */
export const splitSentences = (paragraph: string) =>
  (collapsed(paragraph).match(SENTENCE) ?? [])
    .map(sentence => sentence.trim())
    .filter(sentence => analysisWords(sentence).length > 0)
