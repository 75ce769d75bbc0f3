import type { SqliteConnection } from '@main/db/open-database'
import { tableExists } from '@main/db/schema-queries'
import { deriveNoteLabel } from '@shared/content/note-label'
import { blankMap } from '@shared/maps/blank-map'
import { isRecord } from '@shared/utils/is-record'
import { parseJson } from '@shared/utils/parse-json'
import type { Findings, SideFindings, ThreeWay } from './findings'
import { createPictureCheck } from './new-pictures'
import { findKey, findSettingPaths, holdsWork, isWork } from './owners'
import {
  isInTrash,
  type Row,
  readRowsByUuid,
  readSharedColumns,
  selectRows,
  serializeRow,
} from './table-rows'

/** Documents and their history, which have comparisons of their own, and what this one can do without. */
const COMPARED_APART = new Set([
  ...['projects', 'segments', 'concepts', 'document_branches', 'document_revisions'],
  ...['document_revision_images', 'versions', 'word_count_events', '__drizzle_migrations'],
])

/** A column of which members are settings, with those left out. */
function withoutSettings(table: string, row: Row): Row {
  const parts = Object.entries(row).flatMap(([column, text]) => {
    const paths = findSettingPaths(table, column)
    const value = paths.length > 0 && typeof text === 'string' && parseJson(text)
    if (!isRecord(value)) return []
    const whole = table === 'maps' ? withMapDefaults(value) : value
    return [
      [column, paths.reduce<unknown>((rest, path) => withoutMember(rest, path.split('.')), whole)],
    ]
  })
  return parts.length > 0 ? { ...row, ...Object.fromEntries(parts) } : row
}

function withoutMember(value: unknown, [name = '', ...rest]: readonly string[]): unknown {
  if (!isRecord(value)) return value
  return { ...value, [name]: rest.length > 0 ? withoutMember(value[name], rest) : null }
}

/** The first look at a map of which only the size was stored writes out all the rest. */
function withMapDefaults(map: Record<string, unknown>): Record<string, unknown> {
  const blank = blankMap()
  const canvas = isRecord(map.canvas) ? { ...blank.canvas, ...map.canvas } : blank.canvas
  return { ...blank, ...map, canvas }
}

/** A link that a save made for an address in a text; saving the merged text makes it here too. */
const isLinkFromText = (table: string, { note, last_used_at }: Row) =>
  table === 'project_external_links' && note === null && last_used_at !== null

/** Compares every table that is neither a document nor derived from one. */
export function compareStructuredTables(databases: ThreeWay<SqliteConnection>, findings: Findings) {
  const { base, local, remote } = databases
  for (const table of new Set([base, local, remote].flatMap(listUserTables))) {
    if (!COMPARED_APART.has(table)) compareTable(databases, table, findings)
  }
}

export function compareTable(
  { base, local, remote }: ThreeWay<SqliteConnection>,
  table: string,
  findings: Findings,
): void {
  if (!holdsWork(table)) return
  const onThis = { base, target: local, other: remote, table }
  const onOther = { base, target: remote, other: local, table }
  compareTableSide(onThis, findings.local)
  compareTableSide(onOther, findings.remote)
}

const listUserTables = (connection: SqliteConnection) =>
  connection
    .prepare<[], string>(
      `SELECT name FROM sqlite_master
      WHERE type = 'table' AND name NOT LIKE 'sqlite_%' AND name NOT LIKE 'search_index%'`,
    )
    .pluck()
    .all()

type TableSide = Readonly<Record<'base' | 'target' | 'other', SqliteConnection>> & {
  readonly table: string
}

/** Finds what changed in the target since the base. What the other side changed alike is no news. */
function compareTableSide(side: TableSide, changes: SideFindings): void {
  const { base, target, other, table } = side
  const shared = readSharedColumns([base, target], table)
  // With another schema there, nothing counts as changed alike.
  const isComparable = readSharedColumns([base, target, other], table).length === shared.length
  const there = isComparable ? other : base
  const columns = shared.filter(column => isWork(table, column))
  const serialize = (row: Row) => serializeRow(withoutSettings(table, row), columns)
  const isNewPicture = createPictureCheck(base, target)
  const isCarried = (row: Row) => isNewPicture(table, row) || isLinkFromText(table, row)
  const isFilled = (row: Row) =>
    columns.some(column => row[column] !== null && row[column] !== '[]')

  if (shared.length === 0) {
    changes.hasStructuredChanges ||= tableExists(base, table) || tableExists(target, table)
  } else {
    const key = findKey(table)
    const identity = key?.every(column => shared.includes(column)) ? key : columns
    const rowsOf = (connection: SqliteConnection) =>
      shared.includes('uuid')
        ? readRowsByUuid(connection, table, shared)
        : new Map(
            selectRows(connection, table, shared)
              .filter(isFilled)
              .map(row => [serializeRow(row, identity), row]),
          )
    const rows = { before: rowsOf(base), after: rowsOf(target), there: rowsOf(there) }
    countChanges(rows, changes, serialize, isCarried)
  }
}

type RowsByKey = ReadonlyMap<string, Row>

function countChanges(
  { before, after, there }: Readonly<Record<'before' | 'after' | 'there', RowsByKey>>,
  changes: SideFindings,
  serialize: (row: Row) => string,
  isCarried: (row: Row) => boolean,
): void {
  const stateIn = (rows: RowsByKey, key: string) => {
    const row = rows.get(key)
    return row && serialize(row)
  }
  for (const key of new Set([...before.keys(), ...after.keys()])) {
    const [old, row] = [before.get(key), after.get(key)]
    const state = stateIn(after, key)
    if (state === stateIn(before, key) || state === stateIn(there, key)) continue
    if (!old && row && isCarried(row)) continue
    changes.hasStructuredChanges = true
    const name = nameOf((old ?? row)!)
    if (!name) continue
    if (!old) changes.created.set(key, name)
    else if (!row || (isInTrash(row) && !isInTrash(old))) changes.deleted.set(key, name)
  }
}

/** None for a row that no writer would know by name. A note has a text in place of one. */
function nameOf({ name, content }: Row): string | undefined {
  if (typeof content === 'string') return deriveNoteLabel(content, 'asWritten')
  return typeof name === 'string' ? name : undefined
}
