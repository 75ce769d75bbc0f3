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
    // An event is newer than the response to an earlier request.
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

/** Loading changes reloads the page, which clears the undo history and would close a half filled-in dialog. */
const isPageLeft = () =>
  (document.hidden || !document.hasFocus()) &&
  !isWorkUnderWay() &&
  !document.querySelector(':is([role="dialog"], [role="alertdialog"]):not(.toast)')

/** Shorter absences are for looking something up in another window. */
const REAL_PAUSE_MS = 5 * 60_000
const CHECK_MS = 5_000

let leftAt = Date.now()
const noteLeaving = () => {
  leftAt = Date.now()
}
window.addEventListener('blur', noteLeaving)

/** Loads another computer's changes automatically once the writer has been away for a while. */
export function PreparedSnapshotAdopter() {
  const isReady = useSyncStatus(loadsByItself) ?? false
  useEffect(() => {
    if (!isReady) return
    const check = async () => {
      if (!isPageLeft() || Date.now() - leftAt < REAL_PAUSE_MS) return
      // After a failure, wait as long again.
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
        onClose={() => setDialog(now => now && { ...now, open: false })}
        onClosed={() => setDialog(null)}
      />
    </Suspense>
  )
}
