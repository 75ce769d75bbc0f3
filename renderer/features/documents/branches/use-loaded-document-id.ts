import { useDocumentBranchSelection } from '@pages/workspace/branches/use-document-branch-selection'
import type { DocumentKind } from '@shared/content/rich-content'
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import type { QueryOptionsFor } from './use-opened-document-branch'

/** After this time, the skeleton is shown. */
const LONGEST_WAIT_MS = 150

/** The document to render: the requested one once it has loaded, and the previous one until then. */
export function useLoadedDocumentId<Row>(
  type: DocumentKind,
  wantedId: number,
  queryOptionsFor: QueryOptionsFor<Row>,
): { readonly id: number; readonly isLoading: boolean } {
  const { openBranchId: branchId } = useDocumentBranchSelection({ type, id: wantedId })
  const { isPending } = useQuery(queryOptionsFor(wantedId, { branchId }))
  const [shownId, setShownId] = useState(wantedId)
  const isWaiting = shownId !== wantedId
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setShownId(wantedId), LONGEST_WAIT_MS)
    return () => clearTimeout(timer)
  }, [isWaiting, wantedId])
  if (isWaiting && !isPending) setShownId(wantedId)
  return { id: shownId, isLoading: isWaiting || isPending }
}
