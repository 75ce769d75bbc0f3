/*
 * Maps changes to projects, to the library with its shelves and images, and to a few project
 * settings to the queries they make stale. Rows for a failed or refused change refresh the query
 * concerned, so that the cache returns to what is stored.
 */
import { documentKeys } from '../documents/document-keys'
import { folderKeys } from '../folders/folder-keys'
import { libraryKeys } from '../library/library-keys'
import { projectKeys } from '../projects/project-keys'
import { statsKeys } from '../stats/stats-keys'
import { storyGraphKeys } from '../story-graph/story-graph-keys'
import { workspaceKeys } from '../workspace/workspace-keys'
import { type ChangeRows, exactly, type InProject, touches, when } from './change-rows'
import { projectLists, writingProgress } from './stale-groups'

export const projectChanges = {
  projectCreated: () => [projectKeys.projects()],
  // The bare project key would also match every query whose key begins with it, hence exactly. An
  // update of { name: 'Tides' } adds the segment graph, one of { banner_position_y: 40 } adds the
  // concepts; the remaining entries apply to any update.
  projectUpdated: ({ projectId, update }: InProject & { readonly update: object }) => [
    exactly(projectKeys.project(projectId)),
    documentKeys.entityDisplay(),
    // concepts may show the project's header image
    ...when(touches(update, 'name'), [folderKeys.segmentGraph()]),
    ...when(touches(update, 'banner_image_id', 'banner_position_y'), [documentKeys.concept()]),
    statsKeys.projectStats(projectId),
    ...writingProgress(projectId),
  ],
  // Without exactly, so the queries whose keys begin with the project's key go stale too.
  projectUpdateFailed: ({ projectId }: InProject) => [projectKeys.project(projectId)],
  projectDeleted: () => [
    projectKeys.projects(),
    projectKeys.projectDirectory(),
    libraryKeys.libraryOrganization(),
    libraryKeys.canvasImages(),
    libraryKeys.overviewBackground(),
    workspaceKeys.workspaceProfile(),
  ],
  /** Books were added, reordered or moved, or look different on their shelves. */
  libraryBooksChanged: projectLists,
  // The canvas images are refreshed only if the caller reports that the change moves them.
  shelvesChanged: ({ movesCanvasImages }: { readonly movesCanvasImages: boolean }) => [
    ...projectLists(),
    libraryKeys.libraryOrganization(),
    ...when(movesCanvasImages, [libraryKeys.canvasImages()]),
  ],
  canvasImageChangeFailed: () => [libraryKeys.canvasImages()],
  libraryBackgroundChangeFailed: () => [libraryKeys.overviewBackground()],
  wordCountRuleChanged: ({ projectId }: InProject) => writingProgress(projectId),

  graphPreferencesRefused: ({ projectId }: InProject) => [
    storyGraphKeys.graphPreferences(projectId),
  ],
} satisfies ChangeRows
