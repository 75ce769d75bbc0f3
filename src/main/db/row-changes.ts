import type { SqliteConnection } from './open-database'
import { quoteIdentifier as quote } from './schema-queries'

type Value = string | number | bigint | Buffer | null

export type StoredRow = Readonly<Record<string, Value>>

/** A row before and after some work; null where there was none. */
export type RowChange = {
  readonly table: string
  readonly rowId: number
  readonly before: StoredRow | null
  readonly after: StoredRow | null
}

type Table = { readonly name: string; readonly columns: readonly string[] }

type Recorder = {
  readonly createTriggers: string
  readonly dropTriggers: string
  changes: Map<string, RowChange>
}

const recorders = new WeakMap<SqliteConnection, Recorder>()

/**
 * Runs `work` inside the open transaction, and returns each row that it added, changed or removed.
 * Temporary triggers report them, so those that go with others by a foreign key are among them. They
 * last as long as the work: nothing else that writes meets them.
 */
export function recordRowChanges<Result>(
  connection: SqliteConnection,
  work: () => Result,
): { readonly result: Result; readonly changes: readonly RowChange[] } {
  const recorder = recorderOf(connection)
  recorder.changes = new Map()
  connection.exec(recorder.createTriggers)
  try {
    const result = work()
    return { result, changes: [...recorder.changes.values()].filter(isChange) }
  } finally {
    connection.exec(recorder.dropTriggers)
  }
}

/** What several pieces of work have changed together, one after the other. */
export function joinRowChanges(pieces: readonly (readonly RowChange[])[]): readonly RowChange[] {
  const joined = new Map<string, RowChange>()
  for (const change of pieces.flat()) {
    const key = `${change.table} ${change.rowId}`
    joined.set(key, { ...change, before: (joined.get(key) ?? change).before })
  }
  return [...joined.values()].filter(isChange)
}

const isChange = ({ before, after }: RowChange) =>
  before && after ? changedColumns(before, after).length > 0 : before !== after

function recorderOf(connection: SqliteConnection): Recorder {
  const known = recorders.get(connection)
  if (known) return known
  const tables = listTables(connection)
  const recorder: Recorder = {
    createTriggers: tables.map(createTriggersOn).join('\n'),
    dropTriggers: tables.map(dropTriggersOn).join('\n'),
    changes: new Map(),
  }
  const columns = new Map(tables.map(table => [table.name, table.columns]))
  const note =
    (side: 'before' | 'after') =>
    (table: string, rowId: number, ...values: Value[]) => {
      const names = columns.get(table) ?? []
      const row = Object.fromEntries(names.map((name, index) => [name, values[index] ?? null]))
      const key = `${table} ${rowId}`
      const first = recorder.changes.get(key) ?? {
        table,
        rowId,
        before: null,
        after: null,
        [side]: row,
      }
      recorder.changes.set(key, { ...first, after: side === 'after' ? row : null })
      return null
    }
  connection.function('note_row_before', { varargs: true }, note('before'))
  connection.function('note_row_after', { varargs: true }, note('after'))
  recorders.set(connection, recorder)
  return recorder
}

/** Triggers of the database keep the others: the words of the search index, and which totals are to be counted anew. */
const listTables = (connection: SqliteConnection): Table[] =>
  connection
    .prepare<[], { name: string; columns: string }>(
      `SELECT stored.name, json_group_array(info.name) AS columns
      FROM sqlite_master AS stored JOIN pragma_table_info(stored.name) AS info
      WHERE stored.type = 'table' AND stored.name NOT GLOB 'sqlite_*'
        AND stored.name NOT GLOB 'search_index_fts*' AND stored.name <> 'project_word_count_totals'
      GROUP BY stored.name`,
    )
    .all()
    .map(({ name, columns }) => ({ name, columns: JSON.parse(columns) }))

const EVENTS = {
  INSERT: ['NEW'],
  UPDATE: ['OLD', 'NEW'],
  DELETE: ['OLD'],
} as const

const triggerName = (event: string, { name }: Table) => quote(`note_${event}_${name}`)

const createTriggersOn = (table: Table) =>
  Object.entries(EVENTS)
    .map(([event, rows]) => {
      const notes = rows.map(row => {
        const values = table.columns.map(column => `${row}.${quote(column)}`)
        const side = row === 'OLD' ? 'before' : 'after'
        return `SELECT note_row_${side}('${table.name}', ${[`${row}.rowid`, ...values].join(', ')});`
      })
      const name = triggerName(event, table)
      return `CREATE TEMP TRIGGER ${name} AFTER ${event} ON main.${quote(table.name)} BEGIN ${notes.join(' ')} END;`
    })
    .join('\n')

const dropTriggersOn = (table: Table) =>
  Object.keys(EVENTS)
    .map(event => `DROP TRIGGER temp.${triggerName(event, table)};`)
    .join('\n')

