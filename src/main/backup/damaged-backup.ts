import { DatabaseIntegrityError } from '../db/integrity'

/** Something that a backup needs is missing or unreadable. */
export class IncompleteBackupError extends Error {}

/** Whether another backup may be restored where this one could not. */
export const isDamagedBackupError = (error: unknown) =>
  error instanceof IncompleteBackupError ||
  (error instanceof DatabaseIntegrityError && error.stage === 'restore')
