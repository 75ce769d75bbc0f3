import type { BuildColumns } from 'drizzle-orm'
import {
  getTableConfig,
  index,
  type SQLiteColumnBuilderBase,
  type SQLiteTable,
  type SQLiteTableExtraConfigValue,
  sqliteTable,
} from 'drizzle-orm/sqlite-core'
import { keepEditTime, now } from './columns'

/**
 * Whose a stored value is decides what becomes of it when two computers have both changed something:
 *
 * - the writer's `work` is merged, or the writer chooses a version;
 * - a `setting` is taken over by itself, from the computer where it was changed;
 * - what belongs to one `computer`, or is `derived` from the rest, is neither compared nor taken over.
 */
type Owner = 'work' | 'setting' | 'computer' | 'derived'

type ColumnOwner = {
  readonly owner: Owner
  /** Paths of the members of its JSON that are settings, while the rest is work. */
  readonly settingPaths?: readonly string[]
}

export type Ownership = {
  /** Whose it is that a row is there at all. */
  readonly rows: Owner
  readonly columns: ReadonlyMap<string, ColumnOwner>
}

const ofBuilders = new WeakMap<object, ColumnOwner>()
const ofTables = new WeakMap<SQLiteTable, Ownership>()

const ownedBy =
  (owner: Owner, settingPaths?: readonly string[]) =>
  <Builder extends object>(builder: Builder): Builder => {
    ofBuilders.set(builder, { owner, settingPaths })
    return builder
  }

export const work = ownedBy('work')
export const setting = ownedBy('setting')
export const derived = ownedBy('derived')
export const settings = <Builders extends Record<string, object>>(builders: Builders): Builders => {
  for (const builder of Object.values(builders)) setting(builder)
  return builders
}
export const workWithSettings = (...paths: readonly string[]) => ownedBy('work', paths)

/**
 * For each row that SQLite deletes, it looks for those that refer to it. Where no index begins with the
 * reference, it reads their whole table each time.
 */
function missingReferenceIndexes(table: SQLiteTable) {
  const { name, columns, foreignKeys, indexes, primaryKeys, uniqueConstraints } =
    getTableConfig(table)
  const whole = indexes.map(({ config }) => config).filter(({ where }) => !where)
  const indexed = new Set<unknown>([
    ...columns.filter(({ primary, isUnique }) => primary || isUnique),
    ...[...whole, ...primaryKeys, ...uniqueConstraints].map(each => each.columns[0]),
  ])
  return foreignKeys
    .flatMap(key => key.reference().columns.slice(0, 1))
    .filter(column => !indexed.has(column))
    .map(column => index(`${name}_${column.name.replace(/_id$/, '')}_idx`).on(column))
}

/**
 * Like `sqliteTable`, for columns that belong to this owner unless they say otherwise. Each reference to
 * another table gets an index.
 */
const tableOf =
  (owner: Owner) =>
  <Name extends string, Columns extends Record<string, SQLiteColumnBuilderBase>>(
    name: Name,
    columns: Columns,
    constraints?: (table: BuildColumns<Name, Columns, 'sqlite'>) => SQLiteTableExtraConfigValue[],
  ) => {
    const table = sqliteTable(name, columns, own => [
      ...(constraints?.(own) ?? []),
      ...missingReferenceIndexes(sqliteTable(name, columns, constraints)),
    ])
    const owners = Object.entries(columns).map(
      ([column, builder]) => [column, ofBuilders.get(builder) ?? { owner }] as const,
    )
    ofTables.set(table, { rows: owner, columns: new Map(owners) })
    return table
  }

export const workTable = tableOf('work')
export const settingsTable = tableOf('setting')
export const computerTable = tableOf('computer')
export const derivedTable = tableOf('derived')

export function ownershipOf(table: SQLiteTable): Ownership {
  const ownership = ofTables.get(table)
  if (!ownership) throw new Error('This table was defined without an owner')
  return ownership
}

/** The edit time of a row after a change: settings, such as a folded section, are no work on it. */
export function editTimeAfter(table: SQLiteTable, change: object) {
  const { columns } = ownershipOf(table)
  const isEdit = Object.entries(change).some(
    ([column, value]) => value !== undefined && columns.get(column)?.owner === 'work',
  )
  return isEdit ? { updated_at: now } : keepEditTime
}
