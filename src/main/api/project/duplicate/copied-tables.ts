import { entityTables } from '@main/db/entity-references'
import type { SqliteConnection } from '@main/db/open-database'
import {
  polymorphicPairs,
  type ReferringTable,
  readForeignKeys,
} from '@main/db/row-references/references'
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

export type CopiedTable = ReferringTable & {
  readonly columns: readonly string[]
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
      const hasId = columns.some(column => column.name === 'id' && column.pk === 1)
      const foreignKeys = readForeignKeys(connection, name)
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
