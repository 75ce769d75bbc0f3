import { syncChooseDialogAtom } from '@pages/features/sync/sync-choice'
import { adoptPreparedChanges } from '@pages/foundation/data/sync/sync-actions'
import {
  loadsByItself,
  storeSyncStatus,
  useSyncStatus,
} from '@pages/foundation/data/sync/sync-status'
import { onDemand } from '@pages/foundation/kit/on-demand'
import { useQueryClient } from '@tanstack/react-query'
import { useAtom } from 'jotai'
import { Suspense, useEffect } from 'react'

export function SyncStatusListener() {
  const client = useQueryClient()
  useEffect(() => {
    // A push is newer than the answer that was asked for before it.
    let isOutdated = false
    const unsubscribe = window.api.onSyncStatus(status => {
      isOutdated = true
      storeSyncStatus(client, status)
    })
    window.api.getSyncStatus().then(
      status => isOutdated || storeSyncStatus(client, status),
      error => console.warn('Could not read sync status', error),
    )
    return () => {
      isOutdated = true
      unsubscribe()
    }
  }, [client])
  return null
}

/** A load reloads the page, which would also empty a dialog that the writer left half filled in. */
const isWriterAway = () =>
  (document.hidden || !document.hasFocus()) &&
  !document.querySelector(':is([role="dialog"], [role="alertdialog"]):not(.toast)')

/** Tab leads from the last button to the first by way of the window's frame, and the page is left for a moment. */
const AWAY_MS = 1000

/** Loads another computer's changes by itself while the writer is not looking. */
export function PreparedSnapshotAdopter() {
  const isReady = useSyncStatus(loadsByItself) ?? false
  useEffect(() => {
    if (!isReady) return
    let isAdopting = false
    let timer: ReturnType<typeof setTimeout> | undefined
    const check = async () => {
      if (isAdopting || !isWriterAway()) return
      isAdopting = true
      // After a failure, the Load action and the next blur are left.
      await adoptPreparedChanges(isWriterAway).catch(() => {})
      isAdopting = false
    }
    const checkSoon = () => {
      clearTimeout(timer)
      timer = setTimeout(check, AWAY_MS)
    }
    const listening = new AbortController()
    document.addEventListener('visibilitychange', checkSoon, listening)
    window.addEventListener('blur', checkSoon, listening)
    checkSoon()
    return () => {
      clearTimeout(timer)
      listening.abort()
    }
  }, [isReady])
  return null
}

const SyncChooseDialog = onDemand(
  () => import('@pages/features/sync/sync-choose-dialog'),
  module => module.SyncChooseDialog,
)

export function SyncChooseDialogHost() {
  const [dialog, setDialog] = useAtom(syncChooseDialogAtom)
  if (!dialog) return null
  return (
    <Suspense>
      <SyncChooseDialog
        {...dialog}
        onClose={() => setDialog({ ...dialog, open: false })}
        onClosed={() => setDialog(null)}
      />
    </Suspense>
  )
}
