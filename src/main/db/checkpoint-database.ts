import { withSqliteDatabase } from './open-database'

/** Writes the log of a database into its file, as far as nobody reads an older state. Holds up no writer. */
export function checkpointDatabase(path: string): void {
  withSqliteDatabase(path, { fileMustExist: true }, connection => {
    connection.pragma('wal_checkpoint(PASSIVE)')
  })
}
