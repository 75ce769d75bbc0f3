import type { RichContentNode } from '../content/rich-content'
import { analysisWords } from '../prose/words-and-sentences'
import { MOST_EDITS, matchSequences } from '../utils/match-sequences'
import {
  type ComparedBlock,
  documentBlockId,
  isMostly,
  isTelling,
  matchBlocks,
  readBlocks,
  wordSetOf,
} from './match-blocks'
import { findMovedSentences, type MovedSentence } from './moved-sentences'
import { notesOn, type Place, tieBoth, tieMoved } from './tie-both'

export type MergeSide = 'source' | 'target'

type Blocks = readonly RichContentNode[]

export type MergeDifference = {
  readonly kind: 'difference'
  /** Counts up from 0 through the document. */
  readonly id: number
  /** What the two last shared here. */
  readonly base: Blocks
  readonly source: Blocks
  readonly target: Blocks
  readonly changedBy: MergeSide | 'both'
  /** Sentences that stand here in one version, and in another difference in the other. */
  readonly moved?: readonly string[]
}

export type MergeHunk = { readonly kind: 'same'; readonly blocks: Blocks } | MergeDifference

/** The side taken for each difference, by its id; what is missing is undecided. */
export type MergeChoices = ReadonlyMap<number, MergeSide>

/** Where a block stands in each version, or -1. */
type Anchor = Record<keyof Place, number>

/**
 * What two versions of a document make of the text they last shared: a difference for each paragraph that was changed,
 * and for what one side added or removed between two that all three hold.
 */
export function compareBranchDocuments(
  base: RichContentNode | null,
  source: RichContentNode,
  target: RichContentNode,
): MergeHunk[] {
  const [baseBlocks = [], sourceBlocks = [], targetBlocks = []] = readBlocks(
    withoutFilledLines(
      ...withTitle(base?.content ?? [], source.content ?? [], target.content ?? []),
    ),
  )
  const whole = { base: baseBlocks, source: sourceBlocks, target: targetBlocks }
  const anchors = anchorsIn(whole).filter(isInBoth)
  const places: Place[] = []
  for (const place of cutAt(anchors, whole).flatMap(splitChanged)) {
    for (const part of splitAdded(place, places.at(-1))) {
      const above = places.at(-1)
      if (above && isOnePlace(above, part)) places[places.length - 1] = join(above, part)
      else if (part.source.length + part.target.length > 0) places.push(part)
    }
  }
  return toHunks(places, whole)
}

/** The title that the editor gives a text on each side is one. */
function withTitle(base: Blocks, source: Blocks, target: Blocks): [Blocks, Blocks, Blocks] {
  const isTitled = ([first]: Blocks) => first?.type === 'entityHeading'
  const isNew = isTitled(source) && isTitled(target) && !isTitled(base)
  return [isNew ? [{ type: 'entityHeading' }, ...base] : base, source, target]
}

/** What both wrote in an empty line is new in each, and only one keeps the id of that line. */
function withoutFilledLines(base: Blocks, source: Blocks, target: Blocks): Blocks[] {
  const isEmpty = ({ type, content }: RichContentNode) => type === 'paragraph' && !content?.length
  const [inSource, inTarget] = [source, target].map(
    blocks => new Set(blocks.filter(block => !isEmpty(block)).map(documentBlockId)),
  )
  const empty = base.filter(isEmpty).map(documentBlockId)
  const filled = new Set(empty.filter(id => id && inSource?.has(id) && inTarget?.has(id)))
  const isFilled = (block: RichContentNode) => filled.has(documentBlockId(block))
  return [
    base.filter(block => !isFilled(block)),
    source.map(block =>
      isFilled(block) ? { ...block, attrs: { ...block.attrs, blockId: null } } : block,
    ),
    target,
  ]
}

/** What only one side changed is taken from that side; without a certain base nothing is. */
export function defaultMergeChoices(
  hunks: readonly MergeHunk[],
  baseAmbiguous: boolean,
): MergeChoices {
  const choices = new Map<number, MergeSide>()
  if (baseAmbiguous) return choices
  for (const hunk of hunks) {
    if (hunk.kind === 'difference' && hunk.changedBy !== 'both')
      choices.set(hunk.id, hunk.changedBy)
  }
  return choices
}

