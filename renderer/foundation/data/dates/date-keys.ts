/*
 * Builds the cache keys for queries about dates. Called without arguments, as in `attributeDates`,
 * a key covers every project or attribute.
 */
import { type Id, keysUnder } from '../keys-under'

export const dateKeys = {
  conceptDates: keysUnder<[projectId: Id]>('projectConceptDates'),
  linkedDateMatches: keysUnder<[attributeId: Id]>('linkedDateMatches'),
  relativeDateCandidates:
    keysUnder<[scope: 'project' | 'attribute', id: Id]>('relativeDateCandidates'),
  earliestLatestDates: keysUnder<[projectId: Id]>('earliestLatestDates'),
}
