import { inTransaction, type Transaction } from '@main/db/database'
import { foldersTable } from '@shared/db/schemas/segment'
import { insertAtDropSlot, isSameTreeItem } from '@shared/tree/drop-slot'
import { eq, sql } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { assertValidDestinationFolder, fileTree } from './file-tree'
import {
  assertNotMovedIntoDescendant,
  getSiblings,
  persistSiblings,
  type Sibling,
} from './sibling-tree'

export type FileTreeItemType = 'folder' | 'segment'

export type MovedFileTreeItem = {
  readonly itemType: FileTreeItemType
  readonly id: number
  readonly parentFolderId: number | null
  readonly index: number
}

/** Moves a folder or segment to a slot among the destination's children; to the end without a slot. */
export function moveFileTreeItem(
  itemType: FileTreeItemType,
  id: number,
  parentFolderId: number | null,
  slot?: number | null,
): MovedFileTreeItem {
  return inTransaction(transaction => {
    const { item, projectId, parentId } = readMovableItem(transaction, itemType, id)
    assertValidDestinationFolder(transaction, projectId, parentFolderId, 'segment')
    if (itemType === 'folder') {
      assertNotMovedIntoDescendant(transaction, fileTree, id, parentFolderId)
    }
    const siblings = getSiblings(transaction, fileTree, projectId, parentFolderId)
    const { items, index } = insertAtDropSlot(siblings, item, slot)
    if (parentId !== parentFolderId) {
      const left = getSiblings(transaction, fileTree, projectId, parentId)
      const others = left.filter(sibling => !isSameTreeItem(sibling, item))
      persistSiblings(transaction, fileTree, parentId, others)
    }
    persistSiblings(transaction, fileTree, parentFolderId, items)
    touchProjectInDatabase(projectId, transaction)
    return { itemType, id, parentFolderId, index }
  })
}

type MovableItem = {
  readonly item: Sibling
  readonly projectId: number
  readonly parentId: number | null
}

function readMovableItem(
  transaction: Transaction,
  itemType: FileTreeItemType,
  id: number,
): MovableItem {
  const { table, parent } = itemType === 'folder' ? fileTree.container : fileTree.leaf
  const row = transaction
    .select({
      id: table.id,
      name: table.name,
      position: table.position,
      created_at: table.created_at,
      updated_at: table.updated_at,
      deletedAt: table.deleted_at,
      projectId: table.project_id,
      parentId: sql<number | null>`${parent}`,
      folderType: itemType === 'folder' ? foldersTable.folder_type : sql<null>`NULL`,
    })
    .from(table)
    .where(eq(table.id, id))
    .get()
  if (!row) throw new Error(`${itemType} not found`)
  const { projectId, parentId, deletedAt, folderType, ...item } = row
  if (deletedAt) throw new Error(`Cannot move a deleted ${itemType}`)
  if (folderType && folderType !== 'segment') {
    throw new Error('Only segment folders can be reordered in the file tree')
  }
  return { item: { ...item, itemType }, projectId, parentId }
}
