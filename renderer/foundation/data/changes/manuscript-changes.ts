/*
 * Maps changes to manuscripts to the queries they make stale. Any change to an existing manuscript
 * refreshes its own query; the project's list, the content and the project lists join only in the
 * rows that name them.
 */
import { fileKeys } from '../files/file-keys'
import { manuscriptKeys } from '../manuscripts/manuscript-keys'
import { type ChangeRows, type InProject, type OfEntity, touches, when } from './change-rows'
import { segmentChanges } from './segment-changes'
import { projectLists } from './stale-groups'

type OfManuscript = { readonly id: number }

export const manuscriptChanges = {
  manuscriptCreated: ({ projectId }: InProject) => [manuscriptKeys.manuscripts(projectId)],
  manuscriptUpdated: ({ projectId, id, update }: OfEntity & { readonly update: object }) => [
    manuscriptKeys.manuscript(id),
    ...when(touches(update, 'name'), [manuscriptKeys.manuscripts(projectId)]),
  ],
  manuscriptDeleted: ({ projectId, id }: OfEntity) => [
    manuscriptKeys.manuscripts(projectId),
    manuscriptKeys.manuscript(id),
    ...projectLists(),
  ],
  /** The library shows the covers on its books. */
  manuscriptCoverChanged: ({ id }: OfManuscript) => [
    manuscriptKeys.manuscript(id),
    ...projectLists(),
  ],
  // A missing hasOtherSegments counts as false, and then only the manuscript itself is refreshed.
  // The list key is open because this change carries no project id.
  manuscriptEntriesChanged: ({
    id,
    hasOtherSegments,
  }: OfManuscript & { readonly hasOtherSegments?: boolean }) => [
    manuscriptKeys.manuscript(id),
    ...when(hasOtherSegments, [manuscriptKeys.manuscriptContent(id), manuscriptKeys.manuscripts()]),
  ],
  // Takes over the row of a created segment, so whatever is added to that row applies here too.
  tableOfContentsCreated: ({ projectId, id }: OfEntity) => [
    ...segmentChanges.segmentCreated({ projectId }),
    manuscriptKeys.manuscripts(projectId),
    manuscriptKeys.manuscript(id),
    manuscriptKeys.manuscriptContent(id),
    fileKeys.projectFiles(projectId),
  ],
} satisfies ChangeRows
