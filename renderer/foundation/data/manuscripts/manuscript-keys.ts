/*
 * Builds the query keys of manuscripts; 'single' and 'content' keep record and content apart.
 */
import { type Id, keysUnder } from '../keys-under'

export const manuscriptKeys = {
  manuscripts: keysUnder<[projectId: Id]>('manuscripts'),
  manuscript: keysUnder<[manuscriptId: Id]>('manuscript', 'single'),
  manuscriptContent: keysUnder<[manuscriptId: Id]>('manuscript', 'content'),
}
