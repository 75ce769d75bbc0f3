import { findUnusedFiles, removeStoredImageFiles } from '@main/api/image/release-image-files'
import { getDb, type Transaction } from '@main/db/database'
import { isOneOf } from '@main/db/json-list'
import { UNFINISHED } from '@main/db/live-rows'
import { cleanUpAfterOffers } from '@main/db/removal-offers'
import { writeInSteps } from '@main/db/write-in-steps'
import { getProjectDirSync } from '@main/storage/setup-record'
import { chunksOf } from '@main/utils/chunks'
import { projectBlocksTable } from '@shared/db/schemas/block'
import { conceptsTable } from '@shared/db/schemas/concept'
import { imagesTable } from '@shared/db/schemas/media'
import { notesTable } from '@shared/db/schemas/note'
import { projectsTable } from '@shared/db/schemas/project'
import { searchIndexTable } from '@shared/db/schemas/search'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { eq, sql } from 'drizzle-orm'
import { keepWorkspacePictures } from './keep-workspace-pictures'

const ROWS_AT_ONCE = 20

/**
 * Removes what is there of deleted books, and of those whose copying failed or was cut short by the
 * program's end. What stays is out of sight, and has its next turn when the program starts.
 */
export const removeUnfinishedProjects = () => cleanUpAfterOffers('books', removeWithFiles)

async function removeWithFiles(): Promise<void> {
  const workspaceFolder = getProjectDirSync()
  const files: string[] = []
  await writeInSteps(deletions(files))
  await removeStoredImageFiles(files, workspaceFolder)
}

function* deletions(files: string[]) {
  const unfinished = getDb()
    .select({ id: projectsTable.id })
    .from(projectsTable)
    .where(eq(projectsTable.archived, UNFINISHED))
    .all()
  for (const { id } of unfinished) yield* deletionsOf(id, files)
}

/** Tables of which a book may have thousands of rows; the others go with the project. */
const textTables = [
  searchIndexTable,
  segmentsTable,
  conceptsTable,
  notesTable,
  foldersTable,
  projectBlocksTable,
]

/** Adds the files of its pictures that no other book shows. */
function* deletionsOf(projectId: number, files: string[]) {
  yield (transaction: Transaction) => deleteOwnedRows(transaction, projectId)
  for (const table of textTables) yield* rowDeletions(table, projectId)
  yield (transaction: Transaction) => {
    keepWorkspacePictures(transaction, projectId)
    files.push(...findUnusedFiles(transaction, image => image.project_id === projectId))
  }
  yield* rowDeletions(imagesTable, projectId)
  yield (transaction: Transaction) =>
    void transaction.delete(projectsTable).where(eq(projectsTable.id, projectId)).run()
}

function* rowDeletions(table: (typeof textTables)[number] | typeof imagesTable, projectId: number) {
  const rows = getDb()
    .select({ id: table.id })
    .from(table)
    .where(eq(table.project_id, projectId))
    .all()
  for (const ids of chunksOf(
    rows.map(({ id }) => id),
    ROWS_AT_ONCE,
  )) {
    yield (transaction: Transaction) =>
      void transaction.delete(table).where(isOneOf(table.id, ids)).run()
  }
}

/**
 * Attributes, and the order of relationships, know their owner by kind and id only, so no cascade reaches
 * them. Relative dates go first: they hold on to the attribute that they count from.
 */
function deleteOwnedRows(transaction: Transaction, projectId: number): void {
  const isOwned = sql`(entity_type, entity_id) IN (
    SELECT 'concept', id FROM concepts WHERE project_id = ${projectId}
    UNION ALL SELECT 'segment', id FROM segments WHERE project_id = ${projectId}
    UNION ALL SELECT 'folder', id FROM folders WHERE project_id = ${projectId})`
  transaction.run(sql`
    DELETE FROM relative_date_attributes
    WHERE attribute_id IN (SELECT id FROM attributes WHERE ${isOwned})`)
  transaction.run(sql`DELETE FROM attributes WHERE ${isOwned}`)
  transaction.run(sql`DELETE FROM relationship_group_order WHERE ${isOwned}`)
}
