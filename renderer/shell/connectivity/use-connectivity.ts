/*
 * Combines the sync status, the browser's network flag and the running online requests into one
 * state with its title and detail. A sync state takes precedence, then a missing network, then
 * running requests, and idle remains. The raw parts are returned as well, so the views can show
 * what the single state leaves out.
 */
import {
  type ConnectivityState,
  syncStateFromStatus,
} from '@pages/features/sync/connectivity-state'
import { describeSyncState, type StateText } from '@pages/features/sync/connectivity-texts'
import { usePublishingShown } from '@pages/features/sync/use-publishing-shown'
import { onlineKeys } from '@pages/foundation/data/online/online-keys'
import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { useTranslation } from '@pages/foundation/texts/translate'
import { skipToken, useQuery } from '@tanstack/react-query'
import { useSyncExternalStore } from 'react'

type OnlineRequestKind =
  | 'account'
  | 'update-check'
  | 'update-download'
  | 'update-count'
  | 'music'
  | 'language'
  | 'link-preview'

/**
 * The controller itself is passed as the listener options, which works because it has a `signal`
 * property. One abort then removes both listeners.
 */
function followNetwork(onChange: () => void) {
  const listening = new AbortController()
  for (const event of ['online', 'offline']) addEventListener(event, onChange, listening)
  return () => listening.abort()
}

/**
 * Derived from the hook, so a field added to its result reaches the views' props without a second
 * declaration.
 */
export type Connectivity = ReturnType<typeof useConnectivity>

/** What the program is doing with sync and the network, as one state and its texts. */
export function useConnectivity() {
  const { t } = useTranslation()
  const status = useSyncStatus()
  // Sync that is turned off and a status that hasn't loaded yet both become undefined here.
  const sync = status?.enabled ? status : undefined
  const isPublishing = usePublishingShown()
  const hasNetwork = useSyncExternalStore(followNetwork, () => navigator.onLine)
  // `skipToken` means this query fetches nothing itself: it only watches the cache entry under
  // this key. Until something is there, the list is empty.
  const { data: requests = [] } = useQuery<readonly OnlineRequestKind[]>({
    queryKey: onlineKeys.onlineActivity(),
    queryFn: skipToken,
  })
  // An empty list joins to an empty string, which is what makes `networkState` idle below.
  const activity = requests.map(kind => t(`footer.online.${kind}`)).join(' · ')

  const restore = sync?.pull.installedRestore ?? null
  const hasUnseenRestore = !!restore && !restore.isSeen
  const syncState = syncStateFromStatus(sync, { isPublishing, hasUnseenRestore })
  const networkState = activity ? 'online' : 'idle'
  // Example: with no sync state, no network and one request still listed, the result is 'offline',
  // since the network is tested before the activity.
  const state: ConnectivityState = syncState ?? (hasNetwork ? networkState : 'offline')

  // Uses the final `state`, so the texts match the face. The texts for sync being off are reached
  // only when neither the network nor sync has something to report.
  function describe(): StateText {
    if (state === 'offline') {
      return { title: t('footer.online.offline'), detail: t('footer.online.offlineDetail') }
    }
    if (state === 'online') return { title: t('footer.online.connected'), detail: activity }
    if (sync) return describeSyncState(t, syncState, sync)
    return { title: t('footer.sync.offTitle'), detail: t('footer.sync.offDetail') }
  }

  return {
    ...describe(),
    state,
    /** Undefined while sync is off. */
    sync,
    restore,
    activity,
    isPublishing,
    hasNetwork,
    // Does nothing unless an unseen restore exists, so it can be called on every close.
    markRestoreSeen: () => void (hasUnseenRestore && window.api.markSyncRestoreSeen()),
  }
}
