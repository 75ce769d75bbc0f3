import { getNextSeriesPosition } from '@main/api/library/series-order'
import { getSqliteConnection, type Transaction } from '@main/db/database'
import type { SqliteConnection } from '@main/db/open-database'
import { quoteIdentifier } from '@main/db/schema-queries'
import { initializePrimaryHistory } from '@main/document-history/primary-history'
import { getProjectDir } from '@main/storage/setup-record'
import { touchProjectInDatabase } from '../../project-activity/touch-project'
import { logProjectAction } from '../action-log'
import { getNextPosition } from '../library-order'
import { createProjectWithFiles, type StagedFiles, withStagedFiles } from '../staged-files'
import { type CopiedTable, readCopiedTables } from './copied-tables'
import { copyImageUrl, stageProjectImages } from './copy-images'
import { allocateIds } from './new-ids'
import { type PlainRow, rewriteRow } from './rewrite-row'
import { selectProjectRows } from './select-rows'

/**
 * Makes a second book of a project, with everything in it and its picture files. Every reference inside
 * the copy leads into the copy. Its documents start a history of their own.
 */
export async function duplicateProject(projectId: number) {
  const workspaceFolder = await getProjectDir()
  return logProjectAction('duplicate', { projectId }, () =>
    withStagedFiles(workspaceFolder, async staged => {
      await stageProjectImages(projectId, staged, workspaceFolder)
      return createProjectWithFiles(staged, workspaceFolder, transaction =>
        copyRows(transaction, projectId, staged, workspaceFolder),
      )
    }),
  )
}

function copyRows(
  transaction: Transaction,
  projectId: number,
  staged: StagedFiles,
  workspaceFolder: string,
): number {
  const connection = getSqliteConnection()
  // Rows may refer to rows that come later; the commit checks that all are there.
  connection.pragma('defer_foreign_keys = ON')
  const tables = readCopiedTables(connection)
  const selected = selectProjectRows(connection, tables, projectId)
  const remapId = allocateIds(connection, tables, selected)
  const copyId = Number(remapId('projects', projectId))
  const rules = {
    remapId,
    copyImageUrl: (url: string) => copyImageUrl(staged, url, copyId, workspaceFolder),
  }
  for (const table of tables) {
    const read = connection.prepare<[number], PlainRow>(
      `SELECT * FROM ${quoteIdentifier(table.name)} WHERE rowid = ?`,
    )
    const insert = prepareInsert(connection, table)
    for (const rowId of selected.get(table.name) ?? []) {
      const source = read.get(rowId)
      if (!source) throw new Error('Project not found')
      const row = rewriteRow(table, source, rules)
      insert(table.name === 'projects' ? asNewBook(transaction, row) : row)
      if (table.name === 'segments') startHistory(transaction, 'segment', row)
      if (table.name === 'concepts') startHistory(transaction, 'concept', row)
    }
  }
  touchProjectInDatabase(copyId, transaction)
  return copyId
}

function prepareInsert(connection: SqliteConnection, { name, columns }: CopiedTable) {
  const names = columns.map(quoteIdentifier).join(', ')
  const places = columns.map(() => '?').join(', ')
  const statement = connection.prepare(
    `INSERT INTO ${quoteIdentifier(name)} (${names}) VALUES (${places})`,
  )
  return (row: PlainRow) => statement.run(...columns.map(column => row[column]))
}

/** Last in the library, and last in its series. */
function asNewBook(transaction: Transaction, row: PlainRow): PlainRow {
  const now = Math.floor(Date.now() / 1000)
  return {
    ...row,
    name: `${row.name} (copy)`,
    archived: 0,
    created_at: now,
    updated_at: now,
    library_position: getNextPosition('library', transaction),
    ...(row.series_id !== null && {
      series_position: getNextSeriesPosition(transaction, Number(row.series_id)),
    }),
  }
}

function startHistory(transaction: Transaction, type: 'segment' | 'concept', row: PlainRow): void {
  const state = {
    name: String(row.name),
    description: typeof row.description === 'string' ? row.description : null,
    word_count: Number(row.word_count ?? 0),
  }
  initializePrimaryHistory(transaction, { type, id: Number(row.id) }, state, 'import')
}
