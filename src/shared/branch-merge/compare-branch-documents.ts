import type { RichContentNode } from '../content/rich-content'
import { hasMovedWords } from './has-moved-words'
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

  const { hunks, add } = collectHunks()
  let start = { base: 0, source: 0, target: 0 }
  const compareUpTo = (end: typeof start) => {
    const unit = {
      base: baseBlocks.slice(start.base, end.base),
      source: sourceBlocks.slice(start.source, end.source),
      target: targetBlocks.slice(start.target, end.target),
    }
    for (const part of splitUnnamed(unit).flatMap(splitAroundChange)) add(part)
    start = end
  }
  for (let index = 0; index < baseBlocks.length; index += 1) {
    const anchor = { base: index, source: inSource[index] ?? -1, target: inTarget[index] ?? -1 }
    if (anchor.source < 0 || anchor.target < 0) continue
    compareUpTo(anchor)
    compareUpTo({ base: index + 1, source: anchor.source + 1, target: anchor.target + 1 })
  }
  compareUpTo({
    base: baseBlocks.length,
    source: sourceBlocks.length,
    target: targetBlocks.length,
  })
  return hunks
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
 * Blocks without ids pair only with the very same text, so neighbours that were edited on different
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

/** What one side wrote right above or below a passage that only the other changed is a place of its own. */
function splitAroundChange(unit: Unit): Unit[] {
  const { base } = unit
  for (const side of ['source', 'target'] as const) {
    const blocks = unit[side]
    const start = blocks.findIndex(({ text }) => text === base[0]?.text)
    const end = start + base.length
    const unchanged = blocks.slice(start, end)
    if (start < 0 || !hasSameTexts(base, unchanged)) continue
    const written = { base: [], source: [], target: [] }
    return [
      { ...written, [side]: blocks.slice(0, start) },
      { ...unit, [side]: unchanged },
      { ...written, [side]: blocks.slice(end) },
    ]
  }
  return [unit]
}

function collectHunks() {
  const hunks: (MergeDifference | { kind: 'same'; blocks: RichContentNode[] })[] = []
  let differences = 0
  const add = (unit: Unit) => {
    if (unit.source.length === 0 && unit.target.length === 0) return
    const target = blocksOf(unit.target)
    const previous = hunks.at(-1)
    if (!hasSameTexts(unit.source, unit.target)) {
      const [base, source] = [blocksOf(unit.base), blocksOf(unit.source)]
      const changedBy = whoChanged(unit)
      const next: MergeDifference = {
        kind: 'difference',
        id: differences,
        base,
        source,
        target,
        changedBy,
      }
      if (previous?.kind === 'difference' && isOnePlace(previous, next)) {
        hunks[hunks.length - 1] = joinPlaces(previous, next)
      } else {
        hunks.push(next)
        differences += 1
      }
    } else if (previous?.kind === 'same') {
      for (const block of target) previous.blocks.push(block)
    } else {
      hunks.push({ kind: 'same', blocks: target })
    }
  }
  return { hunks, add }
}

/** What each side changed by itself is for each to keep, also where both took the same words. */
const isOnePlace = (one: MergeDifference, other: MergeDifference) =>
  (one.changedBy === other.changedBy || [one.changedBy, other.changedBy].includes('both')) &&
  hasMovedWords(one, other)

const joinPlaces = (one: MergeDifference, other: MergeDifference): MergeDifference => ({
  ...one,
  base: [...one.base, ...other.base],
  source: [...one.source, ...other.source],
  target: [...one.target, ...other.target],
  changedBy: one.changedBy === other.changedBy ? one.changedBy : 'both',
})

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
