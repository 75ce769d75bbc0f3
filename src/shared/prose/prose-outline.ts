import {
  classifySentenceOpener,
  findProperNounCandidates,
  type OpenerCategory,
} from './sentence-openers'
import { lowerCaseIn, sentenceSpans, type TextSpan, wordSpans } from './words-and-sentences'

export const SENTENCE_LENGTHS = ['short', 'medium', 'long', 'veryLong'] as const
export const PARAGRAPH_DENSITIES = ['simple', 'moderate', 'complex', 'dense'] as const

export type SentenceLength = (typeof SENTENCE_LENGTHS)[number]
export type ParagraphDensity = (typeof PARAGRAPH_DENSITIES)[number]

/** A span in the paragraph of that number. */
export type Place = TextSpan & { readonly paragraph: number }

/** A text taken apart. Counts and marks are both read from this, so they cannot disagree. */
export type ProseOutline = {
  /** Null where it is unknown, which is taken for English. */
  readonly language: string | null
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

/** What of a paragraph does not hang on the others. It can be kept until that is edited. */
export type ProseParagraph = ReturnType<typeof readParagraph>

export function readParagraph(text: string) {
  const sentences = sentenceSpans(text).map(span => ({
    ...span,
    wordCount: wordSpans(span.text).length,
  }))
  return {
    text,
    words: wordSpans(text),
    sentences,
    names: findProperNounCandidates(sentences.map(({ text }) => text)),
  }
}

export function outlineProse(
  read: readonly ProseParagraph[],
  language: string | null,
): ProseOutline {
  const names = new Set(read.flatMap(({ names }) => [...names]))
  const lowerCase = lowerCaseIn(language)
  return {
    language,
    // field by field: spreading each of so many words takes ten times as long
    words: read.flatMap(({ words }, paragraph) =>
      words.map(({ text, from, to }) => ({ text: lowerCase(text), from, to, paragraph })),
    ),
    paragraphs: read.map(({ text, words: { length: wordCount } }, paragraph) => {
      const density = PARAGRAPH_DENSITIES[stepOf(wordCount, [25, 60, 100])]!
      return { text, from: 0, to: text.length, paragraph, wordCount, density }
    }),
    sentences: read.flatMap(({ sentences }, paragraph) =>
      sentences.map(sentence => ({
        ...sentence,
        paragraph,
        bucket: SENTENCE_LENGTHS[stepOf(sentence.wordCount, [8, 16, 24])]!,
        opener: classifySentenceOpener(sentence.text, names),
      })),
    ),
  }
}
