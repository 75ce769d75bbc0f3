import type { DocumentOwner } from '@shared/documents/document-owner'

/** Whose attributes are edited. */
export type AttributeOwnerProps = { readonly owner: DocumentOwner; readonly projectId: number }
