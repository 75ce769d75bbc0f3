/*
 * Detects writes to the live database by comparing its change count with the one taken when the
 * guard was made, and turns the resulting error into a `changed-here` status.
 */
import { getSqliteConnection, readOpenDatabaseChangeCount } from '@main/db/database'

export class ChangedHereError extends Error {
  constructor() {
    super('The database changed while a sync snapshot was being installed')
  }
}

/** Returns a function that throws once anything has been written to the live database. */
export function guardAgainstChanges(): () => void {
  const connection = getSqliteConnection()
  const changeCount = readOpenDatabaseChangeCount()
  return () => {
    // A closed connection counts as changed and is checked first, so the count is not read then.
    const isUnchanged = connection.open && readOpenDatabaseChangeCount() === changeCount
    if (!isUnchanged) throw new ChangedHereError()
  }
}

export async function unlessChangedHere<Result>(install: () => Promise<Result>) {
  try {
    return await install()
  } catch (error) {
    if (error instanceof ChangedHereError) return { status: 'changed-here' } as const
    throw error
  }
}
