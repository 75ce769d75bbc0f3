import type { DocumentOwner } from '@shared/documents/document-owner'
import type { Id } from '../keys-under'

export const historyKeys = {
  /** Without a branch it stands for the history of all of them. */
  documentHistory: ({ type, id }: DocumentOwner, branchId?: Id) =>
    ['documentHistory', type, id, ...(branchId ? [branchId] : [])] as const,
}
