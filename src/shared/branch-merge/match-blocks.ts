import { richContentToPlainText } from '../content/plain-text'
import type { RichContentNode } from '../content/rich-content'
import { analysisWords } from '../prose/words-and-sentences'
import { type Match, matchSequences } from './match-sequences'
import { writtenForms } from './written-form'

/** A paragraph, or another block, as it is compared with those of another version. */
export type KnownBlock = {
  /** Null where a version repeats it: it names nothing then. */
  readonly id: string | null
  /** The same for blocks that read the same. */
  readonly text: string
  readonly readWords: () => Words
}

export type ComparedBlock = KnownBlock &
  ReturnType<typeof writtenForms> & { readonly block: RichContentNode }

type Blocks = readonly RichContentNode[]

export function documentBlockId(block: RichContentNode): string | null {
  const id = block.attrs?.blockId
  return typeof id === 'string' && id ? id : null
}

export function readBlocks(versions: readonly Blocks[]): ComparedBlock[][] {
  const repeated = new Set(versions.flatMap(repeatedBlockIds))
  return versions.map(blocks =>
    blocks.map(block => {
      const id = block.type === 'entityHeading' ? 'title' : documentBlockId(block)
      const readWords = () => wordSetOf([block])
      return { block, id: repeated.has(id) ? null : id, readWords, ...writtenForms(block) }
    }),
  )
}

/**
 * For each block of an older version, its position in a newer one, or -1. It is known by its id, or by the same text. Where
 * one of them has no id, as in an old text, it is also known by most of its words, between the same neighbours.
 */
export function matchBlocks(older: readonly KnownBlock[], newer: readonly KnownBlock[]): number[] {
  const positions = older.map(() => -1)
  const { matches = [] } = matchSequences(keysIn(older, newer), keysIn(newer, older)) ?? {}
  let [before, after] = [0, 0]
  for (const [nextBefore, nextAfter] of [...matches, [older.length, newer.length] as const]) {
    const between = matchWords(older.slice(before, nextBefore), newer.slice(after, nextAfter))
    for (const [at, place] of between) positions[before + at] = after + place
    if (nextBefore < older.length) positions[nextBefore] = nextAfter
    ;[before, after] = [nextBefore + 1, nextAfter + 1]
  }
  return positions
}

function keysIn(blocks: readonly KnownBlock[], others: readonly KnownBlock[]): string[] {
  const ids = new Set(others.map(({ id }) => id))
  return blocks.map(({ id, text }) => (id && ids.has(id) ? `id:${id}` : `text:${text}`))
}

function matchWords(older: readonly KnownBlock[], newer: readonly KnownBlock[]): Match[] {
  if ([...older, ...newer].every(({ id }) => id)) return []
  const candidates = newer.map(({ readWords }) => readWords())
  let next = 0
  return older.flatMap(({ readWords }, at) => {
    const words = readWords()
    const isSame = (others: Words, place: number) => place >= next && areAlike(words, others)
    const place = isTelling(words) ? candidates.findIndex(isSame) : -1
    if (place < 0) return []
    next = place + 1
    return [[at, place] as const]
  })
}

type Words = ReadonlySet<string>

export const wordSetOf = (content: Blocks) =>
  wordsIn(richContentToPlainText({ type: 'doc', content }, 'asWritten'))

export function wordsIn(text: string): Words {
  const words = analysisWords(text)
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

function repeatedBlockIds(blocks: Blocks): (string | null)[] {
  const seen = new Set<string | null>()
  return blocks.map(documentBlockId).filter(id => seen.size === seen.add(id).size)
}
