import { inTransaction } from '@main/db/database'
import { foldersTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { assertValidDestinationFolder, fileTree } from './file-tree'
import { moveFileTreeItem } from './move-file-tree-item'
import { assertNotMovedIntoDescendant } from './sibling-tree'

/** Puts a folder into another one, behind what lies there; null is the top level. */
export function moveFolderToFolder(id: number, parentFolderId: number | null) {
  return inTransaction(transaction => {
    const folder = transaction
      .select({
        project_id: foldersTable.project_id,
        folder_type: foldersTable.folder_type,
        deleted_at: foldersTable.deleted_at,
      })
      .from(foldersTable)
      .where(eq(foldersTable.id, id))
      .get()
    if (!folder) throw new Error('folder not found')
    if (folder.deleted_at) throw new Error('Cannot move a deleted folder')
    if (folder.folder_type === 'segment') {
      moveFileTreeItem('folder', id, parentFolderId)
    } else {
      const { project_id, folder_type } = folder
      assertValidDestinationFolder(transaction, project_id, parentFolderId, folder_type)
      assertNotMovedIntoDescendant(transaction, fileTree, id, parentFolderId)
      transaction
        .update(foldersTable)
        .set({ parent_folder_id: parentFolderId })
        .where(eq(foldersTable.id, id))
        .run()
      touchProjectInDatabase(project_id, transaction)
    }
    return { id, parent_folder_id: parentFolderId }
  })
}

/** Puts a segment into a folder, behind what lies there; null is the top level. */
export function moveSegmentToFolder(id: number, folderId: number | null) {
  moveFileTreeItem('segment', id, folderId)
  return { id, folder_id: folderId }
}
