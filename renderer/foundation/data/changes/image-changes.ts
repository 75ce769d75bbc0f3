/*
 * Maps changes to images to the queries they make stale. New images affect only the lists of
 * images, a new name also reaches the places listed with it, and a deletion refreshes the whole
 * cache.
 */
import { documentKeys } from '../documents/document-keys'
import { folderKeys } from '../folders/folder-keys'
import { imageKeys } from '../images/image-keys'
import { noteKeys } from '../notes/note-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import { type ChangeRows, EVERYTHING, type InProject } from './change-rows'

export const imageChanges = {
  imagesAdded: ({ projectId }: InProject) => [
    imageKeys.projectImages(projectId),
    workspaceKeys.workspaceImages(),
  ],
  // The keys called without a project id go stale across all projects.
  imageRenamed: ({ projectId }: InProject) => [
    imageKeys.projectImages(projectId),
    workspaceKeys.workspaceImages(),
    documentKeys.entityDisplay(),
    documentKeys.concept(),
    folderKeys.segmentGraph(),
    noteKeys.kanban(projectId),
  ],
  /** Covers, banners, backgrounds, concepts and cards may all have shown it. */
  imageDeleted: () => EVERYTHING,
} satisfies ChangeRows
