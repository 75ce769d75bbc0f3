import type { DocumentKind } from '@shared/content/rich-content'
import { atom } from 'jotai'

type PendingComparison = {
  readonly ownerType: DocumentKind
  readonly ownerId: number
  readonly sourceBranchId: number
}

/** Set it and open the document: its branch menu takes the request and opens the comparison. */
export const pendingBranchComparisonAtom = atom<PendingComparison | null>(null)