/**
 * Between two paragraphs that all hold, what one side removed is a place of its own, apart from what the other wrote above
 * or below it.
 */
function splitChanged(place: Place): Place[] {
  const anchors = anchorsIn(place)
  // a paragraph that both sides lack may be one that both rewrote
  const isRewritten = anchors.some(({ source, target }) => source < 0 && target < 0)
  return whoChanged(place) !== 'both' || isRewritten ? [place] : cutAt(anchors, place)
}

/**
 * What each side added at one place is for itself, unless it is one passage: an editor's second file brings what the
 * writer added after the first, and a branch that is used again has no earlier text of it.
 */
function splitAdded(place: Place, above: Place | undefined): Place[] {
  const { base, source, target } = place
  if (base.length > 0 || whoChanged(place) !== 'both') return [place]
  if (!isOnePassage(source, target)) {
    const sides = [
      { ...place, target: [] },
      { ...place, source: [] },
    ]
    return isSourceFirst(place, above) ? sides : sides.toReversed()
  }
  const anchors = matchBlocks(withoutIds(source), withoutIds(target))
    .map((target, source) => ({ base: 0, source, target }))
    .filter(each => isInBoth(each) && isOnePassage([source[each.source]!], [target[each.target]!]))
  if (anchors.length === 0) return [place]
  // every second part is a block that both have
  return cutAt(anchors, place).flatMap((part, at) => (at % 2 ? [part] : splitAdded(part, above)))
}

/** Each side gives what it adds its own. */
const withoutIds = (blocks: readonly ComparedBlock[]) => blocks.map(each => ({ ...each, id: null }))

/** Whether they share a paragraph, or most of their words: the writer may have gone on in it. */
function isOnePassage(one: readonly ComparedBlock[], other: readonly ComparedBlock[]): boolean {
  const ids = new Set(one.map(({ id }) => id))
  const [words, others] = [wordSetOf(blocksOf(one)), wordSetOf(blocksOf(other))]
  return (
    other.some(({ id }) => id && ids.has(id)) || isMostly(words, others) || isMostly(others, words)
  )
}

/** What was split from the paragraph above stays below it. Otherwise the ids decide, which all computers share. */
function isSourceFirst({ source, target }: Place, above: Place | undefined): boolean {
  const changedBy = above && whoChanged(above)
  if (changedBy === 'source' || changedBy === 'target') return changedBy === 'source'
  return idsOf(source) < idsOf(target)
}

const idsOf = (blocks: readonly ComparedBlock[]) =>
  blocks.map(({ block }) => documentBlockId(block)).join()

function anchorsIn({ base, source, target }: Place): Anchor[] {
  const [inSource, inTarget] = [matchBlocks(base, source), matchBlocks(base, target)]
  return base.map((_, at) => ({ base: at, source: inSource[at]!, target: inTarget[at]! }))
}

const isInBoth = ({ source, target }: Anchor) => source >= 0 && target >= 0

/** Each of these blocks, and each stretch between two of them. */
function cutAt(anchors: readonly Anchor[], { base, source, target }: Place): Place[] {
  let start = { base: 0, source: 0, target: 0 }
  const cutUpTo = (end: Anchor) => {
    const place = {
      base: base.slice(start.base, end.base),
      source: source.slice(start.source, end.source),
      target: target.slice(start.target, end.target),
    }
    start = end
    return place
  }
  const places = anchors.flatMap(anchor => {
    // what a side has in place of a block that it lacks comes below
    const edge = (size: number) => ({
      base: anchor.base + size,
      source: anchor.source < 0 ? start.source : anchor.source + size,
      target: anchor.target < 0 ? start.target : anchor.target + size,
    })
    return [cutUpTo(edge(0)), cutUpTo(edge(1))]
  })
  return [...places, cutUpTo({ base: base.length, source: source.length, target: target.length })]
}

/**
 * Whether a paragraph was split from the one above it, or joined to that: one side lacks it here, and has two thirds of its
 * words above, besides those that the other side has there. Chosen for one of the two places alone, these would stand twice,
 * or nowhere.
 */
