/*
 * Keeps the updater's status current in the query cache, and offers the update actions and the
 * changelog. An event changes the cached status at once through statusAfterEvent, while queries
 * fill it at first and cover what events don't tell. The actions are mutations that show a toast
 * when they fail; they don't write the status themselves, but leave it to the events and queries.
 */
import {
  statusAfterEvent,
  type UpdaterEventKind,
  type UpdaterEventPayloads,
  type UpdateStatus,
} from '@shared/updates/update-status'
import { messageOf } from '@shared/utils/message-of'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { toast } from '../../kit/popups/toast'
import type { PlainTextKey } from '../../texts/text-keys'
import { translate } from '../../texts/translate'
import { updateKeys } from './update-keys'

/** Subscribes to the updater's events while mounted. Refetches on mount, since events may have been missed. */
export function useUpdateStatus() {
  useUpdateEvents()
  return useQuery({
    queryKey: updateKeys.status(),
    queryFn: () => window.api.getUpdateStatus(),
    refetchOnMount: 'always',
    // there is no event for a failed automatic check
    refetchInterval: ({ state }) => state.data?.isChecking && 1000,
  })
}

function useUpdateEvents(): void {
  const client = useQueryClient()
  useEffect(() => {
    const filter = { queryKey: updateKeys.status(), exact: true }
    const follow = <Kind extends UpdaterEventKind>(kind: Kind) =>
      window.api.onUpdaterEvent(kind, async (payload: UpdaterEventPayloads[Kind]) => {
        // Both are read before the cache is written. With a status cached and no fetch under way,
        // the event's change is enough; in the other cases the status is read anew.
        const status = client.getQueryData<UpdateStatus>(filter.queryKey)
        const wasReading = client.isFetching(filter) > 0
        if (status)
          client.setQueryData(filter.queryKey, { ...status, ...statusAfterEvent[kind](payload) })
        // Cancelling with revert left on would put back the status from before the fetch and lose
        // the change just written.
        if (status && !wasReading) return
        // a fetch that began before the event would overwrite it
        await client.cancelQueries(filter, { revert: false })
        await client.refetchQueries(filter)
      })
    // The kinds come from statusAfterEvent, so one that is added there is followed without a
    // change here.
    const subscriptions = (Object.keys(statusAfterEvent) as UpdaterEventKind[]).map(follow)
    return () => {
      for (const unsubscribe of subscriptions) unsubscribe()
    }
  }, [client])
}

/**
 * The failure is passed as a key and translated only when the toast is shown; the error's own
 * message goes below it.
 */
function useUpdateAction(request: () => Promise<unknown>, failure: PlainTextKey) {
  return useMutation({
    mutationFn: request,
    onError: error => toast.error(translate(failure), { description: messageOf(error) }),
  })
}

/** The status keeps the reason for a check that failed. */
const useUpdateCheck = () =>
  useMutation({
    mutationFn: () => window.api.checkForUpdates(),
    onError: () => toast.error(translate('updates.toast.failedCheck')),
  })

export function useUpdateActions() {
  const check = useUpdateCheck()
  const download = useUpdateAction(
    () => window.api.downloadUpdate(),
    'updates.toast.failedDownload',
  )
  const install = useUpdateAction(() => window.api.installUpdate(), 'updates.toast.failedInstall')
  // One flag covers all three requests, so a running download request also makes the check and the
  // installation count as busy.
  return {
    busy: check.isPending || download.isPending || install.isPending,
    // Wrapped, so that a click event passed to one of these doesn't reach mutate as its variables.
    checkForUpdates: () => check.mutate(),
    downloadUpdate: () => download.mutate(),
    installUpdate: () => install.mutate(),
  }
}

/**
 * Never goes stale, so the entries are fetched once and reused for as long as they stay in the
 * cache.
 */
export const useChangelogEntries = () =>
  useQuery({
    queryKey: updateKeys.changelog(),
    queryFn: () => window.api.getChangelogEntries(),
    staleTime: Number.POSITIVE_INFINITY,
  })
