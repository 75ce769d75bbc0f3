/*
 * Reads the revisions of a document, the text of one revision and the comparison of two branches,
 * and changes the milestone of a revision. The list and the comparison leave the cache once
 * nothing shows them, whereas a revision's text never goes stale and is dropped five seconds after
 * its last reader. The milestone mutation writes into the cached list, so it must get the same
 * owner and branch as the list query.
 */
import type { DocumentOwner } from '@shared/documents/document-owner'
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { preloadDividerMarks } from '../../documents/divider-marks'
import type { WindowApi } from '../window-api'
import { historyKeys } from './history-keys'

export type DocumentHistory = Awaited<ReturnType<WindowApi['getDocumentHistory']>>
export type Revision = DocumentHistory['revisions'][number]
export type BranchComparison = Awaited<ReturnType<WindowApi['getDocumentBranchComparison']>>

/** The revisions of a branch, without their texts. Not cached, so that the latest save is always listed. */
export const useDocumentHistory = (owner: DocumentOwner, branchId: number | null) =>
  useQuery({
    queryKey: historyKeys.documentHistory(owner, branchId),
    // A null branch leaves the argument out here, just as it leaves the branch out of the key.
    queryFn: () => window.api.getDocumentHistory(owner, ...(branchId ? [branchId] : [])),
    gcTime: 0,
    structuralSharing: false,
  })

/** A fast replay reads ten texts a second, each a whole chapter. */
const REVISION_KEPT_MS = 5_000

export const revisionContentQueryOptions = (revisionId: number | null) =>
  queryOptions({
    queryKey: historyKeys.revisionContent(revisionId),
    queryFn: async () => {
      // The query doesn't start by itself while the id is null, see `enabled`.
      const content = await window.api.getRevisionContent(revisionId!)
      // Awaited before the text is handed out, so that a reader can draw the dividers on its first
      // render.
      await preloadDividerMarks(content)
      return content
    },
    enabled: revisionId !== null,
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: REVISION_KEPT_MS,
    // a revision that fails its hash check fails it again
    retry: false,
  })

export function useSetRevisionMilestone(owner: DocumentOwner, branchId: number | null) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ id, milestone }: Pick<Revision, 'id' | 'milestone'>) =>
      window.api.setRevisionMilestone(id, milestone),
    onSuccess: changed =>
      client.setQueryData<DocumentHistory>(
        historyKeys.documentHistory(owner, branchId),
        history => {
          // With no list cached, `undefined` goes back and `setQueryData` writes nothing.
          if (!history?.branchId) return history
          // The answer is laid over the one revision with its id; the others stay the same
          // objects.
          const revisions = history.revisions.map(each =>
            each.id === changed.id ? { ...each, ...changed } : each,
          )
          return { ...history, revisions }
        },
      ),
  })
}

/** Never kept: each opening reads the current heads. */
export const useDocumentBranchComparison = (
  owner: DocumentOwner,
  sourceBranchId: number | null,
  targetBranchId: number,
) =>
  useQuery({
    queryKey: historyKeys.branchComparison(owner, sourceBranchId, targetBranchId),
    queryFn: () => window.api.getDocumentBranchComparison(owner, sourceBranchId!, targetBranchId),
    enabled: sourceBranchId !== null,
    gcTime: 0,
    retry: false,
  })
