/*
 * Pins or unpins the labels of dates, and shows the result in the cached project dates before the
 * request has been answered. The cached list from before the change travels from `onMutate` to
 * `onError`, which puts it back.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/popups/report-failure'
import { refreshAfter } from '../changes/refresh-after'
import { dateKeys } from '../dates/date-keys'
import type { ProjectDateEntry } from './attribute-dates'

type Pinning = { readonly attributeIds: readonly number[]; readonly pinned: boolean }

/** A pinned date keeps its label on a crowded chronology. */
export function useSetTimelineLabelPinned(projectId: number) {
  const client = useQueryClient()
  const queryKey = dateKeys.conceptDates(projectId)
  return useMutation({
    mutationKey: ['setTimelineLabelPinned'],
    mutationFn: ({ attributeIds, pinned }: Pinning) =>
      window.api.setTimelineLabelPinned([...attributeIds], pinned),
    onMutate: async pinning => {
      // A fetch still under way could otherwise land after the change below and overwrite it with
      // the old pinning.
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<readonly ProjectDateEntry[]>(queryKey)
      // With nothing cached, `previous` is undefined and the cache stays empty.
      client.setQueryData(
        queryKey,
        previous?.map(entry => withPinning(entry, pinning)),
      )
      return previous
    },
    onError: (error, _pinning, previous) => {
      client.setQueryData(queryKey, previous)
      reportFailure(error)
    },
    onSettled: () => refreshAfter(client, 'timelineLabelPinned', { projectId }),
  })
}

/**
 * Copies the entry and the sources that match, so the list kept for the rollback is not altered.
 */
const withPinning = (entry: ProjectDateEntry, { attributeIds, pinned }: Pinning) => ({
  ...entry,
  dateSources: entry.dateSources.map(source =>
    attributeIds.includes(source.attributeId) ? { ...source, labelPinned: pinned } : source,
  ),
})
