/*
 * Builds the cache keys for queries about concepts. Reads and refreshes must take their keys from
 * here to match; `'defaults'` fills the place of a concept id where there is none.
 */
import { type Id, keysUnder } from '../keys-under'

export const conceptKeys = {
  concepts: keysUnder<[projectId: Id]>('concepts'),
  conceptTypes: keysUnder<[projectId: Id]>('conceptTypes'),
  conceptDescription: keysUnder<[conceptId: Id]>('conceptDescription'),
  conceptAliasUsage: keysUnder<[aliasId: Id]>('conceptAliasUsage'),
  conceptLinkCandidates: keysUnder<[projectId: Id, forSpeller: 'speller']>('conceptLinkCandidates'),
  conceptSidebarVisibility: keysUnder<[projectId: Id, conceptId: Id | 'defaults']>(
    'conceptSidebarVisibility',
  ),
}
