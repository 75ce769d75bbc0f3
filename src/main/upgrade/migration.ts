import type { Transaction } from '@main/db/database'
import type { DataMigrationOptions } from '@main/db/database-runtime'
import type { SqliteConnection } from '@main/db/open-database'

/** `sqlite` is the connection of `transaction`: an older schema may lack columns that the table definitions name. */
export type MigrationContext = DataMigrationOptions & {
  readonly sqlite: SqliteConnection
  readonly transaction: Transaction
}

/** Returns "postponed" to be tried again at the next start, or what must happen after the commit. */
// biome-ignore lint/suspicious/noConfusingVoidType: most migrations return nothing
export type DataMigration = (context: MigrationContext) => void | 'postponed' | (() => void)
