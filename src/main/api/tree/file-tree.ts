import type { DatabaseReader } from '@main/db/database'
import { foldersTable, segmentsTable } from '@shared/db/schemas/segment'
import { eq } from 'drizzle-orm'
import type { SiblingTree } from './sibling-tree'

/** The manuscript: segments in folders. Folders of other types have trees of their own. */
export const fileTree: SiblingTree = {
  container: {
    itemType: 'folder',
    table: foldersTable,
    parent: foldersTable.parent_folder_id,
    isMember: eq(foldersTable.folder_type, 'segment'),
  },
  leaf: { itemType: 'segment', table: segmentsTable, parent: segmentsTable.folder_id },
}

type FolderType = (typeof foldersTable.$inferSelect)['folder_type']

/** A folder may hold what belongs to the same project and is of its own type. */
export function assertValidDestinationFolder(
  database: DatabaseReader,
  projectId: number,
  folderId: number | null,
  folderType: FolderType,
): void {
  if (folderId === null) return
  const folder = database.select().from(foldersTable).where(eq(foldersTable.id, folderId)).get()
  if (!folder || folder.deleted_at) throw new Error('Destination folder not found')
  if (folder.project_id !== projectId || folder.folder_type !== folderType) {
    throw new Error('Destination folder is not a valid folder')
  }
}
