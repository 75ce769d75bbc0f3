/*
 * Reads manuscripts through window.api into the React Query cache and wraps the writes to them as
 * mutations. Each read is held back until it has a usable id. Each write calls refreshAfter on
 * success with the name of what happened and the ids concerned, rather than changing cached data
 * itself.
 */
import type { CoverPlacement } from '@shared/manuscript/cover'
import type { ManuscriptRow } from '@shared/manuscript/records'
import { keepPreviousData, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { manuscriptKeys } from './manuscript-keys'

export type ManuscriptUpdate = Parameters<WindowApi['updateManuscript']>[1]
export type OwnedManuscript = Pick<ManuscriptRow, 'id' | 'project_id'>

export const useManuscripts = (projectId: Id) =>
  useQuery({
    queryKey: manuscriptKeys.manuscripts(projectId),
    // The assertion relies on enabled below, which keeps the query from running by itself while
    // the id is missing or 0.
    queryFn: () => window.api.getManuscripts(projectId!),
    enabled: Boolean(projectId),
  })

/**
 * Shared by the two hooks below, so that both read one cache entry. Reordering entries patches the
 * record under this same key.
 */
const manuscriptQuery = (id: Id) => ({
  queryKey: manuscriptKeys.manuscript(id),
  queryFn: () => window.api.getManuscriptById(id!),
  enabled: Boolean(id),
})

/** Null once the manuscript is gone. */
export const useManuscript = (id: Id) => useQuery(manuscriptQuery(id))

/** The previous manuscript until another one is read, so that the menu that chose it keeps the focus. */
export const useManuscriptOfPanel = (id: Id) =>
  useQuery({ ...manuscriptQuery(id), placeholderData: keepPreviousData })

export const useManuscriptContent = (id: number) =>
  useQuery({
    queryKey: manuscriptKeys.manuscriptContent(id),
    queryFn: () => window.api.getManuscriptContent(id),
    enabled: id > 0,
  })

export function useCreateManuscript(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (name: string) => window.api.createManuscript(projectId, name, ''),
    onSuccess: () => refreshAfter(client, 'manuscriptCreated', { projectId }),
  })
}

export function useUpdateManuscript({ id, project_id: projectId }: OwnedManuscript) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (update: ManuscriptUpdate) => window.api.updateManuscript(id, update),
    // The update is passed along too, so the refresh can depend on which fields were written.
    onSuccess: (_, update) => refreshAfter(client, 'manuscriptUpdated', { projectId, id, update }),
  })
}

/**
 * Takes no manuscript up front: each call of mutate names its own, so one hook can serve a whole
 * list.
 */
export function useDeleteManuscript() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ id }: OwnedManuscript) => window.api.deleteManuscript(id),
    onSuccess: (_, { id, project_id: projectId }) =>
      refreshAfter(client, 'manuscriptDeleted', { projectId, id }),
  })
}

/** Another image (null for none), or another placement of the one it has. */
export function useChangeManuscriptCover(id: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: async (change: { readonly imageId: number | null } | CoverPlacement) => {
      // The two kinds of change are told apart by the presence of imageId, so a CoverPlacement
      // must never have that field. This test must come first: { imageId: null } clears the cover,
      // { imageId: 7 } sets image 7, and anything else is stored as a placement.
      if (!('imageId' in change)) await window.api.updateManuscriptCoverPlacement(id, change)
      else if (change.imageId === null) await window.api.clearManuscriptCover(id)
      else await window.api.setManuscriptCover(id, { imageId: change.imageId })
    },
    onSuccess: () => refreshAfter(client, 'manuscriptCoverChanged', { id }),
  })
}
