import { imageKeys } from '../images/image-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import { type ChangeRows, EVERYTHING, type InProject } from './change-rows'

export const imageChanges = {
  imagesAdded: ({ projectId }: InProject) => [
    imageKeys.projectImages(projectId),
    workspaceKeys.workspaceImages(),
  ],
  /** Covers, banners, backgrounds, concepts and cards may all have shown it. */
  imageDeleted: () => EVERYTHING,
} satisfies ChangeRows
