import { inTransaction, type Transaction } from '@main/db/database'
import { foldersTable } from '@shared/db/schemas/segment'
import { eq, sql } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

/**
 * Puts a folder into the trash with every live folder and document below it. All get the same time,
 * by which they can be told from what was thrown away earlier.
 */
export function deleteFolder(id: number): { readonly project_id: number } | null {
  return inTransaction(transaction => {
    const folder = transaction
      .select({ project_id: foldersTable.project_id, deleted_at: foldersTable.deleted_at })
      .from(foldersTable)
      .where(eq(foldersTable.id, id))
      .get()
    if (!folder) return null
    if (!folder.deleted_at) {
      const time = Math.floor(Date.now() / 1000)
      trashDocuments(transaction, id, 'segment', time)
      trashDocuments(transaction, id, 'concept', time)
      transaction.run(sql`
        UPDATE folders SET deleted_at = ${time}
        WHERE id IN (${liveFoldersFrom(id)})`)
      touchProjectInDatabase(folder.project_id, transaction)
    }
    return { project_id: folder.project_id }
  })
}

/** Documents leave the search with the folders of their own kind. */
function trashDocuments(
  transaction: Transaction,
  folderId: number,
  kind: 'segment' | 'concept',
  time: number,
) {
  const table = sql.identifier(`${kind}s`)
  const inFolders = sql`folder_id IN (
    SELECT id FROM folders WHERE folder_type = ${kind} AND id IN (${liveFoldersFrom(folderId)}))`
  transaction.run(sql`
    DELETE FROM search_index WHERE entity_type = ${kind} AND entity_id IN (
      SELECT id FROM ${table} WHERE deleted_at IS NULL AND ${inFolders})`)
  transaction.run(sql`
    UPDATE ${table} SET deleted_at = ${time}
    WHERE deleted_at IS NULL AND ${inFolders}`)
}

/** `UNION` takes each folder once, also where parent links form a loop. */
function liveFoldersFrom(id: number) {
  return sql`
    WITH RECURSIVE below(id) AS (
      SELECT ${id}
      UNION
      SELECT folders.id FROM folders JOIN below ON folders.parent_folder_id = below.id
      WHERE folders.deleted_at IS NULL
    )
    SELECT id FROM below`
}
