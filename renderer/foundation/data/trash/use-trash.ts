/*
 * Reads the trash of a project, and restores its items or removes them for good through
 * window.api. Both kinds of change end in refreshAfter, which learns what happened to which items,
 * so callers leave the cache alone. Restores go through restoreItems, one by one, while both
 * permanent deletions share purge, which works inside betweenSaves and also reports the documents
 * that changed. The plain functions take a QueryClient, so they also work outside components.
 */
import {
  type QueryClient,
  queryOptions,
  skipToken,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query'
import type { Rewrite } from '../changes/link-changes'
import { refreshAfter } from '../changes/refresh-after'
import { betweenSaves } from '../documents/between-saves'
import type { WindowApi } from '../window-api'
import { trashKeys } from './trash-keys'

export type DeletedItem = Awaited<ReturnType<WindowApi['getDeletedItems']>>[number]

type Restoration = Awaited<ReturnType<WindowApi['restoreDeletedItem']>>

/** Why no page would show a note. */
export type MissingPlace = NonNullable<Restoration['missing']>

type ProjectId = number | null

export const deletedItemsQuery = (projectId: ProjectId) =>
  queryOptions({
    queryKey: trashKeys.trash(projectId),
    // Callers that fetch with these options directly don't pass the enabled check of
    // useDeletedItems, so an id of null or 0 is refused here as well.
    queryFn: () => {
      if (!projectId) throw new Error('No project selected')
      return window.api.getDeletedItems(projectId)
    },
    staleTime: 30_000,
  })

export const useDeletedItems = (projectId: ProjectId) =>
  useQuery({ ...deletedItemsQuery(projectId), enabled: Boolean(projectId) })

type ItemReference = Pick<DeletedItem, 'id' | 'type'>

/**
 * Picks out the two fields, because a caller may pass a whole DeletedItem and the rest need not be
 * sent.
 */
const toReference = ({ id, type }: ItemReference) => ({ id, entityType: type })

/** One after the other, up to the first that fails. What shows them is refreshed once, at the end. */
export async function restoreItems(
  client: QueryClient,
  projectId: ProjectId,
  items: readonly ItemReference[],
): Promise<readonly Restoration[]> {
  const restored: Restoration[] = []
  try {
    // Awaited in turn, so a folder listed first is back before its segments are asked for.
    for (const item of items) {
      restored.push(await window.api.restoreDeletedItem(toReference(item)))
    }
    return restored
  } finally {
    // Runs after a failure too: if the second of three items fails, the first has already left the
    // trash and has to be shown in its place, although the caller gets only the error.
    await refreshAfter(client, 'trashItemsRestored', { projectId, items })
  }
}

export function useRestoreDeletedItems(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (items: readonly ItemReference[]) => restoreItems(client, projectId, items),
  })
}

/** What would go with an item. Read anew for each question. */
export const usePermanentDeletion = (item: ItemReference | null) =>
  useQuery({
    queryKey: trashKeys.permanentDeletion(item?.type, item?.id),
    queryFn: item ? () => window.api.getPermanentDeletion(toReference(item)) : skipToken,
    gcTime: 0,
    staleTime: 0,
  })

/**
 * This request answers with the changed documents alone, so they are wrapped to fit purge, and a
 * failure can only arrive as a rejection.
 */
export function usePermanentlyDeleteItem(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (item: ItemReference) =>
      purge(client, projectId, [item], async () => ({
        changedDocuments: await window.api.permanentlyDeleteItem(toReference(item)),
      })),
  })
}

/** Deletes all these items of the trash, and the notes that only they showed. */
export function useEmptyTrash(projectId: ProjectId) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (items: readonly ItemReference[]) =>
      purge(client, projectId, items, () => window.api.emptyTrash(items.map(toReference))),
  })
}

/**
 * The refresh comes before the throw, because a request may report a failure after it has deleted
 * some of the items, and those must leave the caches. If remove itself rejects, nothing is
 * refreshed.
 */
const purge = (
  client: QueryClient,
  projectId: ProjectId,
  items: readonly ItemReference[],
  remove: () => Promise<Pick<Rewrite, 'changedDocuments'> & { readonly failure?: string }>,
) =>
  betweenSaves(async () => {
    const { changedDocuments, failure } = await remove()
    await refreshAfter(client, 'trashItemsPurged', { projectId, items, changedDocuments })
    if (failure) throw new Error(failure)
  })
