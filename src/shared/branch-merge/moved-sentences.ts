import type { RichContentNode } from '../content/rich-content'
import { analysisWords, splitParagraphs, splitSentences } from '../prose/words-and-sentences'

type Blocks = readonly RichContentNode[]
type Places = readonly { readonly source: Blocks; readonly target: Blocks }[]

/** With the places where the two versions have it. */
export type MovedSentence = {
  readonly sentence: string
  readonly source: number
  readonly target: number
}

/** By their words: behind a speech, a sentence begins with the closing quotation mark. */
export const sentencesIn = (content: Blocks): string[] =>
  splitParagraphs({ type: 'doc', content })
    .flatMap(splitSentences)
    .map(sentence => analysisWords(sentence).join(' '))

/** The sentences of the earlier text that the two versions have at different places, each once. */
export function findMovedSentences(places: Places, base: Blocks): MovedSentence[] {
  const inTarget = placesIn(places.map(({ target }) => target))
  const moves = [...placesIn(places.map(({ source }) => source))].flatMap(([sentence, source]) => {
    const target = inTarget.get(sentence) ?? -1
    return source < 0 || target < 0 || source === target ? [] : [{ sentence, source, target }]
  })
  const known = new Set(moves.length > 0 ? sentencesIn(base) : [])
  return moves.filter(({ sentence }) => known.has(sentence))
}

/** Where each sentence stands, or -1 if it does so twice. */
function placesIn(texts: readonly Blocks[]): ReadonlyMap<string, number> {
  const places = new Map<string, number>()
  for (const [at, text] of texts.entries())
    for (const sentence of sentencesIn(text)) places.set(sentence, places.has(sentence) ? -1 : at)
  return places
}
