/*
 * Wraps the writes to a manuscript's entries as React Query mutations that end in refreshAfter.
 * Creating, updating and deleting share one helper, which refreshes on success and tells whether
 * segments are concerned. Reordering instead changes the cached record first, restores it on an
 * error, and refreshes in both cases.
 */
import type { ManuscriptDetail } from '@shared/manuscript/records'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { touches } from '../changes/change-rows'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { type EntryOrder, withEntryOrder } from './entry-order'
import { manuscriptKeys } from './manuscript-keys'
import type { OwnedManuscript } from './manuscripts'

export type NewEntry = Omit<Parameters<WindowApi['createManuscriptEntry']>[0], 'manuscript_id'>
type EntryMove = { readonly order: EntryOrder; readonly movedId: number }
type EntryUpdate = Parameters<WindowApi['updateManuscriptEntry']>[1] & { readonly entryId: number }

/**
 * The same change goes to send and, after success, to changesSegments, so the latter can judge
 * only by what the caller passed in.
 */
function useEntryChange<Change, Answer>(
  id: number,
  send: (change: Change) => Promise<Answer>,
  changesSegments: (change: Change) => boolean,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: send,
    onSuccess: (_, change) =>
      refreshAfter(client, 'manuscriptEntriesChanged', {
        id,
        hasOtherSegments: changesSegments(change),
      }),
  })
}

export const useCreateManuscriptEntry = (id: number) =>
  useEntryChange(
    id,
    (entry: NewEntry) => window.api.createManuscriptEntry({ ...entry, manuscript_id: id }),
    entry => Boolean(entry.segment_id),
  )

/**
 * entryId is split off before sending, but the check for segment_id and entry_type sees the whole
 * change.
 */
export const useUpdateManuscriptEntry = (id: number) =>
  useEntryChange(
    id,
    ({ entryId, ...update }: EntryUpdate) => window.api.updateManuscriptEntry(entryId, update),
    update => touches(update, 'segment_id', 'entry_type'),
  )

/**
 * Only an id is known here, not whether the entry had a segment, so segments are reported as
 * changed each time.
 */
export const useDeleteManuscriptEntry = (id: number) =>
  useEntryChange(
    id,
    (entryId: number) => window.api.deleteManuscriptEntry(entryId),
    () => true,
  )

/** The new order is seen at once, and taken back when it could not be stored. */
export function useReorderManuscriptEntries(id: number) {
  const client = useQueryClient()
  const queryKey = manuscriptKeys.manuscript(id)
  return useMutation({
    mutationFn: ({ order, movedId }: EntryMove) =>
      window.api.reorderManuscriptEntries(id, [...order], movedId),
    onMutate: async ({ order }) => {
      // A read still under way could otherwise finish after the next lines and put the old order
      // back.
      await client.cancelQueries({ queryKey })
      const before = client.getQueryData<ManuscriptDetail | null>(queryKey)
      if (before) client.setQueryData(queryKey, withEntryOrder(before, order))
      return before
    },
    // When nothing was cached, before is undefined, and setQueryData then leaves the cache alone.
    onError: (_error, _order, before) => client.setQueryData(queryKey, before),
    onSettled: () => refreshAfter(client, 'manuscriptEntriesChanged', { id }),
  })
}

export function useCreateTableOfContents({ id, project_id: projectId }: OwnedManuscript) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.createTableOfContents(id),
    onSuccess: () => refreshAfter(client, 'tableOfContentsCreated', { projectId, id }),
  })
}
