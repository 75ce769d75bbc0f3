import {
  classifySentenceOpener,
  findProperNounCandidates,
  type OpenerCategory,
} from './sentence-openers'
import { sentenceSpans, type TextSpan, wordSpans } from './words-and-sentences'

export const SENTENCE_LENGTHS = ['short', 'medium', 'long', 'veryLong'] as const
export const PARAGRAPH_DENSITIES = ['simple', 'moderate', 'complex', 'dense'] as const

export type SentenceLength = (typeof SENTENCE_LENGTHS)[number]
export type ParagraphDensity = (typeof PARAGRAPH_DENSITIES)[number]

/** A span in the paragraph of that number. */
export type Place = TextSpan & { readonly paragraph: number }

/** A text taken apart. Counts and marks are both read from this, so they cannot disagree. */
export type ProseOutline = {
  readonly paragraphs: readonly (Place & { wordCount: number; density: ParagraphDensity })[]
  readonly sentences: readonly (Place & {
    wordCount: number
    bucket: SentenceLength
    opener: OpenerCategory
  })[]
  /** In lower case. */
  readonly words: readonly Place[]
}

const stepOf = (count: number, limits: readonly number[]) =>
  limits.filter(limit => count > limit).length

export function outlineProse(texts: readonly string[]): ProseOutline {
  const wordsOfParagraphs = texts.map((text, paragraph) =>
    wordSpans(text).map(({ text, from, to }) => ({
      text: text.toLowerCase(),
      from,
      to,
      paragraph,
    })),
  )
  const sentences = texts.flatMap((text, paragraph) =>
    sentenceSpans(text).map(span => ({ ...span, paragraph })),
  )
  const names = findProperNounCandidates(sentences.map(({ text }) => text))
  return {
    words: wordsOfParagraphs.flat(),
    paragraphs: texts.map((text, paragraph) => {
      const wordCount = wordsOfParagraphs[paragraph]!.length
      const density = PARAGRAPH_DENSITIES[stepOf(wordCount, [25, 60, 100])]!
      return { text, from: 0, to: text.length, paragraph, wordCount, density }
    }),
    sentences: sentences.map(sentence => {
      const wordCount = wordSpans(sentence.text).length
      const bucket = SENTENCE_LENGTHS[stepOf(wordCount, [8, 16, 24])]!
      return {
        ...sentence,
        wordCount,
        bucket,
        opener: classifySentenceOpener(sentence.text, names),
      }
    }),
  }
}
