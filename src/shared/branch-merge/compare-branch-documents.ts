import type { RichContentNode } from '../content/rich-content'
import { hasMovedWords, isMostly, isTelling, readWords } from './has-moved-words'
import { isKnownById, type KeyedBlock, matchBlocks, mergeBlockKeys } from './merge-block-keys'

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
}

export type MergeHunk = { readonly kind: 'same'; readonly blocks: Blocks } | MergeDifference

/** The side taken for each difference, by its id; what is missing is undecided. */
export type MergeChoices = ReadonlyMap<number, MergeSide>

type Unit = Record<'base' | MergeSide, readonly KeyedBlock[]>

/** Where a block stands in each version, or -1. */
type Anchor = Record<keyof Unit, number>

/**
 * What two versions of a document make of the text they last shared. Blocks that all three hold are
 * anchors; each anchor, and each stretch between two of them, is compared as one.
 */
export function compareBranchDocuments(
  base: RichContentNode | null,
  source: RichContentNode,
  target: RichContentNode,
): MergeHunk[] {
  const versions = [base, source, target].map(version => version?.content ?? [])
  const [baseBlocks = [], sourceBlocks = [], targetBlocks = []] = mergeBlockKeys(versions)
  const inSource = matchBlocks(baseBlocks, sourceBlocks)
  const inTarget = matchBlocks(baseBlocks, targetBlocks)

  const anchors = baseBlocks.map((_, base) => ({
    base,
    source: inSource[base] ?? -1,
    target: inTarget[base] ?? -1,
  }))

  const { hunks, add } = collectHunks()
  const whole = { base: baseBlocks, source: sourceBlocks, target: targetBlocks }
  for (const unit of cutAt(anchors, whole).flatMap(splitUnnamed).flatMap(splitAdded)) add(unit)
  let differences = 0
  return hunks
    .flatMap(splitAroundChange)
    .map(hunk => (hunk.kind === 'same' ? hunk : { ...hunk, id: differences++ }))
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
 * Short blocks without ids pair only with the very same text, so neighbours that were edited on different
 * sides leave no anchor between them. Where each version has as many, they are paired in order.
 */
function splitUnnamed(unit: Unit): Unit[] {
  const { base, source, target } = unit
  const isPaired = base.length === source.length && base.length === target.length
  if (!isPaired || [...base, ...source, ...target].some(isKnownById)) return [unit]
  return base.map((block, index) => ({
    base: [block],
    source: source.slice(index, index + 1),
    target: target.slice(index, index + 1),
  }))
}

/**
 * What both sides added at one place may be one passage. An editor's second file brings what the writer added after the
 * first, and a branch that is used again has no earlier text of it.
 */
function splitAdded(unit: Unit): Unit[] {
  const { base, source, target } = unit
  if (base.length > 0 || !isOnePassage(source, target)) return [unit]
  const anchors = matchBlocks(source, target).map((at, index) => ({
    base: 0,
    source: index,
    target: at,
  }))
  return cutAt(anchors, unit)
}

/** The writer may have gone on in it. */
function isOnePassage(one: readonly KeyedBlock[], other: readonly KeyedBlock[]): boolean {
  const [words, others] = [readWords(blocksOf(one)), readWords(blocksOf(other))]
  return isMostly(words, others) || isMostly(others, words)
}

/** Each block that no side lacks, and each stretch between two of them. */
function cutAt(anchors: readonly Anchor[], { base, source, target }: Unit): Unit[] {
  let start = { base: 0, source: 0, target: 0 }
  const cutUpTo = (end: Anchor) => {
    const unit = {
      base: base.slice(start.base, end.base),
      source: source.slice(start.source, end.source),
      target: target.slice(start.target, end.target),
    }
    start = end
    return unit
  }
  const units = anchors
    .filter(anchor => anchor.source >= 0 && anchor.target >= 0)
    .flatMap(anchor => [
      cutUpTo(anchor),
      cutUpTo({ base: anchor.base + 1, source: anchor.source + 1, target: anchor.target + 1 }),
    ])
  return [...units, cutUpTo({ base: base.length, source: source.length, target: target.length })]
}

function collectHunks() {
  const hunks: (MergeDifference | { kind: 'same'; blocks: RichContentNode[] })[] = []
  const add = (unit: Unit) => {
    if (unit.source.length === 0 && unit.target.length === 0) return
    const target = blocksOf(unit.target)
    const previous = hunks.at(-1)
    if (!hasSameTexts(unit.source, unit.target)) {
      const [base, source] = [blocksOf(unit.base), blocksOf(unit.source)]
      const changedBy = whoChanged(unit)
      // numbered at the end
      const next: MergeDifference = { kind: 'difference', id: 0, base, source, target, changedBy }
      if (previous?.kind === 'difference' && isOnePlace(previous, next))
        hunks[hunks.length - 1] = joinPlaces(previous, next)
      else hunks.push(next)
    } else if (previous?.kind === 'same') {
      for (const block of target) previous.blocks.push(block)
    } else {
      hunks.push({ kind: 'same', blocks: target })
    }
  }
  return { hunks, add }
}

/**
 * What each side changed by itself is for each to keep, also where both took the same words, unless these are a whole
 * paragraph: in a second round, an editor may have joined to another one what the writer added after the first.
 */
const isOnePlace = (one: MergeDifference, other: MergeDifference) =>
  one.changedBy === other.changedBy || [one.changedBy, other.changedBy].includes('both')
    ? hasMovedWords(one, other)
    : hasMovedWords(one, other, isTelling)

const joinPlaces = (one: MergeDifference, other: MergeDifference): MergeDifference => ({
  ...one,
  base: [...one.base, ...other.base],
  source: [...one.source, ...other.source],
  target: [...one.target, ...other.target],
  changedBy: one.changedBy === other.changedBy ? one.changedBy : 'both',
})

/** What one side wrote right above or below a passage that only the other changed is a place of its own. */
function splitAroundChange(hunk: MergeHunk): MergeHunk[] {
  if (hunk.kind === 'same' || hunk.changedBy !== 'both') return [hunk]
  const base = hunk.base.map(block => JSON.stringify(block))
  for (const [side, other] of [['source', 'target'] as const, ['target', 'source'] as const]) {
    const blocks = hunk[side]
    const texts = blocks.map(block => JSON.stringify(block))
    const start = texts.indexOf(base[0] ?? '')
    const end = start + base.length
    if (start < 0 || base.some((text, index) => text !== texts[start + index])) continue
    const written = { ...hunk, base: [], source: [], target: [], changedBy: side }
    const above = { ...written, [side]: blocks.slice(0, start) }
    const change = { ...hunk, [side]: blocks.slice(start, end), changedBy: other }
    const below = { ...written, [side]: blocks.slice(end) }
    if (isOnePlace(above, change) || isOnePlace(change, below)) continue
    return [above, change, below].filter(({ source, target }) => source.length + target.length > 0)
  }
  return [hunk]
}

const blocksOf = (blocks: readonly KeyedBlock[]) => blocks.map(({ block }) => block)

function whoChanged({ base, source, target }: Unit): MergeDifference['changedBy'] {
  if (hasSameTexts(base, target)) return 'source'
  return hasSameTexts(base, source) ? 'target' : 'both'
}

function hasSameTexts(one: readonly KeyedBlock[], other: readonly KeyedBlock[]): boolean {
  return (
    one.length === other.length && one.every((block, index) => block.text === other[index]?.text)
  )
}
