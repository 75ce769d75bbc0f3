/*
 * Builds the query key for a project's blocks.
 */
import { type Id, keysUnder } from '../keys-under'

export const blockKeys = {
  projectBlocks: keysUnder<[projectId: Id]>('projectBlocks'),
}
