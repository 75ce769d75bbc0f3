import type { RichContentNode } from '../content/rich-content'
import { areAlike, isTelling, readWords } from './has-moved-words'
import { matchSequences } from './match-sequences'

export type KeyedBlock = {
  readonly block: RichContentNode
  readonly text: string
  /** What the block is known by in the other versions. */
  readonly key: string
}

type Blocks = readonly RichContentNode[]

export function documentBlockId(block: RichContentNode): string | null {
  const id = block.attrs?.blockId
  return typeof id === 'string' && id ? id : null
}

/**
 * An edited block keeps its id, so it pairs with its earlier text. An id that one version repeats
 * names nothing: those blocks, like blocks without an id, are known by their text. That holds for all
 * versions at once, or a block would have two names.
 */
export function mergeBlockKeys(versions: readonly Blocks[]): KeyedBlock[][] {
  const repeated = new Set(versions.flatMap(repeatedBlockIds))
  return versions.map(blocks => blocks.map(block => keyBlock(block, repeated)))
}

/**
 * For each block of the base, the position of its counterpart, or -1. Where no id tells it, as in an imported
 * chapter, that is the same text, or else one between the same neighbours that has most of its words.
 */
export function matchBlocks(base: readonly KeyedBlock[], other: readonly KeyedBlock[]): number[] {
  const positions = base.map(() => -1)
  const { matches = [] } = matchSequences(base.map(keyOf), other.map(keyOf)) ?? {}
  for (const [inBase, inOther] of matches) positions[inBase] = inOther
  let [before, after] = [0, 0]
  for (const [nextBefore, nextAfter] of [...matches, [base.length, other.length] as const]) {
    const corrected = listWords(other, after, nextAfter)
    for (const [inBase, words] of listWords(base, before, nextBefore)) {
      const at = corrected.findIndex(([, others]) => areAlike(words, others))
      if (at >= 0) positions[inBase] = corrected.splice(0, at + 1).at(-1)![0]
    }
    ;[before, after] = [nextBefore + 1, nextAfter + 1]
  }
  return positions
}

/** Of the blocks that no id names, each with its position. */
const listWords = (blocks: readonly KeyedBlock[], from: number, to: number) =>
  blocks.slice(from, to).flatMap((block, at) => {
    const words = isKnownById(block) ? null : readWords([block.block])
    return words && isTelling(words) ? [[from + at, words] as const] : []
  })

export const isKnownById = ({ key }: KeyedBlock) => key.startsWith('id:')

function keyBlock(block: RichContentNode, repeated: ReadonlySet<string>): KeyedBlock {
  const text = JSON.stringify(block)
  const id = documentBlockId(block)
  return { block, text, key: id && !repeated.has(id) ? `id:${id}` : `text:${text}` }
}

function repeatedBlockIds(blocks: Blocks): string[] {
  const ids = blocks.map(documentBlockId).filter(id => id !== null)
  const seen = new Set<string>()
  return ids.filter(id => seen.size === seen.add(id).size)
}

const keyOf = (block: KeyedBlock) => block.key
