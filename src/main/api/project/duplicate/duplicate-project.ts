/*
 * Copies a project in three stages: picture files go to a staging folder, rows are written in many
 * small steps under a project marked as unfinished, and a last transaction makes that project
 * visible. Rows are read through a snapshot connection and written through the live one, so later
 * changes to the source do not reach the copy. All new ids are settled before the first row is
 * written, which lets each row be rewritten without looking at the others. If writing fails, the
 * unfinished project is removed again.
 */
import { getNextSeriesPosition } from '@main/api/library/series-order'
import { getSqliteConnection, inTransaction, type Transaction } from '@main/db/database'
import { UNFINISHED } from '@main/db/live-rows'
import type { SqliteConnection } from '@main/db/open-database'
import { withSnapshot } from '@main/db/read-snapshot'
import type { RewriteRules } from '@main/db/row-references/rewrite-json'
import { type PlainRow, rewriteReferences } from '@main/db/row-references/rewrite-references'
import { quoteIdentifier } from '@main/db/schema-queries'
import { writeInSteps } from '@main/db/write-in-steps'
import { initializePrimaryHistory } from '@main/document-history/primary-history'
import { runToTheEnd } from '@main/storage/operation-queue'
import { getProjectDir } from '@main/storage/setup-record'
import { hashString } from '@main/utils/hash'
import { now } from '@shared/db/columns'
import { projectsTable } from '@shared/db/schemas/project'
import { uuidV7 } from '@shared/utils/uuid-v7'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../../project-activity/touch-project'
import { logProjectAction } from '../action-log'
import { getNextPosition } from '../library-order'
import { createProjectWithFiles, type StagedFiles, withStagedFiles } from '../staged-files'
import { removeUnfinishedProjects } from '../unfinished-projects'
import { type CopiedTable, readCopiedTables, refersToItself } from './copied-tables'
import { copyImageUrl, stageProjectImages } from './copy-images'
import { reserveIds } from './new-ids'
import { type SelectedRows, selectProjectRows } from './select-rows'

/**
 * Makes a second book of a project as it is now, with everything in it and its picture files. Every
 * reference inside the copy leads into the copy. Its documents start a history of their own.
 *
 * A large book takes a while, and the writer goes on writing: the copy is written bit by bit, and comes into
 * the library when it is whole.
 */
export async function duplicateProject(projectId: number) {
  // The layers go from the outside in: log entry, operation queue, staging folder, snapshot. The
  // folder therefore outlasts everything that copies into it.
  const workspaceFolder = await getProjectDir()
  return logProjectAction('duplicate', { projectId }, () =>
    runToTheEnd(() =>
      withStagedFiles(workspaceFolder, staged =>
        withSnapshot(source => copyProject(source, projectId, staged, workspaceFolder)),
      ),
    ),
  )
}

async function copyProject(
  source: SqliteConnection,
  projectId: number,
  staged: StagedFiles,
  workspaceFolder: string,
) {
  // Files come first, so a missing picture fails the copy before an id is reserved or a row
  // written.
  await stageProjectImages(projectId, staged, workspaceFolder)
  const tables = readCopiedTables(source)
  const selected = await selectProjectRows(source, tables, projectId)
  // Reading the last id of a table and moving it on belong together, for all tables at once. If a
  // table's last id is 40 and rows 7, 9 and 12 are selected, they become 41, 42 and 43, and 43 is
  // noted as the last. The project's new id is known here too, before its row exists, because
  // image URLs contain it.
  const copy = inTransaction(() => {
    const remapId = reserveIds(getSqliteConnection(), tables, selected)
    const id = Number(remapId('projects', projectId))
    const copyUrl = (url: string) => copyImageUrl(staged, url, id, workspaceFolder)
    return { id, rules: { remapId, copyImageUrl: copyUrl } }
  })
  try {
    // The generator is lazy: statements for a table are prepared when its turn comes, and the
    // writes of one step are done before the next is asked for.
    await writeInSteps(copyRows(source, tables, selected, copy.rules))
    // Until this callback runs, the copy carries the unfinished mark. Its id is handed back for
    // the finished project to be returned.
    return createProjectWithFiles(staged, workspaceFolder, transaction => {
      addToLibrary(transaction, copy.id, projectId)
      return copy.id
    })
  } catch (error) {
    // Earlier steps are committed by now, so the error rolls none of them back. The mark on the
    // project row is what lets them be found and removed.
    removeUnfinishedProjects()
    throw error
  }
}

