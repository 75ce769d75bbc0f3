/*
 * Builds the cache keys for the files and folders of a project.
 */
import { type Id, keysUnder } from '../keys-under'

export const fileKeys = {
  // A null project id is keyed as 0.
  projectFiles: (projectId: Id) => ['project', projectId ?? 0, 'files'] as const,
  projectFileLists: keysUnder<[projectId: Id]>('projects', 'files'),
  projectFolders: keysUnder<[projectId: Id]>('project', 'folders'),
}
