/*
 * Tells which cached queries go stale when relationships or their types change. Both rows take the
 * project id, spread the same two shared groups and add their own keys. They only build the list;
 * refetching is up to whoever reads the row.
 */
import { fileKeys } from '../files/file-keys'
import { relationshipKeys } from '../relationships/relationship-keys'
import { trashKeys } from '../trash/trash-keys'
import type { ChangeRows, InProject } from './change-rows'
import { relationshipLists, textAnalysis, writingProgress } from './stale-groups'

export const relationshipChanges = {
  /** Suggestions leave out related concepts, and the words of notes count as writing. */
  relationshipsChanged: ({ projectId }: InProject) => [
    ...relationshipLists(projectId),
    ...textAnalysis(projectId),
    ...writingProgress(projectId),
  ],
  relationshipTypesChanged: ({ projectId }: InProject) => [
    ...relationshipLists(projectId),
    ...textAnalysis(projectId),
    relationshipKeys.relationshipTypes(projectId),
    fileKeys.projectFiles(projectId),
    trashKeys.trash(projectId),
  ],
} satisfies ChangeRows
