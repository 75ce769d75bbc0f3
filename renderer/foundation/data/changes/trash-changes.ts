/*
 * Tells which cached queries go stale when items come back from the trash or are removed from it
 * for good. A restore refreshes the book and the concepts whatever the items are, and adds labels
 * and notes according to their types. A purge also gets the documents whose texts were rewritten.
 * Both rows use `pagesOf` for the open documents among the items.
 */
import { conceptKeys } from '../concepts/concept-keys'
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { labelKeys } from '../labels/label-keys'
import { linkKeys } from '../links/link-keys'
import { noteKeys } from '../notes/note-keys'
import { projectKeys } from '../projects/project-keys'
import { relationshipKeys } from '../relationships/relationship-keys'
import { statsKeys } from '../stats/stats-keys'
import { trashKeys } from '../trash/trash-keys'
import { type ChangeRows, type InProject, when } from './change-rows'
import { shownLabels } from './label-changes'
import { type Rewrite, rewrittenTexts } from './link-changes'
import { noteLists } from './note-changes'
import {
  attributeDates,
  bookContents,
  conceptsOfWorld,
  textAnalysis,
  writingProgress,
} from './stale-groups'

/**
 * `type` is a plain string, so the compiler doesn't catch a misspelt type name in the comparisons
 * below.
 */
type FromTrash = InProject & {
  readonly items: readonly { readonly type: string; readonly id: number }[]
}

/**
 * The groups overlap, so one key may be listed more than once in a row.
 */
export const trashChanges = {
  trashItemsRestored: ({ projectId, items }: FromTrash) => [
    ...bookContents(projectId),
    ...when(hasType(items, 'label'), shownLabels(projectId)),
    // the notes that went with a tag come back with it
    ...when(hasType(items, 'note') || hasType(items, 'label'), [
      ...noteLists(projectId),
      noteKeys.note(),
    ]),
    ...pagesOf(items),
    trashKeys.trash(projectId),
    projectKeys.project(projectId),
    projectKeys.projectData(projectId),
    fileKeys.projectFileLists(projectId),
    fileKeys.projectFolders(projectId),
    ...conceptsOfWorld(projectId),
    relationshipKeys.relationshipTypes(),
  ],
  /** Texts that mentioned what is gone have its name now. */
  trashItemsPurged: ({ projectId, items, changedDocuments }: Rewrite & FromTrash) => [
    ...pagesOf(items),
    ...rewrittenTexts({ projectId, changedDocuments }),
    ...textAnalysis(projectId),
    // the days of a text that is gone for good count again
    ...writingProgress(projectId),
    ...attributeDates(),
    ...noteLists(projectId),
    documentKeys.entityDisplay(projectId),
    documentKeys.projectEditorRecoveries(projectId),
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

/**
 * One matching item is enough; an empty list gives false.
 */
const hasType = (items: FromTrash['items'], type: string) => items.some(item => item.type === type)

/**
 * Only segments and concepts have a document key. Other types yield an empty array, which
 * `flatMap` drops: segment 4 and label 2 together give just the key of segment 4.
 */
const pagesOf = (items: FromTrash['items']) =>
  items.flatMap(({ type, id }) =>
    type === 'segment' || type === 'concept' ? [documentKeys.document({ type, id })] : [],
  )
