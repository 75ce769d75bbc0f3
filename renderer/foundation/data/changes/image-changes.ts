import { imageKeys } from '../images/image-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import type { ChangeRows, InProject } from './change-rows'

export const imageChanges = {
  imagesAdded: ({ projectId }: InProject) => [
    imageKeys.projectImages(projectId),
    workspaceKeys.workspaceImages(),
  ],
} satisfies ChangeRows
