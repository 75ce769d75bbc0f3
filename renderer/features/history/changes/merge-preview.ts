/*
 * Prepares the hunks of a branch comparison for display and joins them into one marked document.
 * `annotateMergeHunks` does the costly part, comparing both sides of every difference in both
 * directions. `buildMergePreview` then only picks a side of each hunk and moves its marks into
 * place, so it can run again for each new choice.
 */
import type {
  MergeChoices,
  MergeHunk,
  MergeSide,
} from '@shared/branch-merge/compare-branch-documents'
import type { RichContentNode } from '@shared/content/rich-content'
import type { Node, Schema } from '@tiptap/pm/model'
import { createDiffBudget } from './changed-spans'
import { computeTextChanges } from './compute-text-changes'
import { shiftChange, type TextChange } from './text-change'

export type AnnotatedHunk = {
  /** Null where both sides have the same blocks. */
  readonly id: number | null
  readonly blocks: Readonly<Record<MergeSide, readonly Node[]>>
  /** Each side against the other, with positions counted from the hunk's start. */
  readonly changes: Readonly<Record<MergeSide, readonly TextChange[]>>
}

export function annotateMergeHunks(schema: Schema, hunks: readonly MergeHunk[]): AnnotatedHunk[] {
  // Shared by all hunks, since together they make up one view.
  const budget = createDiffBudget()
  // An absent side becomes an empty document. `nodeFromJSON` throws on a node type that the schema
  // does not have.
  const toDocument = (blocks: readonly RichContentNode[]) =>
    schema.topNodeType.create(
      null,
      withoutBlockIds(blocks).map(block => schema.nodeFromJSON(block)),
    )
  return hunks.map(hunk => {
    if (hunk.kind === 'same') {
      const { children } = toDocument(hunk.blocks)
      return {
        id: null,
        blocks: { source: children, target: children },
        changes: { source: [], target: [] },
      }
    }
    // The side that is shown counts as the newer one, so its marks tell what taking it brings in
    // and what it leaves out.
    const [source, target] = [toDocument(hunk.source), toDocument(hunk.target)]
    return {
      id: hunk.id,
      blocks: { source: source.children, target: target.children },
      changes: {
        source: computeTextChanges(target, source, budget).changes,
        target: computeTextChanges(source, target, budget).changes,
      },
    }
  })
}

/** Each side may have given one paragraph an id of its own. */
const withoutBlockIds = (blocks: readonly RichContentNode[] = []): RichContentNode[] =>
  blocks.map(block => ({
    ...block,
    ...(block.attrs && { attrs: { ...block.attrs, blockId: null } }),
    ...(block.content && { content: withoutBlockIds(block.content) }),
  }))

/** The text that a merge with these choices would save, its marks, and where each difference begins. */
export function buildMergePreview(
  schema: Schema,
  hunks: readonly AnnotatedHunk[],
  choices: MergeChoices,
) {
  const blocks: Node[] = []
  const changes: TextChange[] = []
  const positions = new Map<number, number>()
  let position = 0
  for (const hunk of hunks) {
    // The test against null matters because 0 is a valid id. A difference without a choice shows
    // the target.
    const side = (hunk.id !== null && choices.get(hunk.id)) || 'target'
    if (hunk.id !== null) positions.set(hunk.id, position)
    // Must come before `position` moves on. If the blocks before this hunk have sizes 7 and 5, a
    // mark at 1 to 4 lands at 13 to 16.
    for (const change of hunk.changes[side]) changes.push(shiftChange(change, position))
    for (const block of hunk.blocks[side]) {
      blocks.push(block)
      position += block.nodeSize
    }
  }
  return { document: schema.topNodeType.create(null, blocks), changes, positions }
}
