import type { DatabaseReader } from '@main/db/database'
import {
  type BranchTip,
  findMergeBase,
  type MergeBase,
  parentsOfMerges,
} from '@main/document-history/merge-base'
import { readRevisionDocument } from '@main/document-history/read-revision'
import { assembleBranchMerge } from '@shared/branch-merge/assemble-branch-merge'
import {
  compareBranchDocuments,
  defaultMergeChoices,
  type MergeHunk,
} from '@shared/branch-merge/compare-branch-documents'
import { documentBlockId } from '@shared/branch-merge/match-blocks'
import { sentencesIn } from '@shared/branch-merge/moved-sentences'
import { isLooseNode, type RichContentNode } from '@shared/content/rich-content'
import { parseJson } from '@shared/utils/parse-json'

const MAX_NESTED_BASES = 8

export function parseDocumentJson(text: string | null | undefined): RichContentNode | null {
  const value = parseJson(text)
  return isLooseNode(value) && Array.isArray(value.content) ? (value as RichContentNode) : null
}

/** Null when both sides changed the same passage, went on at the same place, or moved one to two places. */
export function mergeWithoutConflict(
  base: RichContentNode,
  source: RichContentNode,
  target: RichContentNode,
): RichContentNode | null {
  const hunks = compareBranchDocuments(base, source, target)
  const differences = hunks.filter(hunk => hunk.kind === 'difference')
  if (differences.some(({ changedBy }) => changedBy === 'both') || hunks.some(goesOnTwice))
    return null
  const { merged } = assembleBranchMerge(target, hunks, defaultMergeChoices(hunks, false))
  return repeatsPassage(merged, base, source, target) ? null : merged
}

/** Whether each side added a passage here: they may be two continuations of one scene. */
function goesOnTwice(hunk: MergeHunk, at: number, hunks: readonly MergeHunk[]): boolean {
  const sides = [hunks[at - 1], hunk].map(each =>
    each?.kind === 'difference' && each.base.length === 0 ? each.changedBy : null,
  )
  return sides.every(Boolean) && sides[0] !== sides[1]
}

/**
 * Whether a passage would stand at two places, because each side took it to another one. Two blocks are then left with one
 * id, of which the merge renews one, or a sentence stands there more often than the two have written it.
 */
function repeatsPassage(merged: RichContentNode, ...texts: readonly RichContentNode[]): boolean {
  const [, source, target] = texts
  const ids = new Set([source, target].flatMap(text => text?.content?.map(documentBlockId)))
  if (!merged.content?.every(block => ids.has(documentBlockId(block)))) return true
  const counts = texts.map(countSentences)
  return [...countSentences(merged)].some(([sentence, times]) => {
    const [before = 0, one = 0, other = 0] = counts.map(each => each.get(sentence) ?? 0)
    return times > Math.max(one, other, one + other - before)
  })
}

function countSentences(text: RichContentNode): ReadonlyMap<string, number> {
  const counts = new Map<string, number>()
  for (const sentence of sentencesIn(text.content ?? []))
    counts.set(sentence, (counts.get(sentence) ?? 0) + 1)
  return counts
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
  return depth < MAX_NESTED_BASES ? mergeRevisions(database, first, second, depth + 1) : null
}

/** Null where only a writer can decide. */
function mergeRevisions(database: DatabaseReader, source: number, target: number, depth = 0) {
  const [from, into] = [source, target].map(headId => ({ headId, forkId: null })) as [
    BranchTip,
    BranchTip,
  ]
  const base = readMergeBaseDocument(database, findMergeBase(database, from, into), depth)
  const read = (id: number) => readRevisionDocument(database, id)
  return base && mergeWithoutConflict(base, read(source), read(target))
}

/** Whether a writer, and no merge, chose between the text of `revisionId` and the one in this history. */
export const wasAnswered = (database: DatabaseReader, headId: number, revisionId: number) =>
  parentsOfMerges(database, headId, revisionId).some(
    parentId => !mergeRevisions(database, revisionId, parentId),
  )
