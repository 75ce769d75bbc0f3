/*
 * Builds the cache keys for documents, their branches, previews and recovery copies. React Query
 * matches keys by prefix, so the order of the parts decides what a broader key reaches.
 */
import type { DocumentKind } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { QueryKey } from '@tanstack/react-query'
import { type Id, keysUnder } from '../keys-under'

export const documentKeys = {
  /** A document on one branch. Without a branch: the primary document, and the prefix of all its branches. */
  document: ({ type, id }: DocumentOwner, branchId?: Id): QueryKey =>
    branchId ? [type, id, branchId] : [type, id],
  segment: keysUnder<[segmentId: Id]>('segment'),
  concept: keysUnder<[conceptId: Id]>('concept'),
  // Without an owner the key is ['documentBranches', null, null], which keeps the disabled query
  // apart from those of real documents.
  documentBranches: (owner: DocumentOwner | null) =>
    ['documentBranches', owner?.type ?? null, owner?.id ?? null] as const,
  // Extends the key of the live list: refreshing ['documentBranches', 'concept', 5] by prefix also
  // reaches the deleted branches of concept 5.
  deletedDocumentBranches: ({ type, id }: DocumentOwner) =>
    ['documentBranches', type, id, 'deleted'] as const,
  entityDisplay: keysUnder<[projectId: Id, entityType: string, entityId: Id]>('entityDisplay'),
  editorPreview:
    keysUnder<[projectId: Id, kind: DocumentKind, candidateIds: readonly number[]]>(
      'editor-preview',
    ),
  editorRecovery:
    keysUnder<[scope: 'entity', entityType: DocumentKind | 'note', entityId: Id]>('editorRecovery'),
  projectEditorRecoveries: keysUnder<[projectId: Id]>('editorRecovery', 'project'),
}
