import {
  addBannerImageColumns,
  addBannerMode,
  bannerTablesOf,
  normalizeBannerModes,
} from '@main/db/repairs/banners'
import { addMissingColumns, tableExists, tableHasColumn } from '@main/db/schema-queries'
import type { DataMigration } from './migration'

export const runFoldersBannerColumnsRepairMigration: DataMigration = ({ sqlite }) => {
  addBannerImageColumns(sqlite, 'folders')
}

export const runBannerModeColumnsRepairMigration: DataMigration = ({ sqlite }) => {
  for (const table of bannerTablesOf(sqlite)) {
    addBannerImageColumns(sqlite, table)
    addBannerMode(sqlite, table)
  }
}

export const runBannerColumnsRepairV2Migration: DataMigration = context => {
  runBannerModeColumnsRepairMigration(context)
  for (const table of bannerTablesOf(context.sqlite)) normalizeBannerModes(context.sqlite, table)
}

const TIMESTAMPS =
  'created_at integer DEFAULT (unixepoch()) NOT NULL, updated_at integer DEFAULT (unixepoch()) NOT NULL'

export const runSchemaDriftRepairV1Migration: DataMigration = ({ sqlite }) => {
  addMissingColumns(sqlite, 'manuscript_entries', {
    empty_space_variant: "text DEFAULT 'quarter_2'",
  })
  sqlite.exec(`
    CREATE TABLE IF NOT EXISTS manuscript_format (
      id integer PRIMARY KEY AUTOINCREMENT NOT NULL,
      manuscript_id integer NOT NULL REFERENCES manuscripts(id) ON DELETE cascade,
      config text DEFAULT '{}' NOT NULL,
      ${TIMESTAMPS}
    );
    CREATE UNIQUE INDEX IF NOT EXISTS manuscript_format_manuscript_id_unique ON manuscript_format (manuscript_id);
    CREATE TABLE IF NOT EXISTS custom_themes (
      id integer PRIMARY KEY AUTOINCREMENT NOT NULL,
      name text NOT NULL,
      slug text NOT NULL,
      tokens text NOT NULL,
      ${TIMESTAMPS}
    );`)
  addMissingColumns(sqlite, 'custom_themes', {
    uuid: 'text',
    options: `text DEFAULT '{"grainy":true,"rounded":true,"sidebarItemBorders":true}' NOT NULL`,
  })
  sqlite.exec(`
    CREATE UNIQUE INDEX IF NOT EXISTS custom_themes_slug_unique ON custom_themes (slug);
    CREATE UNIQUE INDEX IF NOT EXISTS custom_themes_uuid_unique ON custom_themes (uuid);`)
}

/** Only for workspaces from before the typography got a table of its own. */
const addTypographyColumns =
  (columns: Readonly<Record<string, string>>): DataMigration =>
  ({ sqlite }) => {
    if (!tableExists(sqlite, 'editor_appearance_preferences'))
      addMissingColumns(sqlite, 'editor_view_preferences', columns)
  }

export const runEditorViewFontWeightsV1Migration = addTypographyColumns({
  segment_concept_font_weight: 'integer NOT NULL DEFAULT 400',
  segment_concept_title_font_weight: 'integer NOT NULL DEFAULT 600',
})

export const runEditorViewFontSizesV1Migration = addTypographyColumns({
  segment_concept_font_size_px: 'real NOT NULL DEFAULT 16',
  segment_concept_title_size_px: 'real NOT NULL DEFAULT 36',
})

export const runEditorViewSpacingPresetsDropV1Migration: DataMigration = ({ sqlite }) => {
  for (const column of [
    'segment_concept_paragraph_spacing_preset',
    'segment_concept_title_spacing_preset',
  ]) {
    if (tableHasColumn(sqlite, 'editor_view_preferences', column))
      sqlite.exec(`ALTER TABLE editor_view_preferences DROP COLUMN ${column}`)
  }
}
