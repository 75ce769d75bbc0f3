/*
 * Reads notes by id, project or owner, and creates, deletes, flags and reorders them. Flags and
 * order are shown in the cache before the main process answers, and a failure reverts just what
 * that change touched. A deletion edits the cached lists after it has succeeded. Successful writes
 * end in `refreshAfter`, which some mutations await, so that they stay pending until it is done,
 * and others don't.
 */
import { deriveNoteLabel } from '@shared/content/note-label'
import type { DocumentOwner } from '@shared/documents/document-owner'
import type { AppNote } from '@shared/planning/note-record'
import { putFirst } from '@shared/utils/put-first'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useMemo } from 'react'
import { reportFailure } from '../../kit/popups/report-failure'
import { refreshAfter } from '../changes/refresh-after'
import { useMentionNames } from '../mentions/current-names'
import type { WindowApi } from '../window-api'
import { patchCachedNote } from './note-cache'
import { noteKeys } from './note-keys'

export const useNote = (id: number, { enabled = true } = {}) =>
  useQuery({ queryKey: noteKeys.note(id), queryFn: () => window.api.getNoteById(id), enabled })

export const useProjectNotes = (projectId: number, { enabled = true } = {}) =>
  useQuery({
    queryKey: noteKeys.notes('project', projectId),
    queryFn: () => window.api.getNotesByProject(projectId),
    enabled,
  })

/** The same, each by what it is called today. */
export function useNamedNotes(projectId: number) {
  const names = useMentionNames(projectId)
  const { data, error, isPending, refetch } = useProjectNotes(projectId)
  // Stays undefined until the notes are loaded. The labels are derived again when the notes or the
  // mentioned names change.
  const notes = useMemo(
    () => data?.map(({ id, content }) => ({ id, name: deriveNoteLabel(content, names, id) })),
    [data, names],
  )
  return { data: notes, error, isPending, refetch }
}

export const useEntityNotes = ({ type, id }: DocumentOwner) =>
  useQuery({
    queryKey: noteKeys.notes(type, id),
    queryFn: () => window.api.getNotesByEntity(type, id),
  })

type NewNote = {
  readonly content: Parameters<WindowApi['createNote']>[1]
  /** What the note is attached to. */
  readonly entity?: DocumentOwner
}

export function useCreateNote(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async ({ content, entity }: NewNote) => {
      const note = await window.api.createNote(projectId, content)
      // Has to follow the creation, which supplies the id. Without an entity the note is just
      // created in the project.
      if (entity) await window.api.linkNoteToEntity(note.id, entity.type, entity.id)
      return note
    },
    onSuccess: () => void refreshAfter(client, 'noteCreated', { projectId }),
  })
}

/** Moves a note to the trash. */
export function useDeleteNote(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (id: number) => window.api.deleteNote(id),
    onSuccess: async (_deleted, id) => {
      // removed at once: until the lists are refetched, the next words would be typed into its card
      client.setQueriesData<AppNote[]>({ queryKey: noteKeys.notes() }, notes =>
        notes?.filter(note => note.id !== id),
      )
      await refreshAfter(client, 'noteDeleted', { projectId })
    },
  })
}

type NoteFlags = Pick<AppNote, 'completed' | 'color'>

/** Changes `completed` or `color` at once. Text is saved by `editNoteContent`. */
export function useUpdateNote({ id, completed, color }: NoteFlags & Pick<AppNote, 'id'>) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (update: Partial<NoteFlags>) => window.api.updateNote(id, update),
    onMutate: update => {
      patchCachedNote(client, id, update)
      // These are the values of the last render, from before the patch. An update `{ completed:
      // true }` on an open note returns `{ completed: false }`, and `onError` patches that back.
      // Just one field is returned, so an update should carry one flag at a time.
      return 'color' in update ? { color } : { completed }
    },
    // Only restores this field: a snapshot of the caches would also undo text saved meanwhile.
    onError: (_error, _update, previous) => previous && patchCachedNote(client, id, previous),
    onSuccess: saved => {
      // Takes just the two flags from the answer, because its text may be older than what was
      // typed since.
      patchCachedNote(client, id, { completed: saved.completed, color: saved.color })
      void refreshAfter(client, 'noteUpdated')
    },
  })
}

export function useReorderNotes(projectId: number) {
  const client = useQueryClient()
  const lists = { queryKey: noteKeys.notes() }
  return useMutation({
    mutationFn: (ids: readonly number[]) => window.api.reorderNotes(projectId, ids),
    onMutate: async ids => {
      // A read that is still under way could otherwise bring back the old order after the new one
      // is shown.
      await client.cancelQueries(lists)
      const previous = client.getQueriesData<AppNote[]>(lists)
      // Applies to every cached list of notes, whoever owns it; entries without data are left as
      // they are.
      client.setQueriesData<AppNote[]>(lists, notes => notes && putFirst(notes, ids, idOf))
      return previous
    },
    // Only restores the order, for the same reason.
    onError: (error, _ids, previous = []) => {
      // Sorts the present notes by their former ids instead of putting the old lists back, so
      // edits made meanwhile survive. If the ids were 1, 2, 3 before, those three are put first in
      // that order again.
      for (const [key, before = []] of previous) {
        client.setQueryData<AppNote[]>(key, now => now && putFirst(now, before.map(idOf), idOf))
      }
      reportFailure(error)
    },
    onSuccess: () => refreshAfter(client, 'notesReordered', { projectId }),
  })
}

const idOf = ({ id }: AppNote) => id
