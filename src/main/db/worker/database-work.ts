import { checkpointDatabase } from '../checkpoint-database'
import { copyDatabaseFile } from '../copy-database'
import { describeDatabase } from '../describe-database'
import { assertDatabaseIntegrity } from '../integrity'

/** What takes long on a whole database, and so runs where it doesn't hold up typing. */
export const databaseWork = {
  verify: assertDatabaseIntegrity,
  copy: copyDatabaseFile,
  describe: describeDatabase,
  checkpoint: checkpointDatabase,
}

export type DatabaseWork = typeof databaseWork
