import { isEnglishLanguage } from '../spelling/languages'
import { outlineProse, PARAGRAPH_DENSITIES, readParagraph, SENTENCE_LENGTHS } from './prose-outline'
import { computeReadability, computeStyleIssues, roundToTenth } from './prose-scores'
import { OPENER_CATEGORIES } from './sentence-openers'
import { countEach } from './word-frequency'
import { splitParagraphs } from './words-and-sentences'

export type Bucket<Id> = { readonly id: Id; readonly count: number; readonly percentage: number }

export type TextInsightsResult = ReturnType<typeof computeTextInsights>

const percentage = (part: number, total: number) =>
  total === 0 ? 0 : Math.round((part / total) * 100)

function bucketsOf<Id>(ids: readonly Id[], members: readonly Id[]): Bucket<Id>[] {
  const counts = countEach(members)
  return ids.map(id => {
    const count = counts.get(id) ?? 0
    return { id, count, percentage: percentage(count, members.length) }
  })
}

/** All that Text Insights shows of a document, in any form that a column may hold. */
export function computeTextInsights(content: unknown, language: string | null) {
  const outline = outlineProse(splitParagraphs(content).map(readParagraph), language)
  const { words, sentences, paragraphs } = outline
  const isEnglish = isEnglishLanguage(language)
  const frequencyMap = countEach(words.map(({ text }) => text))
  const densities = paragraphs.map(({ density }) => density)
  return {
    supportsEnglishAnalysis: isEnglish,
    wordCount: words.length,
    sentenceCount: sentences.length,
    paragraphCount: paragraphs.length,
    averageSentenceWords: roundToTenth(words.length / Math.max(1, sentences.length)),
    frequencyMap,
    uniqueWordCount: frequencyMap.size,
    vocabularyDiversityPercent: percentage(frequencyMap.size, words.length),
    ...computeReadability(outline),
    ...computeStyleIssues(outline),
    sentenceLengthBuckets: bucketsOf(
      SENTENCE_LENGTHS,
      sentences.map(({ bucket }) => bucket),
    ),
    sentenceRhythm: sentences.map(({ wordCount, bucket }) => ({ wordCount, bucket })),
    paragraphDensityBuckets: bucketsOf(PARAGRAPH_DENSITIES, densities),
    paragraphDensityDots: densities,
    paragraphWordCounts: paragraphs.map(({ wordCount }) => wordCount),
    sentenceOpenerBuckets: bucketsOf(
      OPENER_CATEGORIES,
      sentences.map(({ opener }) => opener),
    ),
  }
}
