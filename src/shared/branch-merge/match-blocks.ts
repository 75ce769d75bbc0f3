import { richContentToPlainText } from '../content/plain-text'
import type { RichContentNode } from '../content/rich-content'
import { analysisWords } from '../prose/words-and-sentences'
import { groupPairs } from '../utils/group-pairs'
import { type Match, MOST_EDITS, matchSequences } from '../utils/match-sequences'
import { writtenForms } from './written-form'

/** A paragraph, or another block, as it is compared with those of another version. */
export type KnownBlock = {
  /** Null where a version repeats it: it names nothing then. */
  readonly id: string | null
  /** The same for blocks that read the same. */
  readonly text: string
  readonly readText: () => string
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
      const readText = () => textOf([block])
      return { block, id: repeated.has(id) ? null : id, readText, ...writtenForms(block) }
    }),
  )
}

/**
 * For each block of an older version, its position in a newer one, or -1. It is known by its id, or by the same text. Where
 * one of them has no id, as in an old text or a file, it is also known between the same neighbours: by its words, or if as
 * many stand there.
 */
export function matchBlocks(older: readonly KnownBlock[], newer: readonly KnownBlock[]): number[] {
  const positions = older.map(() => -1)
  for (const [at, place] of matchBy([matchKeys, matchWords, matchInOrder], older, newer))
    positions[at] = place
  return positions
}

type Matcher = (older: readonly KnownBlock[], newer: readonly KnownBlock[]) => readonly Match[]

/** What the first one leaves is matched by the others, between the same neighbours. */
function matchBy(
  [match, ...others]: readonly Matcher[],
  older: readonly KnownBlock[],
  newer: readonly KnownBlock[],
): Match[] {
  if (!match || older.length === 0 || newer.length === 0) return []
  let [start, startAfter] = [0, 0]
  const ends = [...match(older, newer), [older.length, newer.length] as const]
  const matches = ends.flatMap(end => {
    const [from, fromAfter] = [start, startAfter]
    const between = matchBy(others, older.slice(from, end[0]), newer.slice(fromAfter, end[1]))
    ;[start, startAfter] = [end[0] + 1, end[1] + 1]
    return [...between.map(([at, place]) => [from + at, fromAfter + place] as const), end]
  })
  return matches.slice(0, -1)
}

const matchKeys: Matcher = (older, newer) =>
  matchSequences(keysIn(older, newer), keysIn(newer, older))?.matches ?? []

function keysIn(blocks: readonly KnownBlock[], others: readonly KnownBlock[]): string[] {
  const ids = new Set(others.map(({ id }) => id))
  return blocks.map(({ id, text }) => (id && ids.has(id) ? `id:${id}` : `text:${text}`))
}

/** One that was split is where it begins, and one that was joined is the first of its parts, as with ids. */
const matchWords: Matcher = (older, newer) => {
  if ([...older, ...newer].every(({ id }) => id)) return []
  const [before = [], after = []] = [older, newer].map(blocks =>
    // two that begin with one name are told apart by where they begin
    blocks.map(({ readText }) => ['\n', ...analysisWords(readText())]),
  )
  const [places = [], others = []] = [before, after].map(blocks =>
    blocks.flatMap((words, at) => words.map(() => at)),
  )
  const { matches = [] } = matchSequences(before.flat(), after.flat(), MOST_EDITS) ?? {}
  const shared = matches.map(
    ([at, other]) => [places[at]! * newer.length + others[other]!, at] as const,
  )
  const found: Match[] = []
  for (const [pair, words] of groupPairs(shared)) {
    const [at, place] = [Math.floor(pair / newer.length), pair % newer.length]
    const [last, lastPlace] = found.at(-1) ?? [-1, -1]
    const isMost = words.length * 2 > Math.min(before[at]!.length, after[place]!.length) + 1
    if (isMost && at > last && place > lastPlace) found.push([at, place])
  }
  return found
}

const matchInOrder: Matcher = (older, newer) =>
  older.length === newer.length && older.every(({ id }, at) => !id || !newer[at]!.id)
    ? older.map((_, at) => [at, at] as const)
    : []

type Words = ReadonlySet<string>

const textOf = (content: Blocks) => richContentToPlainText({ type: 'doc', content }, 'asWritten')

export function wordSetOf(content: Blocks): Words {
  const words = analysisWords(textOf(content))
  // a short sentence may have no word of its own
  return new Set(words.flatMap((word, at) => [word, `${words[at - 1]} ${word}`]))
}

/** Whether they are enough to know a passage by: a “No.” stands in many scenes. */
export const isTelling = (words: Words) => words.size > 8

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
