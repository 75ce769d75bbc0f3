import { readFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { getProjectOutline } from '@main/api/planning/project-outline'
import { createTemplateProject } from '@main/api/template-project/create-template-project'
import { getSqliteConnection } from '@main/db/database'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { resolveStoredImagePathSync } from '@main/storage/image-path'
import { hashString } from '@main/utils/hash'
import { schema_exports } from '@shared/db/schema'
import { getTableName } from 'drizzle-orm'
import { expect, it } from 'vitest'
import { duplicateProject } from './duplicate-project'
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

const tables = Object.values(schema_exports)
  .map(table => getTableName(table))
  .filter(name => !notCopied.includes(name))

type Row = Readonly<Record<string, unknown>> & { readonly row: number; readonly id?: number }

const readRows = (table: string, after = 0) =>
  getSqliteConnection()
    .prepare<[number], Row>(`SELECT rowid AS row, * FROM ${table} WHERE rowid > ? ORDER BY rowid`)
    .all(after)

/**
 * Lets the ids of each table begin at another million millions. No id then equals an id of another table
 * or any other number, so whatever is that long, in a column or deep inside a text, is a reference.
 */
function spreadIds() {
  const connection = getSqliteConnection()
  connection.exec('DELETE FROM sqlite_sequence')
  const insert = connection.prepare('INSERT INTO sqlite_sequence (name, seq) VALUES (?, ?)')
  tables.forEach((table, index) => {
    insert.run(table, (index + 1) * 1e12)
  })
}

type Rows = ReadonlyMap<string, readonly Row[]>

/** The rows with every reference said as "the third concept", and every picture as its bytes. */
function describeRows(rows: Rows, workspaceFolder: string) {
  const words = new Map<string, string>(
    [...rows].flatMap(([table, list]) =>
      list.map(({ id }, index) => [`${id}`, `${table} ${index}`] as const),
    ),
  )
  const describeText = (text: string) =>
    text
      .replace(/uploaded-image:\/\/[\w%.-]+/g, url => {
        const path = resolveStoredImagePathSync(url, workspaceFolder)
        return `picture ${path && hashString(readFileSync(path)).slice(0, 12)}`
      })
      .replace(/\d{13,}/g, id => words.get(id) ?? `outside ${id}`)
  return Object.fromEntries(
    [...rows].map(([table, list]) => [
      table,
      list.map(({ row, uuid, created_at, updated_at, content_hash, ...columns }) => {
        if (content_hash) expect(content_hash).toBe(hashString(String(columns.description)))
        const { name, library_position, ...others } = columns
        return describeText(JSON.stringify(table === 'projects' ? others : columns))
      }),
    ]),
  )
}

it('equals its source in every table, and refers to nothing outside itself', async () => {
  spreadIds()
  const source = await createTemplateProject()
  fillEveryTable(source.id)
  const sourceRows: Rows = new Map(tables.map(table => [table, readRows(table)]))
  expect([...sourceRows].filter(([, rows]) => rows.length === 0).map(([table]) => table)).toEqual(
    [],
  )

  const copy = await duplicateProject(source.id)
  // fills the excerpts, which a copy works out when they are first needed
  await getProjectOutline(copy.id)
  const copyRows: Rows = new Map(
    [...sourceRows].map(([table, rows]) => [table, readRows(table, rows.at(-1)?.row)]),
  )
  const folder = dirname(workspace.databasePath)
  const described = describeRows(sourceRows, folder)
  expect(JSON.stringify(described).match(/outside \d+/g)).toBeNull()
  expect(describeRows(copyRows, folder)).toEqual(described)
})
