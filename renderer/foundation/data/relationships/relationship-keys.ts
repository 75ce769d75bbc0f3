/*
 * Spells the cache keys of relationships by entity and by project; the order of an entity's
 * relationships is cached apart from the relationships themselves.
 */
import type { DocumentKind } from '@shared/content/rich-content'
import { type Id, keysUnder } from '../keys-under'

export const relationshipKeys = {
  relationships: keysUnder<[entityType: DocumentKind, entityId: Id]>('relationships'),
  relationshipOrder: keysUnder<[entityType: DocumentKind, entityId: Id]>('relationshipOrder'),
  projectRelationships: keysUnder<[projectId: Id]>('projectRelationships'),
  relationshipTypes: keysUnder<[projectId: Id]>('relationshipTypes'),
}
