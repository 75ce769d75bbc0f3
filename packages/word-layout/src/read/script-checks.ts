/*
 * Finds scripts and objects in a paragraph that the layout does not follow, and answers with a
 * reason in words, or undefined where nothing stands in the way. The checks share no state and may
 * run in any order; they weigh the items against the paragraph's alignment or tab stops where the
 * outcome depends on these.
 */
import type { LayoutItem, ParagraphFormat, Reason, TabStop } from '../model'

const ARABIC_LETTER = /(?=\p{L})\p{sc=Arabic}/u
/** Alef, dal, reh, waw and their kin never join the letter after them. */
const JOINS_FORWARD = /(?![ءآأؤإاةدذرزو])(?=\p{L})\p{sc=Arabic}\p{M}*$/u

/**
 * Items that are not text become empty strings instead of being dropped, so two texts on either
 * side of a drawing never look like neighbours.
 */
const textsOf = (items: readonly LayoutItem[]) =>
  items.map(item => (item.type === 'text' ? item.text : ''))

/** Characters spread over a line are also squeezed, by rules that the line breaker does not have. */
export function eastAsianReason(
  items: readonly LayoutItem[],
  { alignment }: ParagraphFormat,
): Reason | undefined {
  if (alignment !== 'distribute' || !textsOf(items).some(text => /[、。「」]/.test(text)))
    return undefined
  return 'East Asian punctuation in a distributed paragraph'
}

export function arabicJoiningReason(items: readonly LayoutItem[]): Reason | undefined {
  const texts = textsOf(items.filter(item => item.type !== 'marker'))
  // Marks after the last letter are skipped. A run ending in beh before one starting with teh is
  // joined; one ending in dal is not. Markers were filtered out beforehand, since they would
  // otherwise hide the neighbouring run.
  const isJoined = (text: string, index: number) =>
    ARABIC_LETTER.test(text.slice(0, 1)) && JOINS_FORWARD.test(texts[index - 1] ?? '')
  return texts.some(isJoined) ? 'Arabic letters joined across runs' : undefined
}

export function verticalTextReason(
  items: readonly LayoutItem[],
  tabStops: readonly TabStop[],
): Reason | undefined {
  const isTurned = items.some(({ type }) =>
    ['box', 'textBox', 'drawing', 'equation'].includes(type),
  )
  if (isTurned) return 'a drawing or an equation in text that runs down the page'
  const hasDecimalStop = tabStops.some(({ alignment }) => alignment === 'decimal')
  return hasDecimalStop ? 'a decimal tab stop in text that runs down the page' : undefined
}

export function kashidaReason(
  items: readonly LayoutItem[],
  { alignment }: ParagraphFormat,
): Reason | undefined {
  if (alignment === 'mediumKashida' || alignment === 'highKashida') {
    return 'a paragraph justified for Arabic with a medium or high kashida'
  }
  if (alignment !== 'thaiDistributed' && alignment !== 'lowKashida') return undefined
  const hasArabic = textsOf(items).some(text => ARABIC_LETTER.test(text))
  return hasArabic ? 'Arabic text justified for Thai or with a kashida' : undefined
}
