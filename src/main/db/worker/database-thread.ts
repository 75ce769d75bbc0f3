import { type DatabaseWork, databaseWork } from './database-work'
import { createWorkThread } from './work-thread'

const thread = createWorkThread({
  name: 'Database',
  script: 'database-worker.js',
  loadWork: async () => databaseWork,
})

/** Looks for damage without holding up the program; throws a `DatabaseIntegrityError` for it. */
export const verifyDatabase = (...args: Parameters<DatabaseWork['verify']>) =>
  thread.run('verify', ...args)

/** Copies a database that may be in use, as it was at one moment. */
export const copyDatabase = (...args: Parameters<DatabaseWork['copy']>) =>
  thread.run('copy', ...args)

/** Schema, row counts and a quick check, for the debug export. */
export const readDatabaseDescription = (path: string) => thread.run('describe', path)

/** For after a lot of writing: whoever saved next would have to do it. */
export const moveLogIntoDatabase = (path: string) => thread.run('checkpoint', path)
