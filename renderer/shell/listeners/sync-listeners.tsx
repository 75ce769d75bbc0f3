import { syncChooseDialogAtom } from '@pages/features/sync/sync-choice'
import { adoptPreparedChanges } from '@pages/foundation/data/sync/sync-actions'
import {
  loadsByItself,
  storeSyncStatus,
  useSyncStatus,
} from '@pages/foundation/data/sync/sync-status'
import { onDemand } from '@pages/foundation/kit/loading/on-demand'
import { isWorkUnderWay } from '@pages/foundation/saves/work-under-way'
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

/** A load reloads the page: undo starts anew, and a dialog that is half filled in would be gone. */
const isPageLeft = () =>
  (document.hidden || !document.hasFocus()) &&
  !isWorkUnderWay() &&
  !document.querySelector(':is([role="dialog"], [role="alertdialog"]):not(.toast)')

/** Whoever only looks something up in another window comes back sooner. */
const REAL_PAUSE_MS = 5 * 60_000
const CHECK_MS = 5_000

let leftAt = Date.now()
const noteLeaving = () => {
  leftAt = Date.now()
}
window.addEventListener('blur', noteLeaving)

/** Loads another computer's changes by itself once the writer has gone for a while. */
export function PreparedSnapshotAdopter() {
  const isReady = useSyncStatus(loadsByItself) ?? false
  useEffect(() => {
    if (!isReady) return
    const check = async () => {
      if (!isPageLeft() || Date.now() - leftAt < REAL_PAUSE_MS) return
      // After a failure, the next try is as far away.
      noteLeaving()
      await adoptPreparedChanges(isPageLeft).catch(() => {})
    }
    const timer = setInterval(check, CHECK_MS)
    return () => clearInterval(timer)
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
