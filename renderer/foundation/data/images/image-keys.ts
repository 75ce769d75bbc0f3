/*
 * Builds the cache keys of images. Those of a project begin with 'project' and its id, so that one
 * prefix matches them together.
 */
import { type Id, keysUnder } from '../keys-under'

export const imageKeys = {
  projectImages: (projectId: Id) => ['project', projectId, 'images'] as const,
  projectImageLabels: (projectId: Id) => ['project', projectId, 'imageLabels'] as const,
  projectImageUsage: (projectId: Id, imageId: Id) =>
    ['project', projectId, 'imageUsage', imageId] as const,
  imageLabels: (imageId: Id) => ['image', imageId, 'labels'] as const,
  image: keysUnder<[imageId: Id]>('image'),
}
