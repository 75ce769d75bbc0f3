import {
  getHumanReadableSqliteErrorMessage,
  isStorageError,
  toReadableDamage,
} from '@main/db/readable-errors'
import { readableMessageOf } from '@main/storage/file-errors'
import { STORAGE_FAILURE_MESSAGES } from '@shared/storage/storage-failures'

/** Nothing was to be saved yet when a start finds the disk full. */
const wording = {
  fallbackMessages: {
    full: 'There is no room left on the disk of your workspace. Make some room there, then start again.',
    readonly: `${STORAGE_FAILURE_MESSAGES.readonly} If its drive can only be read, copy the folder to this computer, and open the copy.`,
  },
}

/** Why a start did not open, back up or prepare the workspace, in the writer's words. */
export const failureReasonOf = (error: unknown): string =>
  (isStorageError(error) && getHumanReadableSqliteErrorMessage(error, wording)) ||
  readableMessageOf(toReadableDamage(error))
