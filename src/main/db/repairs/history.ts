/*
 * Compares the rows of __drizzle_migrations with the shipped migrations and with the schema, and
 * changes or adds rows where they disagree. A row is matched to its migration by hash, of which a
 * migration may have several. The repairs that add rows first look for tables, indexes or columns
 * that the migration leaves behind, and give the new row the shipped time. Only the release repair
 * also touches the schema itself, for one column.
 */
import { debugLogger } from '../../utils/logger'
import {
  hasRecordedMigration,
  migrationNumbered,
  recordMigration,
  type ShippedMigration,
} from '../migration-history'
import type { SqliteConnection } from '../open-database'
import { addMissingColumns, indexExists, tableExists, tableHasColumn } from '../schema-queries'

/**
 * The migrator goes by times alone. These repairs bring the history of an older workspace in line
 * with the schema that is really there, so that no migration is replayed or skipped.
 */

/** Gives schema migrations their journal times, and dates every other row 0. */
export function repairMigrationHistoryCursor(
  connection: SqliteConnection,
  shipped: readonly ShippedMigration[],
): void {
  const times = new Map(
    shipped.flatMap(({ digests, createdAt }) => digests.map(digest => [digest, createdAt])),
  )
  // The alias keeps the name rowid in the result even where a table has an INTEGER PRIMARY KEY,
  // whose name SQLite would report instead.
  const rows = connection
    .prepare<[], { rowid: number; hash: string; time: number | null }>(
      'SELECT rowid AS rowid, hash, created_at AS time FROM __drizzle_migrations',
    )
    .all()
  for (const { rowid, hash, time } of rows) {
    // A hash that no shipped migration has gets 0, but a missing time stays null. With a late time
    // such a row would make the migrator take newer shipped migrations for done.
    const wanted = times.get(hash) ?? (time === null ? null : 0)
    if (time !== wanted)
      connection
        .prepare('UPDATE __drizzle_migrations SET created_at = ? WHERE rowid = ?')
        .run(wanted, rowid)
  }
}

/**
 * A list that is left out asks for nothing.
 */
type Evidence = Readonly<{
  tables?: string[]
  indexes?: string[]
  columns?: Record<string, string[]>
}>

/** What shows that a migration ran, by its number. */
const REPAIR_TARGETS: Readonly<Record<number, Evidence>> = {
  32: { tables: ['custom_themes'], indexes: ['custom_themes_slug_unique'] },
  33: { tables: ['external_link_occurrences', 'project_external_links'] },
  34: { indexes: ['project_external_links_id_project_id_unique'] },
  35: {
    tables: ['editor_view_preferences'],
    indexes: ['editor_view_preferences_project_id_unique'],
  },
  36: {
    columns: {
      segments: ['editor_background_color'],
      concepts: ['editor_background_color'],
      labels: ['position'],
      custom_themes: ['options'],
    },
  },
  37: { indexes: ['labels_project_id_name_unique'] },
  38: {
    tables: ['note_editor_anchors'],
    indexes: [
      'note_editor_anchors_project_id_owner_type_owner_id_note_id_anchor_type_block_id_unique',
    ],
  },
  39: {
    tables: ['concept_relationship_group_order', 'concept_relationship_item_order'],
    columns: { editor_view_preferences: ['highlight_dialogue'] },
  },
  40: {
    tables: ['readable_backup_settings'],
    indexes: ['readable_backup_settings_project_id_unique'],
    columns: { concepts: ['icon'] },
  },
  41: {
    tables: ['word_count_events'],
    indexes: ['word_count_events_project_date_idx', 'word_count_events_project_entity_date_idx'],
  },
  42: { columns: { graph_preferences: ['groups_json', 'group_hostilities_json', 'filters_json'] } },
  59: {
    tables: ['main_navigation_preferences'],
    indexes: ['main_navigation_preferences_project_id_unique'],
  },
  60: {
    columns: {
      sidebar_concept_tag_display_preferences: [
        'hover_preview_enabled',
        'faded_dot_background_enabled',
      ],
      sidebar_segment_tag_display_preferences: [
        'hover_preview_enabled',
        'faded_dot_background_enabled',
      ],
    },
  },
  61: {
    tables: ['segment_images', 'segment_graph_node_positions'],
    indexes: [
      'segment_images_segment_idx',
      'segment_images_image_idx',
      'segment_images_segment_id_image_id_unique',
      'segment_graph_node_positions_view_node_unique',
    ],
    columns: {
      folders: ['exclude_from_outline', 'sidebar_section_order'],
      segments: ['exclude_from_outline'],
      editor_view_preferences: ['show_segment_references'],
    },
  },
  62: {
    columns: {
      projects: [
        'archived',
        'color',
        'library_position',
        'archive_position',
        'spine_width',
        'spine_height',
        'spine_lean_degrees',
        'spine_variant',
      ],
    },
  },
}

