/*
 * Opens a database read-only and gathers a report from it: the outcome of a quick check, the
 * schema, row counts, migration history and two version numbers. The result of the check also
 * gives the report its overall status. Tables that are absent don't make it fail, so databases
 * with an older or incomplete schema can be described too.
 */
import { runSqliteQuickCheck } from './integrity'
import {
  keepCacheSmall,
  READ_ONLY,
  type SqliteConnection,
  withSqliteDatabase,
} from './open-database'
import { tableExists } from './schema-queries'

/**
 * These names are put into the SQL text as they are, because a table name can't be bound as a
 * parameter. Keep them plain constants.
 */
const DIAGNOSTIC_TABLES = [
  'projects',
  'segments',
  'concepts',
  'folders',
  'images',
  'notes',
  'manuscripts',
  'versions',
  'document_branches',
  'document_revisions',
  'document_revision_images',
  'search_index',
]

/** What support needs to know about a database: schema, counts and history, and none of its text. */
export const describeDatabase = (path: string) =>
  withSqliteDatabase(path, READ_ONLY, connection => {
    keepCacheSmall(connection)
    const schemaObjects = readSchemaObjects(connection)
    const history = readMigrationHistory(connection)
    const integrity = runSqliteQuickCheck(connection)
    return {
      status: integrity.status,
      path,
      integrity_check: integrity,
      schema_object_count: schemaObjects.length,
      schema_objects: schemaObjects,
      table_counts: countRows(connection),
      migration_count: history.length,
      migration_history: history,
      last_migration: history.at(-1) ?? null,
      pragmas: {
        user_version: connection.pragma('user_version', { simple: true }),
        schema_version: connection.pragma('schema_version', { simple: true }),
      },
    }
  })

/**
 * Tables come first, then indexes, views and the rest, by name within each group, so two reports
 * can be compared line by line. SQLite's own objects, such as automatic indexes, are left out of
 * the list and thus of its count.
 */
const readSchemaObjects = (connection: SqliteConnection) =>
  connection
    .prepare(
      `SELECT type, name, tbl_name, sql FROM sqlite_master WHERE name NOT LIKE 'sqlite_%'
       ORDER BY CASE type WHEN 'table' THEN 0 WHEN 'index' THEN 1 WHEN 'view' THEN 2 ELSE 3 END, name`,
    )
    .all()

/**
 * A table that doesn't exist is missing from the result, which keeps it distinct from an empty one
 * with a count of 0. Counting it would throw.
 */
const countRows = (connection: SqliteConnection) =>
  DIAGNOSTIC_TABLES.filter(table => tableExists(connection, table)).map(table => ({
    table,
    count: connection.prepare<[], number>(`SELECT count(*) FROM ${table}`).pluck().get(),
  }))

function readMigrationHistory(connection: SqliteConnection) {
  if (!tableExists(connection, '__drizzle_migrations')) return []
  // The order matters to the caller, which takes the last entry as the latest migration; id
  // decides between equal times.
  return connection
    .prepare<[], { id: number; hash: string; created_at: unknown }>(
      'SELECT id, hash, created_at FROM __drizzle_migrations ORDER BY created_at, id',
    )
    .all()
    .map(({ id, hash, created_at: stored }) => {
      // the column's numeric affinity has already converted text that reads as a number
      const time = typeof stored === 'number' && Number.isFinite(stored) ? stored : null
      // toJSON gives null for a number beyond the range of Date, where toISOString would throw and
      // lose the whole report.
      return { id, hash, created_at: time, created_at_iso: time ? new Date(time).toJSON() : null }
    })
}
