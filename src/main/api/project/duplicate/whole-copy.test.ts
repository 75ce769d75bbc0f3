/*
 * Checks a duplicated project against its source across the tables of the schema. The source rows
 * are read before the copy is made, the new rows afterwards, and both are put into words in which
 * ids are replaced by table and place, so that equal words mean equal structure.
 */
import { dirname } from 'node:path'
import { createTemplateProject } from '@main/api/template-project/create-template-project'
import { getSqliteConnection } from '@main/db/database'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { schema_exports } from '@shared/db/schema'
import { getTableName } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { duplicateProject } from './duplicate-project'
import { describeRows, type Row, type Rows, spreadIds } from './testing/described-rows'
import { fillEveryTable } from './testing/fill-every-table'

const workspace = workspacePerTest()

/** The workspace's own, and what a copy starts anew. */
const notCopied = [
  'users',
  'workspace_identity',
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
]

/**
 * Taken from the schema, so a new table is tested at once: it fails for lack of rows until it is
 * filled or listed above.
 */
const tables = Object.values(schema_exports)
  .map(table => getTableName(table))
  .filter(name => !notCopied.includes(name))

const readRows = (table: string, after = 0) =>
  getSqliteConnection()
    .prepare<[number], Row>(`SELECT rowid AS row, * FROM ${table} WHERE rowid > ? ORDER BY rowid`)
    .all(after)

it('equals its source in every table, and refers to nothing outside itself', async () => {
  // This has to come before the first insert, since it sets where the ids of later rows begin.
  spreadIds(getSqliteConnection())
  const source = await createTemplateProject()
  fillEveryTable(source.id)
  const sourceRows: Rows = new Map(tables.map(table => [table, readRows(table)]))
  expect([...sourceRows].filter(([, rows]) => rows.length === 0).map(([table]) => table)).toEqual(
    [],
  )

  await duplicateProject(source.id)
  // Whatever lies behind the last source rowid counts as the copy: if the source ends at 9,
  // reading starts at 10.
  const copyRows: Rows = new Map(
    [...sourceRows].map(([table, rows]) => [table, readRows(table, rows.at(-1)?.row)]),
  )
  const folder = dirname(workspace.databasePath)
  const described = describeRows(sourceRows, folder)
  // With the source free of outside references, the equality below proves the same for the copy,
  // where an id left over from the source would read "outside".
  expect(JSON.stringify(described).match(/outside \d+/g)).toBeNull()
  expect(describeRows(copyRows, folder)).toEqual(described)
})
