import { type Id, keysUnder } from '../keys-under'

export const dateKeys = {
  conceptDates: keysUnder<[projectId: Id]>('projectConceptDates'),
  linkedDateMatches: keysUnder<readonly unknown[]>('linkedDateMatches'),
  relativeDateCandidates: keysUnder<[scope: 'project', projectId: Id]>('relativeDateCandidates'),
  earliestLatestDates: keysUnder<[projectId: Id]>('earliestLatestDates'),
}
