import { pendingBranchComparisonAtom } from '@pages/features/history/merge/pending-comparison'
import { useDocumentBranches } from '@pages/foundation/data/documents/document-branches'
import { unlessEscaped } from '@pages/workspace/escape-to-cancel'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useAtomValue, useStore } from 'jotai'
import { useEffect, useEffectEvent, useState } from 'react'
import type { DocumentBranchActions } from './use-document-branch-actions'

/** Without a source the dialog chooses the first other branch. */
type Comparison = { readonly ownerId: number; readonly sourceBranchId: number | null }

/** Whether the merge dialog is open: by the branch menu, or by a request from outside the screen. */
export function useBranchComparison(
  owner: DocumentOwner,
  currentBranchId: number,
  actions: Pick<DocumentBranchActions, 'prepareComparison' | 'switchBranch'>,
) {
  const store = useStore()
  const request = useAtomValue(pendingBranchComparisonAtom)
  const { refetch } = useDocumentBranches(owner)
  const [comparison, setComparison] = useState<Comparison | null>(null)
  if (comparison && comparison.ownerId !== owner.id) setComparison(null)

  const openRequested = useEffectEvent(async (sourceBranchId: number) => {
    // the branch may have arrived a moment ago
    const { data: branches = [] } = await refetch()
    const primary = branches.find(({ isPrimary }) => isPrimary)
    const isLive = branches.some(({ id }) => id === sourceBranchId)
    if (!primary || !isLive || !(await unlessEscaped(actions.prepareComparison()))) return
    if (sourceBranchId === currentBranchId) await actions.switchBranch(primary)
    setComparison({ ownerId: owner.id, sourceBranchId })
  })
  const isRequested = request?.ownerType === owner.type && request.ownerId === owner.id
  useEffect(() => {
    // if two panes show the document, the first handles the request
    if (!isRequested || store.get(pendingBranchComparisonAtom) !== request) return
    store.set(pendingBranchComparisonAtom, null)
    void openRequested(request.sourceBranchId)
  }, [store, request, isRequested])

  return {
    /** If the requested source is the open branch, the dialog waits for the switch to the primary one. */
    isOpen: comparison !== null && comparison.sourceBranchId !== currentBranchId,
    sourceBranchId: comparison?.sourceBranchId ?? null,
    open: async () => {
      if (await unlessEscaped(actions.prepareComparison()))
        setComparison({ ownerId: owner.id, sourceBranchId: null })
    },
    close: () => setComparison(null),
  }
}
