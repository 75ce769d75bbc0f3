import { entityTables } from '@main/db/entity-references'
import type { SqliteConnection } from '@main/db/open-database'
import { storedTexts } from '@main/db/stored-texts'
import { schema_exports } from '@shared/db/schema'
import { getTableName } from 'drizzle-orm'

/** What a copy shares with its source (the workspace's own tables) or starts anew (caches, history). */
const leftOut: ReadonlySet<string> = new Set([
  'workspace_profile',
  'custom_themes',
  'shelves',
  'series',
  'library_settings',
  'library_canvas_images',
  'music_tracks',
  'music_playlists',
  'music_playlist_tracks',
  'readable_backup_settings',
  'legacy_orphan_dates',
  'project_word_count_totals',
  'versions',
  'document_branches',
  'document_revisions',
  'document_revision_images',
])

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

/** Rows that belong to what this column names, although they refer to other things as well. */
export const owningColumns: Readonly<Record<string, string>> = {
  concept_images: 'concept_id',
  segment_images: 'segment_id',
  map_pins: 'map_id',
  manuscript_entries: 'manuscript_id',
  timeline_date_concepts: 'date_id',
  timeline_date_segments: 'date_id',
  relative_date_attributes: 'attribute_id',
}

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

export type CopiedTable = {
  readonly name: string
  readonly columns: readonly string[]
  readonly foreignKeys: readonly ForeignKey[]
  /** Rows have an id of their own, which others refer to. */
  readonly hasId: boolean
}

/**
 * The tables of the program as the database itself describes them. What a row refers to stands in an
 * earlier one: of a copy that was cut short, every row has to be found again through its owner.
 */
export function readCopiedTables(connection: SqliteConnection): CopiedTable[] {
  const tables = Object.values(schema_exports)
    .map(table => getTableName(table))
    .filter(name => !leftOut.has(name))
    .map(name => {
      const columns = connection
        .prepare<[string], { name: string; pk: number }>(
          'SELECT name, pk FROM pragma_table_info(?)',
        )
        .all(name)
      const foreignKeys = connection
        .prepare<[string], ForeignKey>(
          'SELECT "from" AS "column", "table" FROM pragma_foreign_key_list(?)',
        )
        .all(name)
      const hasId = columns.some(column => column.name === 'id' && column.pk === 1)
      return { name, columns: columns.map(column => column.name), foreignKeys, hasId }
    })
  return referencedFirst(tables)
}

/** Whether a row may hang on another one of its table, as a folder does. */
export const refersToItself = ({ name, foreignKeys }: CopiedTable) =>
  foreignKeys.some(({ table }) => table === name)

function referencedFirst(tables: readonly CopiedTable[]): CopiedTable[] {
  const sorted = new Set<CopiedTable>()
  const add = (table: CopiedTable) => {
    const referenced = new Set(table.foreignKeys.map(key => key.table))
    const isOfEntities = polymorphicPairs.some(([type]) => table.columns.includes(type))
    if (isOfEntities) for (const name of entityTables.values()) referenced.add(name)
    for (const other of tables) {
      if (other !== table && !sorted.has(other) && referenced.has(other.name)) add(other)
    }
    sorted.add(table)
  }
  tables.forEach(add)
  return [...sorted]
}
