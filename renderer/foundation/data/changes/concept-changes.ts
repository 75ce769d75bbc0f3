/*
 * Maps each change to a concept, a concept type or their tree to the queries it makes stale. Rows
 * combine single keys with shared groups, and some entries depend on flags from the caller or on
 * the fields present in an update. The rows only build lists: refreshAfter turns them into filters
 * and invalidates in one pass, so groups that overlap cause no second fetch.
 */
import { conceptKeys } from '../concepts/concept-keys'
import { documentKeys } from '../documents/document-keys'
import { historyKeys } from '../history/history-keys'
import type { Id } from '../keys-under'
import { projectKeys } from '../projects/project-keys'
import { trashKeys } from '../trash/trash-keys'
import { type ChangeRows, type InProject, type OfEntity, touches, when } from './change-rows'
import { noteLists } from './note-changes'
import {
  conceptLooks,
  conceptsOfWorld,
  documentLinks,
  documentNames,
  documentTexts,
  projectLists,
  writingProgress,
} from './stale-groups'

/**
 * A missing linksChanged or notesMoved counts as false, so a caller that leaves one out keeps
 * those lists as they are. isRenamed has to be stated each time.
 */
type TextSave = OfEntity & {
  readonly linksChanged?: boolean
  readonly notesMoved?: boolean
  readonly isRenamed: boolean
}
type Update = { readonly update: object }

const conceptLists = (projectId: Id) => [
  conceptKeys.concepts(projectId),
  conceptKeys.conceptTypes(projectId),
]

const PICTURE_FIELDS = ['displayed_image_id', 'banner_mode', 'banner_image_id', 'banner_position_y']

export const conceptChanges = {
  conceptCreated: ({ projectId }: InProject) => [
    ...projectLists(),
    ...writingProgress(projectId),
    ...documentNames(projectId),
    conceptKeys.concepts(projectId),
    conceptKeys.conceptLinkCandidates(projectId),
  ],
  /** On the primary branch. This runs after every pause in typing: list nothing that can be patched. */
  conceptTextSaved: ({ projectId, id, linksChanged, notesMoved, isRenamed }: TextSave) => [
    ...documentTexts(projectId),
    historyKeys.documentHistory({ type: 'concept', id }),
    conceptKeys.conceptDescription(id),
    conceptKeys.conceptAliasUsage(),
    ...when(linksChanged, documentLinks(projectId)),
    ...when(notesMoved, noteLists(projectId)),
    ...when(isRenamed, conceptLooks(projectId)),
  ],
  // touches looks for the field's name and not its value, so { icon: null } counts as a changed
  // icon. An update of type_id alone selects the looks, the lists and the writing progress;
  // displayed_image_id alone selects the lists and the picture entry.
  conceptUpdated: ({ projectId, update }: OfEntity & Update) => [
    projectKeys.projectLastEditedItems(projectId),
    ...when(touches(update, 'color', 'icon', 'type_id'), conceptLooks(projectId)),
    ...when(touches(update, 'type_id', 'displayed_image_id'), conceptLists(projectId)),
    ...when(touches(update, 'type_id', 'exclude_from_word_count'), writingProgress(projectId)),
    ...when(touches(update, ...PICTURE_FIELDS), [documentKeys.entityDisplay(projectId)]),
  ],
  conceptListOutdated: ({ projectId }: InProject) => [conceptKeys.concepts(projectId)],
  conceptAliasesChanged: ({ projectId, id }: OfEntity) => [
    ...documentNames(projectId),
    documentKeys.concept(id),
    conceptKeys.conceptLinkCandidates(projectId),
  ],
  // The id limits the first two keys to this concept where they accept one; the concept list has
  // to be refreshed as a whole.
  conceptImagesChanged: ({ projectId, id }: OfEntity) => [
    documentKeys.concept(id),
    documentKeys.entityDisplay(projectId),
    conceptKeys.concepts(projectId),
  ],
  /** One concept, or a type with everything in it. */
  conceptsDeleted: ({ projectId }: InProject) => [
    ...conceptsOfWorld(projectId),
    trashKeys.trash(projectId),
  ],
  conceptTypeCreated: ({ projectId }: InProject) => [
    conceptKeys.conceptTypes(projectId),
    documentKeys.entityDisplay(projectId, 'namesakes'),
  ],
  // The change carries no concept ids, so the concept key is left open and covers every concept,
  // whether or not it has this type.
  conceptTypeUpdated: ({ projectId, update }: InProject & Update) => [
    ...conceptLists(projectId),
    ...conceptLooks(projectId),
    documentKeys.concept(),
    ...when(touches(update, 'exclude_from_word_count'), writingProgress(projectId)),
  ],
  conceptTreeRearranged: ({ projectId }: InProject) => [
    ...conceptLists(projectId),
    ...conceptLooks(projectId),
    ...writingProgress(projectId),
    documentKeys.concept(),
  ],
} satisfies ChangeRows
