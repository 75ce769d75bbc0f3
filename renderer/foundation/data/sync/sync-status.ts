import type { SyncStatus } from '@shared/sync/sync-status'
import { type QueryClient, skipToken, useQuery } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { syncKeys } from './sync-keys'

/** A part of the status that the main process pushes; undefined until the first one has arrived. */
export const useSyncStatus = <Part = SyncStatus>(select?: (status: SyncStatus) => Part) =>
  useQuery<SyncStatus, Error, Part>({
    queryKey: syncKeys.syncStatus(),
    queryFn: skipToken,
    gcTime: Number.POSITIVE_INFINITY,
    select,
  }).data

export function storeSyncStatus(client: QueryClient, status: SyncStatus): void {
  const key = syncKeys.syncStatus()
  const before = client.getQueryData<SyncStatus>(key)
  client.setQueryData(key, status)
  if (before && snapshotTimes(before) !== snapshotTimes(status)) {
    void refreshAfter(client, 'syncFolderChanged')
  }
}

/** Differs once any computer has published, or this one has pulled. */
const snapshotTimes = ({ publish, pull }: SyncStatus) =>
  [
    publish.lastPublishedAt,
    pull.lastAdoptedAt,
    ...pull.devices.map(({ lastPublishedAt }) => lastPublishedAt),
  ].join()

export const syncProblem = ({ pull, publish }: SyncStatus) => pull.problem ?? publish.problem

/** Whether something carries the sync folder to other computers, be it a known cloud client or not. */
export const reachesOtherComputers = ({ enabled, pull }: SyncStatus) =>
  enabled && pull.devices.length > 0

/** An update needs no decision. */
export const attentionTitleKey = ({ pull: { waiting } }: SyncStatus) =>
  waiting?.reason === 'needs-update' ? 'footer.sync.updateTitle' : 'footer.sync.attentionTitle'

/** Whether sync waits for an answer of the writer. */
export const needsAnswer = ({ pull: { waiting, workspaces }, workspaceCopy }: SyncStatus) =>
  (waiting !== null && waiting.reason !== 'ready') ||
  workspaceCopy !== null ||
  workspaces.length > 1

/** Whether changes can be loaded without asking. If the writer has chosen this computer's version, they wait. */
export const loadsByItself = ({ pull: { waiting } }: SyncStatus) =>
  waiting?.reason === 'ready' && !waiting.chosen

/** The computer whose changes wait to be loaded. */
export const readyDevice = ({ pull: { waiting } }: SyncStatus) =>
  waiting?.reason === 'ready' ? waiting.device : null
