import { DATA_MIGRATION_MARKERS, type Marker } from '@main/db/data-migrations'
import { getSqliteConnection, inTransaction } from '@main/db/database'
import type { DataMigrationOptions } from '@main/db/database-runtime'
import { hasRecordedMigration, recordMigration } from '@main/db/migration-history'
import { debugLogger } from '@main/utils/logger'
import { runBuiltInCloudImagesV1Migration } from './cloud-images'
import {
  runBannerColumnsRepairV2Migration,
  runBannerModeColumnsRepairMigration,
  runEditorViewFontSizesV1Migration,
  runEditorViewFontWeightsV1Migration,
  runEditorViewSpacingPresetsDropV1Migration,
  runFoldersBannerColumnsRepairMigration,
  runSchemaDriftRepairV1Migration,
} from './columns'
import {
  runDocumentHistoryV1Migration,
  runEntityH1TitlesV1Migration,
  runEntityLinksBackfillMigration,
  runEntityVersionH1TitlesV1Migration,
  runWordCountSegmenterV1Migration,
} from './documents'
import { runDailyWritingGoalBackfillV2Migration } from './goals'
import {
  runConceptImageCanonicalBackfillMigration,
  runImagePathsRelativeMigration,
  runImageTimestampsV1Migration,
  runPastedPictureReferencesV1Migration,
} from './images'
import { runLegacyDatesToAttributesV1Migration } from './legacy-dates'
import type { DataMigration } from './migration'
import { runOrphanRelationshipsV1Migration } from './orphan-relationships'
import { runRelationshipDuplicatesV1Migration } from './relationship-duplicates'

const migrations: Readonly<Record<Marker, DataMigration | null>> = {
  // runs before the schema migrations, among the repairs
  note_titles_to_content_v1: null,
  entity_links_backfill_v3: runEntityLinksBackfillMigration,
  concept_image_canonical_backfill_v1: runConceptImageCanonicalBackfillMigration,
  folders_banner_columns_repair_v1: runFoldersBannerColumnsRepairMigration,
  banner_mode_columns_repair_v1: runBannerModeColumnsRepairMigration,
  banner_columns_repair_v2: runBannerColumnsRepairV2Migration,
  schema_drift_repair_v1: runSchemaDriftRepairV1Migration,
  editor_view_font_weights_v1: runEditorViewFontWeightsV1Migration,
  editor_view_font_sizes_v1: runEditorViewFontSizesV1Migration,
  editor_view_spacing_presets_drop_v1: runEditorViewSpacingPresetsDropV1Migration,
  entity_h1_titles_v1: runEntityH1TitlesV1Migration,
  entity_version_h1_titles_v1: runEntityVersionH1TitlesV1Migration,
  legacy_dates_to_temporal_attributes_v1: runLegacyDatesToAttributesV1Migration,
  daily_writing_goal_backfill_v2: runDailyWritingGoalBackfillV2Migration,
  word_count_segmenter_v1: runWordCountSegmenterV1Migration,
  relationship_duplicates_v1: runRelationshipDuplicatesV1Migration,
  // Earlier releases emptied the manuscripts here. Writers keep theirs; only the marker is recorded.
  manuscript_reset_v1: null,
  image_paths_relative_v1: runImagePathsRelativeMigration,
  image_timestamps_v1: runImageTimestampsV1Migration,
  document_history_v1: runDocumentHistoryV1Migration,
  built_in_cloud_images_v1: runBuiltInCloudImagesV1Migration,
  orphan_relationships_v1: runOrphanRelationshipsV1Migration,
  // reads every text that mentions somebody; `refreshMentions` does it while the writer works
  current_names_v1: () => 'postponed',
  pasted_picture_references_v1: runPastedPictureReferencesV1Migration,
}

/** Each migration commits together with its marker. The first failure stops the list until the next start. */
export function runDataMigrations(options: DataMigrationOptions): void {
  const sqlite = getSqliteConnection()
  for (const marker of DATA_MIGRATION_MARKERS) {
    if (hasRecordedMigration(sqlite, [marker])) continue
    const outcome = inTransaction(transaction => {
      const outcome = migrations[marker]?.({ ...options, sqlite, transaction })
      if (outcome !== 'postponed') recordMigration(sqlite, marker)
      return outcome
    })
    if (typeof outcome === 'function') outcome()
    if (outcome !== 'postponed')
      debugLogger.database('success', `Data migration complete: ${marker}`)
  }
}
