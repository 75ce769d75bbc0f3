/*
 * Maps note changes to the queries they make stale, and defines the group of queries that list
 * notes, which the concept, label and link changes use as well. Creating, reordering, anchoring or
 * deleting a note refreshes that whole group; updating a note or saving its text refreshes only
 * the segment graph from it.
 */
import { documentKeys } from '../documents/document-keys'
import { fileKeys } from '../files/file-keys'
import { folderKeys } from '../folders/folder-keys'
import type { Id } from '../keys-under'
import { labelKeys } from '../labels/label-keys'
import { noteKeys } from '../notes/note-keys'
import { trashKeys } from '../trash/trash-keys'
import type { ChangeRows, InProject, OfEntity, Stale } from './change-rows'
import { documentLinks } from './stale-groups'

/** Everything that lists notes. */
export const noteLists = (projectId: Id): Stale[] => [
  noteKeys.notes(),
  noteKeys.noteEditorAnchors(projectId),
  noteKeys.kanban(projectId),
  folderKeys.segmentGraph(),
]

export const noteChanges = {
  noteCreated: ({ projectId }: InProject) => [
    ...noteLists(projectId),
    fileKeys.projectFiles(projectId),
    labelKeys.projectLabelUsage(projectId),
  ],
  /** The note itself is patched into the lists and boards. */
  noteUpdated: () => [folderKeys.segmentGraph()],
  noteTextSaved: ({ projectId }: InProject) => [
    ...documentLinks(projectId),
    folderKeys.segmentGraph(),
  ],
  noteSaveSettled: ({ id }: { readonly id: number }) => [
    documentKeys.editorRecovery('entity', 'note', id),
  ],
  notesReordered: ({ projectId }: InProject) => noteLists(projectId),
  // The change has no note id, so the note key is left open and covers every note, including an
  // open page of the deleted one.
  noteDeleted: ({ projectId }: InProject) => [
    ...noteLists(projectId),
    noteKeys.note(),
    ...documentLinks(projectId),
    documentKeys.projectEditorRecoveries(projectId),
    fileKeys.projectFiles(projectId),
    trashKeys.trash(projectId),
  ],
  noteAnchorsChanged: ({ projectId, id }: OfEntity) => [...noteLists(projectId), noteKeys.note(id)],
} satisfies ChangeRows
