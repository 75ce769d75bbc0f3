import type { SyncStatus } from '@shared/sync/sync-status'
import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query'
import { syncKeys } from './sync-keys'

/** A part of the status that the main process pushes; undefined until the first one has arrived. */
export const useSyncStatus = <Part = SyncStatus>(select?: (status: SyncStatus) => Part) =>
  useQuery<SyncStatus, Error, Part>({
    queryKey: syncKeys.syncStatus(),
    queryFn: skipToken,
    gcTime: Number.POSITIVE_INFINITY,
    select,
  }).data

export const storeSyncStatus = (client: QueryClient, status: SyncStatus) =>
  void client.setQueryData(syncKeys.syncStatus(), status)

export const syncProblem = ({ pull, publish }: SyncStatus) => pull.problem ?? publish.problem

/** The computer whose changes wait to be loaded. */
export const readyDevice = ({ pull: { waiting } }: SyncStatus) =>
  waiting?.reason === 'ready' ? waiting.device : null
