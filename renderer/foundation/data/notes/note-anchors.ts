/*
 * Reads the anchors that tie notes to passages of a document, and adds or removes such notes. The
 * anchors are cached per project, document type and document id. Creating a note takes three calls
 * in a row, after which the new anchor is put into that cached list by hand. Each write then
 * reports its kind of change to `refreshAfter`.
 */
import { emptyDocument } from '@shared/content/rich-content'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { NoteEditorAnchor } from '@shared/planning/note-record'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { noteKeys } from './note-keys'

export const useNoteEditorAnchors = (projectId: number, { type, id }: DocumentOwner) =>
  useQuery({
    queryKey: noteKeys.noteEditorAnchors(projectId, type, id),
    queryFn: () => window.api.getNoteEditorAnchors(projectId, type, id),
  })

/** Creates an empty note that is attached to a document and anchored in one of its blocks. */
export function useCreateAnchoredNote(projectId: number, owner: DocumentOwner) {
  const client = useQueryClient()
  const place = { projectId, ownerType: owner.type, ownerId: owner.id, anchorType: 'selection' }
  return useMutation({
    mutationFn: async (passage: { readonly blockId: string; readonly selectedText: string }) => {
      // The order is fixed: the link and the anchor both need the id that `createNote` returns.
      const { id: noteId } = await window.api.createNote(projectId, emptyDocument)
      await window.api.linkNoteToEntity(noteId, owner.type, owner.id)
      return window.api.createNoteEditorAnchor({ ...place, ...passage, noteId })
    },
    onSuccess: anchor => {
      // The new anchor is appended without waiting for a read. If no list is cached yet, it starts
      // from an empty one.
      client.setQueryData<NoteEditorAnchor[]>(
        noteKeys.noteEditorAnchors(projectId, owner.type, owner.id),
        (anchors = []) => [...anchors, anchor],
      )
      // Not awaited, so the mutation resolves with the anchor while the refresh still runs.
      void refreshAfter(client, 'noteCreated', { projectId })
    },
  })
}

/** Takes back a note that was never written; it does not stay in the trash. */
export function useDiscardNote(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (id: number) => window.api.discardNote(id),
    onSuccess: () => refreshAfter(client, 'noteDeleted', { projectId }),
  })
}

export function useDeleteNoteEditorAnchor() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ id }: NoteEditorAnchor) => window.api.deleteNoteEditorAnchor(id),
    // Both ids come from the anchor that was passed in, since the answer to the deletion isn't
    // used.
    onSuccess: (_, { project_id, note_id }) =>
      refreshAfter(client, 'noteAnchorsChanged', { projectId: project_id, id: note_id }),
  })
}