function isOnePlace(above: Place, below: Place): boolean {
  const [lacking, other] =
    below.source.length === 0 ? (['source', 'target'] as const) : (['target', 'source'] as const)
  if (below[lacking].length > 0) return false
  const words = wordsIn(above[lacking])
  const countThere = (blocks: readonly ComparedBlock[]) =>
    matchSequences(wordsIn(blocks), words, MOST_EDITS)?.matches.length ?? 0
  const others = countThere(above[other])
  return [...below[other], ...below.base].some(each => {
    const found = countThere([...above[other], each]) - others
    return found * 3 > wordsIn([each]).length * 2
  })
}

const wordsIn = (blocks: readonly ComparedBlock[]) =>
  blocks.flatMap(({ readText }) => analysisWords(readText()))

const join = (above: Place, below: Place): Place => ({
  base: [...above.base, ...below.base],
  source: [...above.source, ...below.source],
  target: [...above.target, ...below.target],
})

function toHunks(places: readonly Place[], whole: Place): MergeHunk[] {
  const hunks: (MergeDifference | { kind: 'same'; blocks: RichContentNode[] })[] = []
  let differences = 0
  const tied = places
    .map(place => tieMoved(place, whole))
    .map(place => (whoChanged(place, 'tied') === 'both' ? tieBoth(place) : place))
  const notesIn = (side: MergeSide) => notesOn(tied.flatMap(place => place[side]))
  const notes = { source: notesIn('source'), target: notesIn('target') }
  for (const place of tied) {
    const [base, source, target] = [
      blocksOf(place.base),
      blocksOf(place.source),
      blocksOf(place.target),
    ]
    // links, notes and speakers that only the source has are a change to take, too
    const changed = whoChanged(place) ?? (whoChanged(place, 'tied') === 'source' ? 'source' : null)
    const isAsked = changed && changed !== 'both' && losesNote(place, changed, notes)
    const changedBy = isAsked ? 'both' : changed
    const previous = hunks.at(-1)
    if (changedBy) {
      hunks.push({ kind: 'difference', id: differences++, base, source, target, changedBy })
    } else if (previous?.kind === 'same') {
      for (const block of target) previous.blocks.push(block)
    } else {
      hunks.push({ kind: 'same', blocks: target })
    }
  }
  return tieMovedSentences(hunks, blocksOf(whole.base))
}

/** Whether one side has hung a note since on words that the other, which is taken, no longer has. */
function losesNote(place: Place, taken: MergeSide, notes: Record<MergeSide, Set<unknown>>) {
  const known = notesOn(place.base)
  const others = notesOn(place[taken === 'source' ? 'target' : 'source'])
  return [...others].some(note => !known.has(note) && !notes[taken].has(note))
}

/**
 * A sentence that the two versions have at different places ties these. If each side took it to another place, it would
 * stand twice, so the writer is asked.
 */
function tieMovedSentences(hunks: readonly MergeHunk[], base: Blocks): MergeHunk[] {
  const changedBy = hunks.map(hunk => (hunk.kind === 'difference' ? hunk.changedBy : undefined))
  const places = hunks.map(hunk =>
    hunk.kind === 'same' ? { source: hunk.blocks, target: hunk.blocks } : hunk,
  )
  const isMovedTwice = ({ source, target }: MovedSentence) =>
    changedBy[source] === 'source' && changedBy[target] === 'target'
  const moves = findMovedSentences(places, base).filter(
    move => isMovedTwice(move) || isTelling(wordSetOf([{ type: 'text', text: move.sentence }])),
  )
  return hunks.map((hunk, at) => {
    if (hunk.kind === 'same') return hunk
    const here = moves.filter(({ source, target }) => source === at || target === at)
    const moved = here.map(({ sentence }) => sentence)
    return { ...hunk, moved, changedBy: here.some(isMovedTwice) ? 'both' : hunk.changedBy }
  })
}

const blocksOf = (blocks: readonly ComparedBlock[]) => blocks.map(({ block }) => block)

/** Null where both sides have the same words, or also the same tied to them. */
function whoChanged(
  { base, source, target }: Place,
  form: 'text' | 'tied' = 'text',
): MergeDifference['changedBy'] | null {
  const isSame = (one: readonly ComparedBlock[], other: readonly ComparedBlock[]) =>
    one.length === other.length && one.every((block, at) => block[form] === other[at]?.[form])
  if (isSame(source, target)) return null
  if (isSame(base, target)) return 'source'
  return isSame(base, source) ? 'target' : 'both'
}
