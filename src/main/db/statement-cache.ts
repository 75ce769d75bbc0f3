import type { Statement } from 'better-sqlite3'
import type { SqliteConnection } from './open-database'

const CAPACITY = 500

/**
 * The connection as the query builder sees it. The builder compiles its SQL anew for every query; the
 * same few hundred texts come again and again, and a save is made of thirty of them.
 */
export function withStatementCache(connection: SqliteConnection): SqliteConnection {
  const statements = new Map<string, Statement>()

  function prepare(source: string): Statement {
    const known = statements.get(source)
    statements.delete(source)
    const statement = known ?? connection.prepare(source)
    statements.set(source, statement)
    for (const oldest of statements.keys()) {
      if (statements.size <= CAPACITY) break
      statements.delete(oldest)
    }
    // The builder asks for rows as lists where it needs them, which a statement remembers.
    return statement.reader ? statement.raw(false) : statement
  }

  return Object.create(connection, { prepare: { value: prepare } })
}
