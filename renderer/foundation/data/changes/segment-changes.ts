/*
 * Tells which cached queries go stale after each kind of change to a segment. Most rows need only
 * the details of the change and join shared groups with a few keys of their own. The text save
 * also gets the query client, because `folderStatsWith` searches the cached folder plans for the
 * segment. It takes the folder id from the last part of a plan's key, so a key ending in 7 yields
 * the text statistics of folder 7. A folder whose plan isn't cached isn't found this way.
 */
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { QueryClient } from '@tanstack/react-query'
import { conceptKeys } from '../concepts/concept-keys'
import { dialogueKeys } from '../dialogue/dialogue-keys'
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { folderKeys } from '../folders/folder-keys'
import type { FolderPlanning } from '../folders/planning-graphs'
import { historyKeys } from '../history/history-keys'
import { manuscriptKeys } from '../manuscripts/manuscript-keys'
import { projectKeys } from '../projects/project-keys'
import { searchKeys } from '../search/search-keys'
import { statsKeys } from '../stats/stats-keys'
import { trashKeys } from '../trash/trash-keys'
import { type ChangeRows, type InProject, type OfEntity, touches, when } from './change-rows'
import { noteLists } from './note-changes'
import {
  bookContents,
  documentLinks,
  documentNames,
  documentTexts,
  folderLooks,
  manuscriptsWith,
  projectLists,
  textAnalysis,
  writingProgress,
} from './stale-groups'

/**
 * What a save of the text has to report. `isRenamed` is required, so a caller can't forget to
 * decide it, while the other two flags may be left out.
 */
type TextSave = OfEntity & {
  readonly linksChanged?: boolean
  readonly notesMoved?: boolean
  readonly isRenamed: boolean
}

export const segmentChanges = {
  segmentCreated: ({ projectId }: InProject) => [
    ...projectLists(),
    folderKeys.segmentGraph(),
    statsKeys.projectWordFrequency(projectId),
    ...writingProgress(projectId),
    projectKeys.projectLastEditedItems(projectId),
    searchKeys.globalSearch(projectId),
    searchKeys.entitySearch(projectId),
    searchKeys.mentionSearch(projectId),
    searchKeys.entityLinkTargets(projectId),
  ],
  /** On the primary branch. This runs after every pause in typing: list nothing that can be patched. */
  segmentTextSaved: ({ projectId, id, linksChanged, notesMoved, isRenamed }: TextSave, client) => [
    ...documentTexts(projectId),
    manuscriptsWith(id),
    manuscriptKeys.manuscriptContent(),
    historyKeys.documentHistory({ type: 'segment', id }),
    dialogueKeys.dialogueSpeakerCandidates(projectId, id),
    ...folderStatsWith(client, id),
    ...when(linksChanged, documentLinks(projectId)),
    ...when(notesMoved, noteLists(projectId)),
    ...when(isRenamed, [...documentNames(projectId), folderKeys.segmentGraph()]),
  ],
  dialogueOutdated: ({ projectId }: InProject) => textAnalysis(projectId),
  // A new name can change what the text analysis finds, so that group is here as well. The word
  // counts are not: this row leaves out `writingProgress`.
  segmentRenamed: ({ projectId, id }: OfEntity) => [
    ...documentNames(projectId),
    ...textAnalysis(projectId),
    manuscriptsWith(id),
    manuscriptKeys.manuscriptContent(),
    folderKeys.segmentGraph(),
    historyKeys.documentHistory({ type: 'segment', id }),
  ],
  // The conditions are independent, so one update may add several groups. An update with
  // `folder_id` alone yields the last edited items, the folder looks and the segment graph, but no
  // names, book contents or word counts. A new column that is shown elsewhere needs its own
  // condition here, or only the last edited items are refreshed.
  segmentUpdated: ({ projectId, id, update }: OfEntity & { readonly update: object }) => [
    projectKeys.projectLastEditedItems(projectId),
    ...when(touches(update, 'name'), documentNames(projectId)),
    ...when(touches(update, 'deleted_at'), bookContents(projectId)),
    ...when(touches(update, 'folder_id', 'editor_background_color'), folderLooks(projectId)),
    ...when(touches(update, 'exclude_from_word_count'), [
      manuscriptsWith(id),
      ...writingProgress(projectId),
    ]),
    ...when(touches(update, 'folder_id', 'exclude_from_word_count', 'exclude_from_outline'), [
      folderKeys.segmentGraph(),
    ]),
  ],
  // Neither key contains the project, so the segment's id is enough.
  segmentImagesChanged: ({ id }: Pick<OfEntity, 'id'>) => [
    documentKeys.segment(id),
    folderKeys.segmentGraph(),
  ],
  segmentLockToggled: ({ projectId, id }: OfEntity) => [
    fileKeys.projectFiles(projectId),
    documentKeys.segment(id),
  ],
  // `owner` is the document whose history goes stale, and it may be a concept as well as a
  // segment. The list of concepts is added only for a concept.
  textMovedToNewSegment: ({ projectId, owner }: InProject & { readonly owner: DocumentOwner }) => [
    ...noteLists(projectId),
    ...bookContents(projectId),
    fileKeys.projectFiles(projectId),
    historyKeys.documentHistory(owner),
    ...when(owner.type === 'concept', [conceptKeys.concepts(projectId)]),
  ],
  segmentDeleted: ({ projectId, id }: OfEntity) => [
    ...bookContents(projectId),
    documentKeys.segment(id),
    trashKeys.trash(projectId),
  ],
} satisfies ChangeRows

/** The text statistics of the folders whose plans hold the segment. */
const folderStatsWith = (client: QueryClient, segmentId: number) =>
  client
    .getQueriesData<FolderPlanning>({ queryKey: folderKeys.segmentGraphOfFolder() })
    .filter(([, planning]) => planning?.segments?.some(({ id }) => id === segmentId))
    .map(([key]) => folderKeys.folderTextStats(Number(key.at(-1))))
