import type { DocumentKind } from '@shared/content/rich-content'
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useDocumentBranchSelection } from './use-document-branch-selection'
import type { QueryOptionsFor } from './use-opened-document-branch'

/** A wait that nobody notices. After it, grey bars say that something is coming. */
const LONGEST_WAIT_MS = 150

/** Follows the wanted document as soon as that is there; the one before it stays in its place until then. */
export function useLoadedDocumentId<Row>(
  type: DocumentKind,
  wantedId: number,
  queryOptionsFor: QueryOptionsFor<Row>,
): number {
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
  return shownId
}
