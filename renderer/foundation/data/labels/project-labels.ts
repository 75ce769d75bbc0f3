/*
 * Reads the tags of a project with their usage counts, and creates, updates, deletes and reorders
 * them. The list never goes stale by age, so each mutation here has to announce its change through
 * `refreshAfter`. Only reordering shows its result before the answer arrives.
 */
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { LabelRecord } from '@shared/labels/label-record'
import { putFirst } from '@shared/utils/put-first'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { labelKeys } from './label-keys'

type NewLabel = Parameters<WindowApi['createLabel']>[0]
export type LabelUpdate = Parameters<WindowApi['updateLabel']>[1] & { readonly id: number }

/** All tags of a project in its order. Pickers and filters narrow them by scope themselves. */
export const useProjectLabels = (projectId: Id) =>
  useQuery({
    queryKey: labelKeys.projectLabels(projectId),
    queryFn: () => window.api.getProjectLabels(projectId!),
    enabled: Boolean(projectId),
    // Every card and row menu asks for the list; each change of it says so.
    staleTime: Number.POSITIVE_INFINITY,
  })

/** How many entities carry each tag, by its id. */
export const useProjectLabelUsage = (projectId: number) =>
  useQuery({
    queryKey: labelKeys.projectLabelUsage(projectId),
    queryFn: () => window.api.getProjectLabelUsage(projectId),
    // Turned into a map for the reader; the cache keeps the rows. A tag without a row gives
    // undefined, not 0.
    select: rows => new Map(rows.map(row => [row.label_id, row.usage_count])),
  })

export function useCreateLabel() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (label: NewLabel) => window.api.createLabel(label),
    onSuccess: (_, { projectId }) => refreshAfter(client, 'labelCreated', { projectId }),
  })
}

/**
 * Told apart by the error's message alone, so this pattern must change along with that wording.
 */
export const getCreateLabelErrorKey = ({ message }: Error) =>
  /tag with this name already exists/i.test(message) ? 'tags.duplicateName' : 'tags.failedCreate'

/** An answer with `ok` false is a scope conflict: nothing was written. */
export function useUpdateLabel(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: ({ id, ...update }: LabelUpdate) => window.api.updateLabel(id, update),
    // An update can send notes to the trash. With a count of 2 the writer is told so and the
    // refresh is that of a deleted tag; with 0 it is the lighter 'labelsChanged'. When `ok` is
    // false, nothing is refreshed.
    onSuccess: ({ ok, trashedNotes: count }) => {
      if (count > 0) toast.success(translate('tags.notesInTrash', { count }))
      return ok && refreshAfter(client, count > 0 ? 'labelDeleted' : 'labelsChanged', { projectId })
    },
  })
}

export function useDeleteLabel(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (id: number) => window.api.deleteLabel(id),
    onSuccess: () => refreshAfter(client, 'labelDeleted', { projectId }),
  })
}

export function useReorderProjectLabels(projectId: number) {
  const client = useQueryClient()
  const queryKey = labelKeys.projectLabels(projectId)
  return useMutation({
    mutationFn: (labelIds: readonly number[]) =>
      window.api.reorderProjectLabels({ projectId, labelIds }),
    onMutate: async labelIds => {
      // Awaited, so that no read under way can overwrite the new order with the old one.
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<LabelRecord[]>(queryKey)
      // Without a cached list this passes undefined, which leaves the cache as it is.
      client.setQueryData(queryKey, previous && putFirst(previous, labelIds, ({ id }) => id))
      // React Query hands this to `onError` as its third argument, which restores the old order.
      return previous
    },
    onError: (_error, _ids, previous) => client.setQueryData(queryKey, previous),
    onSuccess: () => refreshAfter(client, 'labelsChanged', { projectId }),
  })
}
