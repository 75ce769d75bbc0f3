import type { DocumentOwner } from '@shared/documents/document-owner'
import { type Id, keysUnder } from '../keys-under'

export const historyKeys = {
  /** Without a branch: the primary branch's history, and the prefix of all of them. */
  documentHistory: ({ type, id }: DocumentOwner, branchId?: Id) =>
    ['documentHistory', type, id, ...(branchId ? [branchId] : [])] as const,
  revisionContent: keysUnder<[revisionId: Id]>('revisionContent'),
  branchComparison: ({ type, id }: DocumentOwner, ...branches: [sourceId: Id, targetId: Id] | []) =>
    ['branchComparison', type, id, ...branches] as const,
}
