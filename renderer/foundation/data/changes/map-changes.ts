/*
 * Maps two map changes to the queries they make stale. A changed list of maps affects only itself,
 * while a saved region image reaches its concept, the concept list, the segment graph and the
 * lists of images.
 */
import { conceptKeys } from '../concepts/concept-keys'
import { documentKeys } from '../documents/document-keys'
import { folderKeys } from '../folders/folder-keys'
import { imageKeys } from '../images/image-keys'
import { mapKeys } from '../maps/map-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import type { ChangeRows, InProject, OfEntity } from './change-rows'

export const mapChanges = {
  mapListChanged: ({ projectId }: InProject) => [mapKeys.maps(projectId)],
  /** `id` is the concept's. */
  regionImageSaved: ({ projectId, id }: OfEntity) => [
    documentKeys.entityDisplay(projectId, 'concept', id),
    documentKeys.concept(id),
    conceptKeys.concepts(projectId),
    folderKeys.segmentGraph(),
    imageKeys.projectImages(projectId),
    workspaceKeys.workspaceImages(),
  ],
} satisfies ChangeRows