/** The writes that make the copy, in the order in which rows can refer to each other. */
function* copyRows(
  source: SqliteConnection,
  tables: readonly CopiedTable[],
  selected: SelectedRows,
  rules: RewriteRules,
) {
  // Referenced tables come earlier in the list, so each step can commit with its foreign keys
  // satisfied.
  for (const table of tables) {
    const copyRow = prepareCopy(source, table, rules)
    const rowIds = selected.get(table.name) ?? []
    if (!refersToItself(table)) {
      // One step for each row leaves gaps in which other work on the database gets its turn.
      for (const rowId of rowIds) yield (transaction: Transaction) => copyRow(transaction, rowId)
      continue
    }
    // Rows of such a table may come before the row they hang on, a folder before its parent, so
    // all of them go into one step. SQLite drops the deferral at the end of a transaction, which
    // is why it is set inside this one.
    yield (transaction: Transaction) => {
      // in any order: the commit checks that all are there
      getSqliteConnection().pragma('defer_foreign_keys = ON')
      for (const rowId of rowIds) copyRow(transaction, rowId)
    }
  }
}

function prepareCopy(source: SqliteConnection, table: CopiedTable, rules: RewriteRules) {
  const read = source.prepare<[number], PlainRow>(
    `SELECT * FROM ${quoteIdentifier(table.name)} WHERE rowid = ?`,
  )
  const insert = prepareInsert(getSqliteConnection(), table)
  return (transaction: Transaction, rowId: number) => {
    // A selected row that cannot be read ends the whole copy instead of leaving a gap in it.
    const original = read.get(rowId)
    if (!original) throw new Error('Project not found')
    const row = makeCopy(table, original, rules)
    // The mark goes on the project row alone; everything else belongs to the copy through its
    // project.
    insert(table.name === 'projects' ? asUnfinished(row) : row)
    // History needs the new id and the rewritten text, so it takes `row` and not `original`, and
    // follows the insert.
    if (table.name === 'segments') startHistory(transaction, 'segment', row)
    if (table.name === 'concepts') startHistory(transaction, 'concept', row)
  }
}

/** The same but for identity, and for every reference into the source. */
function makeCopy(table: CopiedTable, source: PlainRow, rules: RewriteRules): PlainRow {
  // The members spread after `row` win over it. A condition that is false spreads nothing, so the
  // column keeps its rewritten value.
  const row = rewriteReferences(table, source, rules)
  // New ids inside the text change its hash, so the source's hash would no longer fit. Where the
  // source has none, the copy gets none.
  const hasOwnText = source.content_hash && typeof row.description === 'string'
  return {
    ...row,
    ...(table.columns.includes('uuid') && { uuid: uuidV7() }),
    ...(table.hasId && { id: rules.remapId(table.name, source.id ?? null) }),
    ...(hasOwnText && { content_hash: hashString(String(row.description)) }),
  }
}

/**
 * Values are bound by position, so names and values both follow the order of `columns`.
 */
function prepareInsert(connection: SqliteConnection, { name, columns }: CopiedTable) {
  const names = columns.map(quoteIdentifier).join(', ')
  const places = columns.map(() => '?').join(', ')
  const statement = connection.prepare(
    `INSERT INTO ${quoteIdentifier(name)} (${names}) VALUES (${places})`,
  )
  return (row: PlainRow) => statement.run(...columns.map(column => row[column]))
}

/**
 * This mark keeps the project out of both the library and the archive while it is being written.
 * It also stands in no series until `addToLibrary` puts it there.
 */
const asUnfinished = (row: PlainRow): PlainRow => ({
  ...row,
  name: `${row.name} (copy)`,
  archived: UNFINISHED,
  series_id: null,
})

/** Last in the library, and last in the series of its source. */
function addToLibrary(transaction: Transaction, copyId: number, projectId: number): void {
  // Reads the live database and not the snapshot, so the series is the one the source is in now.
  // If its row is gone by this time, the copy joins no series.
  const source = transaction
    .select({ series_id: projectsTable.series_id })
    .from(projectsTable)
    .where(eq(projectsTable.id, projectId))
    .get()
  const series_id = source?.series_id ?? null
  // Setting `archived` to 0 is what makes the copy appear. Both positions are worked out now and
  // not at the start, as other projects may have been added meanwhile.
  transaction
    .update(projectsTable)
    .set({
      archived: 0,
      created_at: now,
      library_position: getNextPosition('library', transaction),
      series_id,
      ...(series_id !== null && {
        series_position: getNextSeriesPosition(transaction, series_id),
      }),
    })
    .where(eq(projectsTable.id, copyId))
    .run()
  touchProjectInDatabase(copyId, transaction)
}

/**
 * `PlainRow` says nothing about the type of a column, so each value is converted here. A missing
 * word count becomes 0, and a description that is not text becomes null.
 */
function startHistory(transaction: Transaction, type: 'segment' | 'concept', row: PlainRow): void {
  const state = {
    name: String(row.name),
    description: typeof row.description === 'string' ? row.description : null,
    word_count: Number(row.word_count ?? 0),
  }
  initializePrimaryHistory(transaction, { type, id: Number(row.id) }, state, 'import')
}
