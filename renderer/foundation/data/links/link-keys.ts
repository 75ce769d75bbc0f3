/*
 * Builds the cache keys of links between documents and to web pages. Where a key has a project it
 * comes first, so the project alone is a prefix for all its entries of that kind. Pictures and
 * previews are kept by address only, and projects share them.
 */
import type { DocumentKind } from '@shared/content/rich-content'
import { type Id, keysUnder } from '../keys-under'

export const linkKeys = {
  storyGraphMentions: keysUnder<[projectId: Id]>('storyGraphMentions'),
  backlinks: keysUnder<[projectId: Id, targetType: DocumentKind, targetId: Id]>('backlinks'),
  outgoingLinks:
    keysUnder<
      [
        projectId: Id,
        sourceType: DocumentKind,
        sourceId: Id,
        excludedTargetType: DocumentKind | null,
        excludedTargetId: Id,
      ]
    >('outgoingLinks'),
  mentionConnections:
    keysUnder<[projectId: Id, entityType: DocumentKind, entityId: Id]>('mentionConnections'),
  segmentOverlapSuggestions: keysUnder<[projectId: Id, conceptId: Id]>('segmentOverlapSuggestions'),
  externalLinks: keysUnder<[projectId: Id]>('externalLinks'),
  externalLinkPicture: keysUnder<[url: string | null]>('externalLinkPicture'),
  externalLinkPreview: keysUnder<[url: string]>('externalLinkPreview'),
}
