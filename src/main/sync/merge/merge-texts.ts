import type { DatabaseReader } from '@main/db/database'
import { findMergeBase, type MergeBase } from '@main/document-history/merge-base'
import { readRevisionDocument } from '@main/document-history/read-revision'
import { assembleBranchMerge } from '@shared/branch-merge/assemble-branch-merge'
import {
  compareBranchDocuments,
  defaultMergeChoices,
} from '@shared/branch-merge/compare-branch-documents'
import { compareWriting } from '@shared/branch-merge/compare-writing'
import { isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { parseJson } from '@shared/utils/parse-json'

const MAX_NESTED_BASES = 8

export function parseDocumentJson(text: string | null | undefined): RichContentNode | null {
  const value = parseJson(text)
  return isLooseNode(value) && Array.isArray(value.content) ? (value as RichContentNode) : null
}

/** Null when both sides changed the same passage. */
export function mergeWithoutConflict(
  base: RichContentNode,
  source: RichContentNode,
  target: RichContentNode,
): RichContentNode | null {
  for (const compare of [compareBranchDocuments, compareWriting]) {
    const hunks = compare(base, source, target)
    if (hunks.some(hunk => hunk.kind === 'difference' && hunk.changedBy === 'both')) continue
    return assembleBranchMerge(target, hunks, defaultMergeChoices(hunks, false)).merged
  }
  return null
}

/**
 * The text that both sides last agreed on. After crossed merges two revisions are equally recent, and
 * measured from either, continued writing would look changed on both sides; their own merge is used.
 */
export function readMergeBaseDocument(
  database: DatabaseReader,
  { latestIds }: MergeBase,
  depth = 0,
): RichContentNode | null {
  const [first, second] = latestIds
  if (first === undefined || latestIds.length > 2) return null
  if (second === undefined) return readRevisionDocument(database, first)
  if (depth >= MAX_NESTED_BASES) return null
  const inner = findMergeBase(
    database,
    { headId: first, forkId: null },
    { headId: second, forkId: null },
  )
  const base = readMergeBaseDocument(database, inner, depth + 1)
  const read = (id: number) => readRevisionDocument(database, id)
  return base && mergeWithoutConflict(base, read(first), read(second))
}
