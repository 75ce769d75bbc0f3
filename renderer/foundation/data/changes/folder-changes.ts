/*
 * Maps changes to folders and to places in the file tree to the queries they make stale. Most rows
 * list plain keys, but a move also passes a filter with a predicate, so that the project's data
 * goes stale while the tree is spared.
 */
import { matchQuery } from '@tanstack/react-query'
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { folderKeys } from '../folders/folder-keys'
import { projectKeys } from '../projects/project-keys'
import { trashKeys } from '../trash/trash-keys'
import { type ChangeRows, type InProject, type OfEntity, touches, when } from './change-rows'
import { bookContents, folderLooks, writingProgress } from './stale-groups'

export const folderChanges = {
  folderCreated: () => [folderKeys.segmentGraph()],
  // An update of { exclude_from_outline: true } selects the entity display and the segment graph.
  // One of { name: 'Part 2' } adds the folder looks, but not the writing progress.
  folderUpdated: ({ projectId, id, update }: OfEntity & { readonly update: object }) => [
    documentKeys.entityDisplay(),
    ...when(touches(update, 'banner_image_id'), [folderKeys.folder(id)]),
    ...when(touches(update, 'exclude_from_word_count'), writingProgress(projectId)),
    ...when(
      touches(update, 'name', 'icon', 'color', 'exclude_from_word_count', 'exclude_from_outline'),
      [folderKeys.segmentGraph()],
    ),
    ...when(touches(update, 'name', 'icon', 'color'), folderLooks(projectId)),
  ],
  folderDeleted: ({ projectId }: InProject) => [
    ...bookContents(projectId),
    documentKeys.segment(),
    fileKeys.projectFiles(projectId),
    trashKeys.trash(projectId),
  ],
  /**
   * A segment or folder has another place, perhaps in a folder whose words don't count. The file tree
   * itself is patched from the answer.
   */
  treeItemMoved: ({ projectId }: InProject) => [
    ...folderLooks(projectId),
    ...writingProgress(projectId),
    folderKeys.segmentGraph(),
    {
      queryKey: projectKeys.projectData(),
      // Leaves out queries whose key begins with that of the file tree. The exception holds for
      // this filter alone: another entry in the row that matched the tree would still make it
      // stale.
      predicate: query => !matchQuery({ queryKey: fileKeys.projectFiles(projectId) }, query),
    },
  ],
  nodePositionsChanged: () => [folderKeys.nodePositions()],

  treeMoveFailed: () => [folderKeys.segmentGraph()],
} satisfies ChangeRows
