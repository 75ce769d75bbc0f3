import { hasRecordedMigration, recordMigration } from './migration-history'
import type { SqliteConnection } from './open-database'
import { tableExists, tableHasColumn } from './schema-queries'

/**
 * What older workspaces go through once, in the order in which the pipeline reaches it. A workspace
 * of this release is born with all of it behind it.
 */
export const DATA_MIGRATION_MARKERS = [
  'note_titles_to_content_v1',
  'entity_links_backfill_v3',
  'concept_image_canonical_backfill_v1',
  'folders_banner_columns_repair_v1',
  'banner_mode_columns_repair_v1',
  'banner_columns_repair_v2',
  'schema_drift_repair_v1',
  'editor_view_font_weights_v1',
  'editor_view_font_sizes_v1',
  'editor_view_spacing_presets_drop_v1',
  'entity_h1_titles_v1',
  'entity_version_h1_titles_v1',
  'legacy_dates_to_temporal_attributes_v1',
  'daily_writing_goal_backfill_v2',
  'word_count_segmenter_v1',
  'relationship_duplicates_v1',
  'manuscript_reset_v1',
  'image_paths_relative_v1',
  'image_timestamps_v1',
  'document_history_v1',
  'built_in_cloud_images_v1',
  'orphan_relationships_v1',
  'current_names_v1',
  'pasted_picture_references_v1',
] as const

export type Marker = (typeof DATA_MIGRATION_MARKERS)[number]

/** These rewrite what the writer wrote, so a launch that will run them makes a backup first. */
const CONTENT_DATA_MIGRATION_HASHES: readonly Marker[] = [
  'manuscript_reset_v1',
  'legacy_dates_to_temporal_attributes_v1',
  'entity_h1_titles_v1',
  'entity_version_h1_titles_v1',
]

export function hasPendingContentDataMigrations(connection: SqliteConnection): boolean {
  return (
    tableHasColumn(connection, 'notes', 'title') ||
    !tableExists(connection, '__drizzle_migrations') ||
    CONTENT_DATA_MIGRATION_HASHES.some(marker => !hasRecordedMigration(connection, [marker]))
  )
}

export function markDataMigrationsDone(connection: SqliteConnection): void {
  for (const marker of DATA_MIGRATION_MARKERS) recordMigration(connection, marker)
}
