import {
  getHumanReadableSqliteErrorMessage,
  isStorageError,
  toReadableDamage,
} from '@main/db/readable-errors'
import { readableMessageOf } from '@main/storage/file-errors'

/** Nothing was to be saved yet when a start finds the disk full. */
const wording = {
  fallbackMessages: {
    full: 'There is no room left on the disk of your workspace. Make some room there, then start again.',
  },
}

/** Why a start did not open, back up or prepare the workspace, in the writer's words. */
export const failureReasonOf = (error: unknown): string =>
  (isStorageError(error) && getHumanReadableSqliteErrorMessage(error, wording)) ||
  readableMessageOf(toReadableDamage(error))
