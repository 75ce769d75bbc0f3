import { richContentToPlainText } from '../content/plain-text'
import type { RichContentNode } from '../content/rich-content'
import { analysisWords } from '../prose/words-and-sentences'

type Sides<Content> = Readonly<Record<'source' | 'target', Content>>
type Blocks = readonly RichContentNode[]
type Words = ReadonlySet<string>

/**
 * Whether words that one side has at a place are the other's in the place beside it, as where a paragraph was
 * split or joined. Whoever chose for one of the two alone would get them twice, or not at all.
 */
export function hasMovedWords(
  one: Sides<Blocks>,
  other: Sides<Blocks>,
  isEnough = (taken: Words) => taken.size > 0,
): boolean {
  const [here, beside] = [wordsOf(one), wordsOf(other)]
  return [
    takenWords(here.source, here.target, beside.source, beside.target),
    takenWords(here.target, here.source, beside.target, beside.source),
    takenWords(beside.source, beside.target, here.source, here.target),
    takenWords(beside.target, beside.source, here.target, here.source),
  ].some(isEnough)
}

const wordsOf = ({ source, target }: Sides<Blocks>): Sides<Words> => ({
  source: readWords(source),
  target: readWords(target),
})

export function readWords(content: Blocks): Words {
  const words = analysisWords(richContentToPlainText({ type: 'doc', content }, 'asWritten'))
  // a short sentence may have no word of its own
  return new Set(words.flatMap((word, at) => [word, `${words[at - 1]} ${word}`]))
}

/** Whether they are enough to know a paragraph by: a “No.” stands in many scenes. */
export const isTelling = (words: Words) => words.size > 8

/** Whether one of them may be the other, corrected. */
export const areAlike = (one: Words, other: Words) => isMostly(one, other) && isMostly(other, one)

/** Ends early, since a rewritten chapter compares each paragraph with all. */
export function isMostly(words: Words, others: Words): boolean {
  let missing = 0
  for (const word of words) {
    if (!others.has(word)) missing += 1
    if (missing * 3 >= words.size) return false
  }
  return words.size > 0
}

/** None where most stayed away: the others may have been corrected at the same time. */
function takenWords(own: Words, others: Words, ownBeside: Words, othersBeside: Words): Words {
  const added = [...own].filter(word => !others.has(word) && !ownBeside.has(word))
  const taken = added.filter(word => othersBeside.has(word))
  return new Set(taken.length * 2 >= added.length ? taken : [])
}
