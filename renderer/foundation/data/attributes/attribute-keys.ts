/*
 * Builds the query keys for attribute lists and for the attribute keys in use.
 */
import type { DocumentKind } from '@shared/content/rich-content'
import { type Id, keysUnder } from '../keys-under'

export const attributeKeys = {
  attributes: keysUnder<[entityType: DocumentKind, entityId: Id]>('attributes'),
  attributeKeys: keysUnder<[projectId: Id, entityType: DocumentKind]>('attributeKeys'),
}
