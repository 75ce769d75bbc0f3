/*
 * Spells the project keys; `project` shares the root 'projects' with the lists, so clients
 * touching just a list must match exactly.
 */
import { type Id, keysUnder } from '../keys-under'

export const projectKeys = {
  projects: keysUnder('projects'),
  archivedProjects: keysUnder('projects', 'archived'),
  project: keysUnder<[projectId: Id]>('projects'),
  projectData: keysUnder<[projectId: Id]>('project'),
  projectLastEditedItems: (projectId: Id) => ['project', projectId, 'lastEditedItems'] as const,
  projectDirectory: keysUnder('currentProjectDir'),
}
