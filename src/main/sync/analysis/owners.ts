import { type Ownership, ownershipOf } from '@shared/db/ownership'
import { schema_exports } from '@shared/db/schema'
import { getTableName } from 'drizzle-orm'
import { getTableConfig, type SQLiteTable } from 'drizzle-orm/sqlite-core'

/** What says when a row was made or written, and its number, which differs between databases. */
const BOOKKEEPING = ['id', 'created_at', 'updated_at']

const ownerships = new Map<string, Ownership>(
  Object.values(schema_exports).map(table => [getTableName(table), ownershipOf(table)]),
)

/** Whether there is the writer's work in it. What only a newer version knows is taken for it. */
export function holdsWork(table: string): boolean {
  const { rows = 'work', columns } = ownerships.get(table) ?? {}
  return rows === 'work' || [...(columns?.values() ?? [])].some(({ owner }) => owner === 'work')
}

export function isWork(table: string, column: string): boolean {
  const { rows = 'work', columns } = ownerships.get(table) ?? {}
  return !BOOKKEEPING.includes(column) && (columns?.get(column)?.owner ?? rows) === 'work'
}

/** The members of a column's JSON that are settings. */
export const findSettingPaths = (table: string, column: string) =>
  ownerships.get(table)?.columns.get(column)?.settingPaths ?? []

const keys = new Map<string, readonly string[]>(
  Object.values(schema_exports).map(table => [getTableName(table), readKey(table)]),
)

/** What finds the same row in another database. */
export const findKey = (table: string) => keys.get(table)

/** A table that holds settings. */
export type SettingsTable = {
  readonly name: string
  /** What finds the same row in another database. */
  readonly key: readonly string[]
  readonly settings: readonly string[]
  /** A row comes and goes as its settings do. Else it is work, and stays. */
  readonly ownsRows: boolean
}

const allSettingsTables = Object.values(schema_exports).flatMap((table): SettingsTable[] => {
  const { rows, columns } = ownershipOf(table)
  const key = readKey(table)
  const settings = [...columns].flatMap(([column, { owner, settingPaths }]) =>
    (owner === 'setting' || settingPaths) && ![...BOOKKEEPING, ...key].includes(column)
      ? column
      : [],
  )
  if (settings.length === 0) return []
  return [{ name: getTableName(table), key, settings, ownsRows: rows === 'setting' }]
})

/** Those whose key is the ids of other rows come after these. */
export const settingsTables = allSettingsTables.toSorted((a, b) => a.key.length - b.key.length)

function readKey(table: SQLiteTable): readonly string[] {
  const { columns, uniqueConstraints, primaryKeys, indexes } = getTableConfig(table)
  if (columns.some(({ name }) => name === 'uuid')) return ['uuid']
  const unique = [
    ...columns.filter(column => column.isUnique),
    ...[...uniqueConstraints, ...primaryKeys].flatMap(constraint => constraint.columns),
    ...indexes.flatMap(({ config }) => (config.unique ? config.columns : [])),
  ].flatMap(column => ('name' in column ? column.name : []))
  const primary = columns.filter(column => column.primary).map(({ name }) => name)
  return unique.length > 0 ? [...new Set(unique)] : primary
}
