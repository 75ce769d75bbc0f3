import { storedTexts } from '@main/db/stored-texts'
import { getTableName } from 'drizzle-orm'
import type { SqliteConnection } from '../open-database'

/** Pairs of columns that name an entity of any kind. */
export const polymorphicPairs = [
  ['entity_type', 'entity_id'],
  ['source_type', 'source_id'],
  ['target_type', 'target_id'],
  ['owner_type', 'owner_id'],
  ['parent_entity_type', 'parent_entity_id'],
  ['pin_type', 'ref_id'],
  ['node_type', 'node_id'],
] as const

/** Columns that hold an id without saying so to the database. */
export const plainReferences: ReadonlyMap<string, string> = new Map([
  ['start_era_id', 'eras'],
  ['end_era_id', 'eras'],
  ['era_id', 'eras'],
  ['moon_id', 'moons'],
  ['weekday_id', 'weekdays'],
  ['graph_root_folder_id', 'folders'],
  ['banner_image_id', 'images'],
  ['graph_image_id', 'images'],
  ['chronology_image_id', 'images'],
  ['track_id', 'music_tracks'],
])

/** Months are known by id in these two columns, and by number everywhere else. */
export const monthColumns: Readonly<Record<string, string>> = {
  days: 'month',
  eras: 'start_date_month',
}

/** Columns with JSON text that may refer to things, images or addresses. */
const jsonColumns: ReadonlySet<string> = new Set([
  ...Object.values(storedTexts).map(({ table, column }) => `${getTableName(table)}.${column.name}`),
  'projects.description',
  'manuscript_entries.description',
  'config',
  'editor_state',
  'sidebar_section_order',
  'groups_json',
  'group_hostilities_json',
  'filters_json',
  'items',
])

export const holdsJson = (table: string, column: string) =>
  jsonColumns.has(column) || jsonColumns.has(`${table}.${column}`)

export type ForeignKey = {
  readonly column: string
  readonly table: string
}

export type ReferringTable = {
  readonly name: string
  readonly foreignKeys: readonly ForeignKey[]
}

export const readForeignKeys = (connection: SqliteConnection, table: string) =>
  connection
    .prepare<[string], ForeignKey>(
      'SELECT "from" AS "column", "table" FROM pragma_foreign_key_list(?)',
    )
    .all(table)
