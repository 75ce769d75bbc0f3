/*
 * Adds missing banner columns to folders and concepts and records the matching migrations as done,
 * so that the migrator doesn't run them again. A table that doesn't exist is passed over. The
 * picture columns come first, since the mode of a row is worked out from its banner_image_id.
 */
import { debugLogger } from '../../utils/logger'
import { migrationNumbered, type ShippedMigration } from '../migration-history'
import type { SqliteConnection } from '../open-database'
import { addMissingColumns, tableExists, tableHasColumn } from '../schema-queries'
import { recordIfMissing } from './history'

const BANNER_TABLES = {
  folders: { migration: 23, imageColumn: 'integer', modeWithoutImage: 'project' },
  concepts: {
    migration: 24,
    imageColumn: 'integer REFERENCES images(id)',
    modeWithoutImage: 'hidden',
  },
} as const

const BANNER_MODE_MIGRATION = 25

type BannerTable = keyof typeof BANNER_TABLES

export const bannerTablesOf = (connection: SqliteConnection) =>
  (['folders', 'concepts'] as const).filter(table => tableExists(connection, table))

/** Returns the columns that it added. */
export const addBannerImageColumns = (connection: SqliteConnection, table: BannerTable) =>
  addMissingColumns(connection, table, {
    banner_image_id: BANNER_TABLES[table].imageColumn,
    banner_position_x: 'text',
    banner_position_y: 'text',
  })

/** A table that gets the column takes each row's mode from its picture; one that has it keeps its modes. */
export function addBannerMode(connection: SqliteConnection, table: BannerTable): string[] {
  const added = addMissingColumns(connection, table, {
    banner_mode: "text DEFAULT 'hidden' NOT NULL",
  })
  // All rows hold the default 'hidden' at this point. A row with a picture becomes 'custom';
  // without one a folder becomes 'project' and a concept stays 'hidden'.
  if (added.length > 0) {
    connection
      .prepare(`UPDATE ${table} SET banner_mode = iif(banner_image_id IS NULL, ?, 'custom')`)
      .run(BANNER_TABLES[table].modeWithoutImage)
  }
  return added
}

/**
 * Sets 'custom' on each row with a picture, whatever its mode was, and fills in a null or empty
 * mode on the rest. A row without a picture keeps any other mode.
 */
export function normalizeBannerModes(connection: SqliteConnection, table: BannerTable): void {
  connection
    .prepare(
      `UPDATE ${table} SET banner_mode = iif(banner_image_id IS NULL, ?, 'custom')
      WHERE banner_image_id IS NOT NULL OR coalesce(banner_mode, '') = ''`,
    )
    .run(BANNER_TABLES[table].modeWithoutImage)
}

export function runPreMigrationBannerSchemaRepair(
  connection: SqliteConnection,
  shipped: readonly ShippedMigration[],
): void {
  const tables = bannerTablesOf(connection)
  const added = tables.flatMap(table => addBannerImageColumns(connection, table))
  for (const table of tables)
    recordIfMissing(connection, migrationNumbered(shipped, BANNER_TABLES[table].migration))
  // One migration covers the mode of both tables, so both must exist and at least one must have
  // the column. The other is completed before the row is written; if neither has it, migration 25
  // isn't recorded here.
  if (
    tables.length === 2 &&
    tables.some(table => tableHasColumn(connection, table, 'banner_mode'))
  ) {
    added.push(...tables.flatMap(table => addBannerMode(connection, table)))
    recordIfMissing(connection, migrationNumbered(shipped, BANNER_MODE_MIGRATION))
  }
  if (added.length > 0)
    debugLogger.database('warn', `Added missing banner columns: ${added.join(', ')}`)
}
