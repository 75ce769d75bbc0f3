import type { RevisionFacts } from './append-revision'

/** Where a saved text comes from: nothing for typing, a revision, a file, or the head of another branch. */
export type SaveOrigin = 'restore' | 'import' | { readonly mergedHeadId: number } | undefined

export type SaveRevision = Required<Pick<RevisionFacts, 'origin' | 'mergeParentId'>>

export function revisionFieldsForSave(origin: SaveOrigin): SaveRevision {
  if (origin === undefined) return { origin: 'edit', mergeParentId: null }
  if (typeof origin === 'string') return { origin, mergeParentId: null }
  return { origin: 'merge', mergeParentId: origin.mergedHeadId }
}
