import type { DatabaseReader } from './database'

/**
 * A query that is put together once for each connection: the builder takes ten times as long for that as
 * SQLite takes to run it. For those that every save makes; what varies in them is an `sql.placeholder`.
 */
export function preparedQuery<Prepared>(
  build: (database: DatabaseReader) => { readonly prepare: () => Prepared },
): (database: DatabaseReader) => Prepared {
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
