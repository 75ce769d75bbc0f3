import { getSqliteConnection } from '@main/db/database'
import { READ_ONLY, type SqliteConnection, withSqliteDatabase } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'
import { workspacePerTest } from '@main/db/testing/workspace-per-test'
import { schema_exports } from '@shared/db/schema'
import { getTableConfig } from 'drizzle-orm/sqlite-core'
import { expect, it } from 'vitest'
import { carrySettings } from '../merge/carry-settings'
import { buildUuidIdMaps } from '../merge/id-maps'
import { compareTable } from './compare-tables'
import { noFindings } from './findings'

workspacePerTest()

const tables = Object.values(schema_exports).map(getTableConfig)
const MERGED_OR_DERIVED =
  /^(?:segments|concepts|versions|entity_links|workspace_identity|(?:document|dialogue|daily|word_count|project_word|external_link|search)_\w+)$/

/** Two rows in each table, with something in every column. */
function fillTables(connection: SqliteConnection): void {
  connection.pragma('foreign_keys = OFF')
  connection.pragma('ignore_check_constraints = ON')
  for (const { name, columns } of tables) {
    const names = columns.map(column => quoteIdentifier(column.name)).join()
    for (const value of ["'1'", "'2'"]) {
      const values = columns.map(() => value).join()
      connection.exec(
        `INSERT OR REPLACE INTO ${quoteIdentifier(name)} (${names}) VALUES (${values})`,
      )
    }
  }
}

it('asks about each change of the writer’s work, and takes over each setting', async () => {
  const remote = getSqliteConnection()
  fillTables(remote)
  const path = `${remote.name}.base`
  await remote.backup(path)
  const leftBehind = withSqliteDatabase(path, READ_ONLY, base =>
    withSqliteDatabase(path, {}, live => {
      live.pragma('foreign_keys = OFF')
      live.pragma('ignore_check_constraints = ON')
      const ids = buildUuidIdMaps(live, base)
      const isKept = (table: string, column: string) => {
        const [name, changed] = [table, column].map(quoteIdentifier)
        const findings = noFindings()
        remote.exec('BEGIN')
        live.exec('BEGIN')
        remote.exec(`UPDATE OR IGNORE ${name} SET ${changed} = '2'`)
        const read = `SELECT ${changed} FROM ${name} ORDER BY 1`
        const [there, here] = [remote, live].map(each => () => each.prepare(read).raw().all())
        compareTable({ base, local: remote, remote: base }, table, findings)
        carrySettings({
          live,
          remote: { connection: remote, ids },
          base: { connection: base, ids },
          otherBases: [],
        })
        const isTakenOver = JSON.stringify(there!()) === JSON.stringify(here!())
        remote.exec('ROLLBACK')
        live.exec('ROLLBACK')
        return findings.local.hasStructuredChanges || isTakenOver
      }
      return tables.flatMap(({ name, columns }) => {
        if (MERGED_OR_DERIVED.test(name)) return []
        const left = columns.filter(column => !isKept(name, column.name))
        const named = left.filter(column => !/^(?:id|created_at|updated_at)$/.test(column.name))
        if (named.length === 0) return []
        return [[name, named.map(column => column.name).join(' ')]]
      })
    }),
  )
  expect(Object.fromEntries(leftBehind)).toEqual({
    music_tracks: 'duration',
    project_blocks: 'usage_count last_used_at',
    project_external_links: 'usage_count last_used_at',
    readable_backup_settings: expect.stringContaining('enabled destination_path'),
  })
})
