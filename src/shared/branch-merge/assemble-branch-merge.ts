import type { RichContentNode } from '../content/rich-content'
import { anchorMarksIn } from '../planning/anchor-marks'
import type { MergeChoices, MergeHunk } from './compare-branch-documents'
import { documentBlockId } from './match-blocks'

export type AssembledMerge = {
  readonly merged: RichContentNode
  /** The same document with the side that was not taken. */
  readonly rejected: RichContentNode
  /** For each difference, where its blocks begin in the merged document. */
  readonly blockIndexes: ReadonlyMap<number, number>
}

/** An undecided difference keeps the text of the target, which the branch holds now. */
export function assembleBranchMerge(
  target: RichContentNode,
  hunks: readonly MergeHunk[],
  choices: MergeChoices,
): AssembledMerge {
  const merged: RichContentNode[] = []
  const rejected: RichContentNode[] = []
  const fromSource = new Set<number>()
  const blockIndexes = new Map<number, number>()
  for (const hunk of hunks) {
    if (hunk.kind === 'difference') blockIndexes.set(hunk.id, merged.length)
    const takesSource = hunk.kind === 'difference' && choices.get(hunk.id) === 'source'
    const [taken, refused] = sidesOf(hunk, takesSource)
    for (const block of taken) {
      if (takesSource) fromSource.add(merged.length)
      merged.push(block)
    }
    for (const block of refused) rejected.push(block)
  }
  return {
    merged: { ...target, content: withUniqueBlockIds(merged, fromSource) },
    rejected: { ...target, content: rejected },
    blockIndexes,
  }
}

function sidesOf(hunk: MergeHunk, takesSource: boolean) {
  if (hunk.kind === 'same') return [hunk.blocks, hunk.blocks] as const
  return takesSource ? ([hunk.source, hunk.target] as const) : ([hunk.target, hunk.source] as const)
}

/** Where both sides brought the same id, the target's block keeps it. A note pinned there isn't pinned to the copy, too. */
function withUniqueBlockIds(
  blocks: readonly RichContentNode[],
  fromSource: ReadonlySet<number>,
): RichContentNode[] {
  const kept = blocks.filter((_, index) => !fromSource.has(index))
  const taken = new Set<unknown>(kept.flatMap(anchorMarksIn).map(({ anchorId }) => anchorId))
  const unique = blocks.map((block, index) =>
    fromSource.has(index) ? block : withFreeBlockIds(block, taken, false),
  )
  for (const index of fromSource) {
    const block = blocks[index]
    if (block) unique[index] = withFreeBlockIds(block, taken, false)
  }
  return unique
}

/** `taken` holds the ids of blocks and of pinned notes. */
function withFreeBlockIds(
  node: RichContentNode,
  taken: Set<unknown>,
  isInCopy: boolean,
): RichContentNode {
  const id = documentBlockId(node)
  const isDuplicate = id !== null && taken.has(id)
  if (id) taken.add(id)
  const isCopy = id ? isDuplicate : isInCopy

  const content = node.content?.map(child => withFreeBlockIds(child, taken, isCopy))
  const marks = node.marks?.filter(
    ({ type, attrs }) => !isCopy || type !== 'noteAnchor' || !taken.has(attrs?.anchorId),
  )
  const isUnchanged =
    !isDuplicate &&
    marks?.length === node.marks?.length &&
    (content ?? []).every((child, index) => child === node.content?.[index])
  if (isUnchanged) return node
  return {
    ...node,
    ...(isDuplicate && { attrs: { ...node.attrs, blockId: `block-${crypto.randomUUID()}` } }),
    ...(marks && { marks }),
    ...(content && { content }),
  }
}