/** Before this migration the labels' index had the same name, and covered trashed labels too. */
const LIVE_LABEL_NAMES = 37
const RELEASE_MIGRATION = 92

/**
 * Everything listed must be there. For migration 40 that is the settings table, its unique index
 * and the icon column of concepts; with two of the three it counts as not applied and gets no row.
 */
function isApplied(
  connection: SqliteConnection,
  number: number,
  { tables = [], indexes = [], columns = {} }: Evidence,
): boolean {
  // Looks for the condition in the stored text of the index, since the name alone can't tell the
  // two apart. LIKE ignores the case of ASCII letters, so `WHERE deleted_at IS NULL` matches too.
  const isPartial = (index: string) =>
    connection
      .prepare(
        "SELECT 1 FROM sqlite_master WHERE name = ? AND sql LIKE '%where deleted_at is null%'",
      )
      .get(index) !== undefined
  return (
    tables.every(table => tableExists(connection, table)) &&
    indexes.every(index =>
      number === LIVE_LABEL_NAMES ? isPartial(index) : indexExists(connection, index),
    ) &&
    Object.entries(columns).every(([table, names]) =>
      names.every(name => tableHasColumn(connection, table, name)),
    )
  )
}

/** Returns whether the migration lacked its row. */
export function recordIfMissing(
  connection: SqliteConnection,
  { digest, digests, createdAt }: ShippedMigration,
): boolean {
  // The check is given all digests of the migration, while the new row gets only the one in
  // `digest`.
  if (hasRecordedMigration(connection, digests)) return false
  recordMigration(connection, digest, createdAt)
  return true
}

/** Records the migrations whose changes are there without a row. */
export function runPreMigrationHistoryRepair(
  connection: SqliteConnection,
  shipped: readonly ShippedMigration[],
): void {
  // This filter also writes: recordIfMissing comes last, so it runs only once the evidence is
  // complete. Object.entries gives integer keys in ascending order, so rows are added from 32
  // upwards.
  const aligned = Object.entries(REPAIR_TARGETS).filter(([number, evidence]) => {
    const migration = migrationNumbered(shipped, Number(number))
    return (
      !hasRecordedMigration(connection, migration.digests) &&
      isApplied(connection, Number(number), evidence) &&
      recordIfMissing(connection, migration)
    )
  })
  if (aligned.length > 0)
    debugLogger.database(
      'warn',
      `Aligned ${aligned.length} migrations with the schema`,
      aligned.map(([number]) => number),
    )
}

/** Development builds applied the release migration in pieces, all but the notes' colour. */
export function runPreMigrationReleaseChainRepair(
  connection: SqliteConnection,
  shipped: readonly ShippedMigration[],
): void {
  const release = migrationNumbered(shipped, RELEASE_MIGRATION)
  // The column paragraph_indent_em stands for the whole release. It is tested first because
  // recordIfMissing writes: in the other order a workspace without the column would get the row,
  // and the migrator would skip the release.
  if (
    !tableHasColumn(connection, 'editor_appearance_preferences', 'paragraph_indent_em') ||
    !recordIfMissing(connection, release)
  )
    return
  // Runs only when the row has just been added, because from then on the migrator no longer brings
  // this column.
  addMissingColumns(connection, 'notes', { color: 'text' })
  debugLogger.database(
    'warn',
    'Recorded the merged release migration for a development workspace',
    { hash: release.digest },
  )
}
