/*
 * Creates a folder in a project and gives back the stored row. The check of the parent, the insert
 * and the touch of the project share one transaction, so an error in any of them leaves no folder
 * behind.
 */
import { assertValidDestinationFolder, fileTree } from '@main/api/tree/file-tree'
import { getNextPosition } from '@main/api/tree/sibling-tree'
import { inTransaction } from '@main/db/database'
import { randomDistinctColor } from '@shared/colors/distinct-colors'
import { foldersTable } from '@shared/db/schemas/segment'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export type FolderRow = typeof foldersTable.$inferSelect
export type FolderType = FolderRow['folder_type']

/** A new folder stands last under its parent. Only folders of segments have a position. */
export function createFolder(
  projectId: number,
  parentFolderId: number | null = null,
  folderType: FolderType = 'segment',
): FolderRow {
  return inTransaction(transaction => {
    // This comes before the insert, so that an unsuitable parent stops the work before a row
    // exists.
    assertValidDestinationFolder(transaction, projectId, parentFolderId, folderType)
    // The position is worked out in the same transaction as the insert; other folder types store
    // null.
    const folder = transaction
      .insert(foldersTable)
      .values({
        project_id: projectId,
        parent_folder_id: parentFolderId,
        name: 'New Folder',
        folder_type: folderType,
        color: randomDistinctColor(),
        position:
          folderType === 'segment'
            ? getNextPosition(transaction, fileTree, projectId, parentFolderId)
            : null,
      })
      .returning()
      .get()
    touchProjectInDatabase(projectId, transaction)
    return folder
  })
}
