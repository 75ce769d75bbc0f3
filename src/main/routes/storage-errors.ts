import type { RequestRegistry } from '@desktop-shell'
import { handleStorageError } from '@main/db/database'
import { toReadableConstraintError, toReadableDamage } from '@main/db/readable-errors'
import { toReadableFileError } from '@main/storage/file-errors'
import { debugLogger } from '@main/utils/logger'

/**
 * Gives every request what `inTransaction` gives writes: a fresh connection after a storage error. What
 * the database or the system refused reaches the page in the writer's words, and the log as it was.
 */
export const withStorageErrorsHandled = (registry: RequestRegistry): RequestRegistry => ({
  handle: (channel, listener) =>
    registry.handle(channel, async (...request) => {
      try {
        return await listener(...request)
      } catch (error) {
        const failure = handleStorageError(error)
        const readable = toReadableConstraintError(toReadableFileError(toReadableDamage(failure)))
        if (readable !== failure) debugLogger.ipc('error', `${channel} failed`, failure)
        throw readable
      }
    }),
})
