import { getTableColumns, type Placeholder, sql } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { DatabaseReader } from './database'

/**
 * A query that is put together once for each connection: the builder takes ten times as long for that as
 * SQLite takes to run it. For those that every save makes; what varies in them is an `sql.placeholder`.
 */
export function preparedQuery<Prepared, Source extends DatabaseReader = DatabaseReader>(
  build: (database: Source) => { readonly prepare: () => Prepared },
): (database: Source) => Prepared {
  const bySession = new WeakMap<object, Prepared>()
  return database => {
    // all transactions of a connection have its session, which the builder's types keep to themselves
    const { session } = database as unknown as { readonly session: object }
    const known = bySession.get(session)
    if (known) return known
    const prepared = build(database).prepare()
    bySession.set(session, prepared)
    return prepared
  }
}

/** The values of a new row in such a query: a placeholder for each column but the id. */
export function placeholdersOf<Table extends SQLiteTable>(table: Table) {
  const names = Object.keys(getTableColumns(table)).filter(name => name !== 'id')
  return Object.fromEntries(names.map(name => [name, sql.placeholder(name)])) as {
    readonly [Name in Exclude<keyof Table['_']['columns'], 'id'>]: Placeholder
  }
}
