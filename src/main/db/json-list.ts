import { type SQL, type SQLWrapper, sql } from 'drizzle-orm'

/** "The column holds one of these", with a list as long as it likes: it travels as one parameter. */
export function isOneOf(column: SQLWrapper, values: readonly (number | string)[]): SQL {
  return sql`${column} IN (SELECT value FROM json_each(${JSON.stringify(values)}))`
}
