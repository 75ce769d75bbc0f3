import { conceptKeys } from '../concepts/concept-keys'
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { labelKeys } from '../labels/label-keys'
import { linkKeys } from '../links/link-keys'
import { projectKeys } from '../projects/project-keys'
import { relationshipKeys } from '../relationships/relationship-keys'
import { statsKeys } from '../stats/stats-keys'
import { trashKeys } from '../trash/trash-keys'
import type { ChangeRows, InProject, OfEntity } from './change-rows'
import { shownLabels } from './label-changes'
import { noteLists } from './note-changes'
import {
  attributeDates,
  bookContents,
  conceptsOfWorld,
  projectLists,
  textAnalysis,
  writingProgress,
} from './stale-groups'

export const trashChanges = {
  trashItemRestored: ({ projectId, type, id }: OfEntity & { readonly type: string }) => [
    ...bookContents(projectId),
    ...projectLists(),
    ...(type === 'label' ? shownLabels(projectId) : []),
    ...(type === 'note' ? noteLists(projectId) : []),
    ...(type === 'segment' || type === 'concept' ? [documentKeys.document({ type, id })] : []),
    trashKeys.trash(projectId),
    projectKeys.project(projectId),
    projectKeys.projectData(projectId),
    fileKeys.projectFileLists(projectId),
    fileKeys.projectFolders(projectId),
    ...conceptsOfWorld(projectId),
    relationshipKeys.relationshipTypes(),
  ],
  trashItemPurged: ({ projectId }: InProject) => [
    ...textAnalysis(projectId),
    // the days of a text that is gone for good count again
    ...writingProgress(projectId),
    ...attributeDates(),
    ...noteLists(projectId),
    trashKeys.trash(projectId),
    projectKeys.project(projectId),
    fileKeys.projectFileLists(projectId),
    statsKeys.projectWordFrequency(projectId),
    labelKeys.projectLabels(projectId),
    labelKeys.projectLabelUsage(projectId),
    linkKeys.externalLinks(projectId),
    conceptKeys.concepts(projectId),
  ],
} satisfies ChangeRows
