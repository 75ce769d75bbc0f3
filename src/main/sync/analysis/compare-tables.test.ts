import { getSqliteConnection } from '@main/db/database'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { schema_exports } from '@shared/db/schema'
import { getTableConfig } from 'drizzle-orm/sqlite-core'
import { expect, it } from 'vitest'
import { compareTable } from './compare-tables'
import { noFindings } from './findings'

workspacePerTest()

const tables = Object.values(schema_exports).map(getTableConfig)
const MERGED_OR_DERIVED =
  /^(?:segments|concepts|versions|entity_links|workspace_identity|(?:document|dialogue|daily|word_count|project_word|external_link|search)_\w+)$/

/** A row with something in every column, in each table. */
function fillTables(connection: SqliteConnection): void {
  for (const { name, columns } of tables) {
    const names = columns.map(column => quoteIdentifier(column.name)).join()
    const values = columns.map(() => "'1'").join()
    connection.exec(`INSERT OR REPLACE INTO ${quoteIdentifier(name)} (${names}) VALUES (${values})`)
  }
}

it('takes everything for the writer’s work but what the program notes, and how a page is shown', async () => {
  const local = getSqliteConnection()
  local.pragma('foreign_keys = OFF')
  local.pragma('ignore_check_constraints = ON')
  fillTables(local)
  const path = `${local.name}.base`
  await local.backup(path)
  const isSeen = (base: SqliteConnection, table: string, column: string) => {
    const [name, changed] = [table, column].map(quoteIdentifier)
    const findings = noFindings()
    local.exec(`BEGIN; UPDATE ${name} SET ${changed} = '2'`)
    compareTable({ base, local, remote: base }, table, findings)
    local.exec('ROLLBACK')
    return findings.local.hasStructuredChanges
  }
  const unseen = withSqliteDatabase(path, READ_ONLY, base =>
    tables
      .filter(({ name }) => !MERGED_OR_DERIVED.test(name))
      .map(({ name, columns }) => {
        const left = columns.filter(column => !isSeen(base, name, column.name))
        const named = left.filter(column => !/^(?:id|created_at|updated_at)$/.test(column.name))
        const listed = named.map(column => column.name).join(' ')
        return [name, left.length === columns.length ? 'all of it' : listed]
      })
      .filter(([, columns]) => columns),
  )
  expect(Object.fromEntries(unseen)).toEqual({
    concept_sidebar_visibility: 'all of it',
    editor_view_preferences: 'all of it',
    folders: 'sidebar_section_order',
    graph_preferences: expect.not.stringContaining('groups_json'),
    music_tracks: 'duration',
    project_blocks: 'usage_count last_used_at',
    project_external_links: 'usage_count last_used_at',
    readable_backup_settings:
      'last_run_at last_success_at last_error initial_sync_status initial_sync_total initial_sync_completed',
    sidebar_concept_tag_display_preferences: 'all of it',
    sidebar_segment_tag_display_preferences: 'all of it',
  })
})
