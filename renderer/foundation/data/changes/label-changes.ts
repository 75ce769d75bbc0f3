/*
 * Maps label changes to the queries they make stale, based on which lists carry the labels of each
 * entity type. A change to one entity's labels refreshes the lists of its type, its own labels and
 * the usage of labels; a change to the labels themselves refreshes the lists of all assignable
 * types.
 */
import { LABEL_ASSIGNABLE_ENTITY_TYPES, type LabelledEntityType } from '@shared/labels/label-scopes'
import { blockKeys } from '../blocks/block-keys'
import { conceptKeys } from '../concepts/concept-keys'
import { fileKeys } from '../files/file-keys'
import { folderKeys } from '../folders/folder-keys'
import { imageKeys } from '../images/image-keys'
import type { Id } from '../keys-under'
import { labelKeys } from '../labels/label-keys'
import { noteKeys } from '../notes/note-keys'
import { trashKeys } from '../trash/trash-keys'
import type { ChangeRows, InProject, Stale } from './change-rows'
import { noteLists } from './note-changes'

type OfLabelled = InProject & { readonly entityType: LabelledEntityType; readonly entityId: number }

/** The lists that carry the labels of one entity type. */
function listsOf(type: LabelledEntityType, projectId: Id): Stale[] {
  // There is no default case, so under strict type checking a new entity type without a case here
  // is a compile error, not a list that silently stays old.
  switch (type) {
    case 'segment':
      return [fileKeys.projectFiles(projectId), folderKeys.segmentGraph()]
    // Falls through: folders and notes both carry their labels in the file tree.
    case 'folder':
    case 'note':
      return [fileKeys.projectFiles(projectId)]
    case 'concept':
      return [conceptKeys.concepts(projectId)]
    case 'image':
      return [imageKeys.projectImages(projectId), imageKeys.projectImageLabels(projectId)]
    case 'block':
      return [blockKeys.projectBlocks(projectId)]
    // Adds nothing here. The rows that need the board refreshed name its key themselves.
    case 'kanban':
      return []
  }
}

/** Everything that shows a label of the project. */
export const shownLabels = (projectId: Id): Stale[] => [
  ...LABEL_ASSIGNABLE_ENTITY_TYPES.flatMap(type => listsOf(type, projectId)),
  labelKeys.projectLabels(projectId),
  labelKeys.projectLabelUsage(projectId),
  labelKeys.entityLabels(),
  noteKeys.kanban(projectId),
]

/**
 * Serves as the whole row for kanbanCardMoved, so the board's key must stay out of it, or the
 * freshly patched board would be fetched again. entityLabelsChanged adds that key on its own.
 */
const labelsOfEntity = ({ projectId, entityType, entityId }: OfLabelled) => [
  ...listsOf(entityType, projectId),
  labelKeys.entityLabels(entityType, entityId),
  labelKeys.projectLabelUsage(projectId),
]

export const labelChanges = {
  labelCreated: ({ projectId }: InProject) => [
    labelKeys.projectLabels(projectId),
    fileKeys.projectFiles(projectId),
    noteKeys.kanban(projectId),
  ],
  /** Edited or reordered. */
  labelsChanged: ({ projectId }: InProject) => shownLabels(projectId),
  // Both groups contain the board's key. The repetition is harmless, because refreshAfter passes
  // over the cache once.
  labelDeleted: ({ projectId }: InProject) => [
    ...shownLabels(projectId),
    ...noteLists(projectId),
    trashKeys.trash(projectId),
  ],
  entityLabelsChanged: (change: OfLabelled) => [
    ...labelsOfEntity(change),
    noteKeys.kanban(change.projectId),
  ],
  /** The mutation patches the board itself from its answer. */
  kanbanCardMoved: labelsOfEntity,
  kanbanChangeFailed: ({ projectId }: InProject) => [noteKeys.kanban(projectId)],
} satisfies ChangeRows