/** Settles who has the name or the number of a row that comes back. Returns the row as it is to be stored. */
type MakeRoom = (table: string, row: StoredRow) => StoredRow

/**
 * Takes changes back inside the open transaction. What was written since keeps its newer state: a row
 * that is there again, and the columns of a changed row once any of them has another value than the
 * changes gave it.
 */
export function takeBackRowChanges(
  connection: SqliteConnection,
  changes: readonly RowChange[],
  makeRoom: MakeRoom = (_, row) => row,
): void {
  // a row may come back before the one that it refers to
  connection.pragma('defer_foreign_keys = ON')
  // first: what refers to an added row would go with it
  for (const { before, after, ...row } of changes) {
    if (before && after) restoreColumns(connection, row, makeRoom(row.table, before), after)
  }
  for (const { before, after, ...row } of changes) {
    if (after && !before) removeUnlessWritten(connection, row, after)
  }
  for (const { before, after, table } of changes) {
    if (before && !after) insertRow(connection, table, makeRoom(table, before))
  }
}

/**
 * For the end of the transaction: what the rows refer to may have been deleted since. Their foreign keys then
 * do what they would have done at that deletion.
 */
export function followDeletedRows(
  connection: SqliteConnection,
  changes: readonly RowChange[],
): void {
  let lost = 0
  for (const table of new Set(changes.map(change => change.table))) {
    const broken = connection.pragma(`foreign_key_check(${quote(table)})`) as BrokenKey[]
    if (broken.length === 0) continue
    const keys = connection.pragma(`foreign_key_list(${quote(table)})`) as ForeignKey[]
    for (const { rowid, fkid } of broken) {
      const { from, on_delete } = keys.find(({ id }) => id === fkid)!
      const isKept = on_delete === 'SET NULL'
      const action = isKept
        ? `UPDATE ${quote(table)} SET ${quote(from)} = NULL`
        : `DELETE FROM ${quote(table)}`
      connection.prepare(`${action} WHERE rowid = ?`).run(rowid)
      if (!isKept) lost += 1
    }
  }
  const restored = changes.filter(({ before, after }) => before && !after)
  if (lost > 0 && lost >= restored.length) throw new Error('What this belonged to is deleted.')
}

type BrokenKey = { readonly rowid: number; readonly fkid: number }
type ForeignKey = { readonly id: number; readonly from: string; readonly on_delete: string }

type RowPlace = Pick<RowChange, 'table' | 'rowId'>

function restoreColumns(
  connection: SqliteConnection,
  place: RowPlace,
  before: StoredRow,
  after: StoredRow,
): void {
  const current = readRow(connection, place)
  if (!current) {
    // what was only marked as removed has gone for good since
    if (!['deleted_at', 'archived'].some(mark => before[mark] !== after[mark])) return
    throw new Error('What was removed can no longer be brought back.')
  }
  const changed = changedColumns(before, after)
  const columns = changed.filter(column => !isEditTime(column))
  const since = changedColumns(after, current)
  // a restore from the trash also settles the place
  const isPlaced = since.includes('deleted_at') && columns.includes('position')
  if (isPlaced || since.some(column => columns.includes(column))) return
  const restored = changed.filter(column => isSame(after[column], current[column]))
  if (restored.length === 0) return
  const assignments = restored.map(column => `${quote(column)} = ?`).join(', ')
  connection
    .prepare(`UPDATE ${quote(place.table)} SET ${assignments} WHERE rowid = ?`)
    .run(...restored.map(column => before[column]), place.rowId)
}

function removeUnlessWritten(connection: SqliteConnection, place: RowPlace, after: StoredRow) {
  const current = readRow(connection, place)
  if (!current || changedColumns(after, current).some(column => !isEditTime(column))) return
  connection.prepare(`DELETE FROM ${quote(place.table)} WHERE rowid = ?`).run(place.rowId)
}

/** Rows without a uuid are links, orders and settings. One that was made again since is the newer. */
function insertRow(connection: SqliteConnection, table: string, row: StoredRow): void {
  const columns = Object.keys(row).map(quote).join(', ')
  const places = Object.keys(row).map(() => '?')
  const verb = 'uuid' in row ? 'INSERT' : 'INSERT OR IGNORE'
  connection
    .prepare(`${verb} INTO ${quote(table)} (${columns}) VALUES (${places.join(', ')})`)
    .run(...Object.values(row))
}

const readRow = (connection: SqliteConnection, { table, rowId }: RowPlace) =>
  connection
    .prepare<[number], StoredRow>(`SELECT * FROM ${quote(table)} WHERE rowid = ?`)
    .get(rowId)

const isEditTime = (column: string) => column === 'updated_at'

const isSame = (a: Value | undefined, b: Value | undefined) =>
  a instanceof Buffer && b instanceof Buffer ? a.equals(b) : a === b

export const changedColumns = (before: StoredRow, after: StoredRow) =>
  Object.keys(before).filter(column => !isSame(before[column], after[column]))
