/*
 * Shows how sync is doing and the buttons that fit the moment. The sync status, together with the
 * publishing and restore flags, is reduced to one state, which supplies a title and a detail.
 * Without a state, the idle facts take the title's place.
 */
import { connectivityAction, syncStateFromStatus } from '@pages/features/sync/connectivity-state'
import { describeSyncState } from '@pages/features/sync/connectivity-texts'
import { useOpenSyncChooseDialog } from '@pages/features/sync/sync-choice'
import { usePublishingShown } from '@pages/features/sync/use-publishing-shown'
import { useLoadPreparedChanges, useSyncNow } from '@pages/foundation/data/sync/sync-actions'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyncStatus } from '@shared/sync/sync-status'
import { type StatusAction, StatusFactsLine } from '../status/status-facts-line'
import { idleSyncFacts } from './sync-setting-texts'

export function SyncStatusBlock({ status }: { status: SyncStatus }) {
  const { t } = useTranslation()
  const isPublishing = usePublishingShown()
  // An installed restore that is still recorded in the status counts as unseen.
  const hasUnseenRestore = status.pull.installedRestore !== null
  const state = syncStateFromStatus(status, { isPublishing, hasUnseenRestore })
  const { title, detail } = describeSyncState(t, state, status)
  // The action is worked out even without a state, with 'idle' standing in, so the choose button
  // doesn't depend on the title shown.
  const actions = useStatusActions(connectivityAction(state ?? 'idle', status) === 'choose')
  return (
    <div data-testid="sync-setting-status" className="mt-1 grid gap-1">
      <StatusFactsLine facts={state ? [title] : idleSyncFacts(t, status)} actions={actions} />
      {state && !status.workspaceCopy && <p className="text-xs text-foreground">{detail}</p>}
    </div>
  )
}

/**
 * Loading is offered only when a device has prepared changes, and choosing only after a
 * divergence; syncing now is always there, last in the row.
 */
function useStatusActions(hasDiverged: boolean): StatusAction[] {
  const { t } = useTranslation()
  const { device, load, isPending } = useLoadPreparedChanges()
  const choose = useOpenSyncChooseDialog()
  const { label, busy, syncNow } = useSyncNow()
  const actions = [
    device !== null && {
      id: 'load',
      testId: 'sync-load-changes',
      label: t('updates.backups.sync.load', { device }),
      disabled: isPending,
      onClick: load,
    },
    hasDiverged && {
      id: 'choose',
      testId: 'sync-setting-choose-version',
      label: t('footer.sync.action.choose'),
      onClick: choose,
    },
    { id: 'sync-now', testId: 'sync-setting-sync-now', label, disabled: busy, onClick: syncNow },
  ]
  // Conditions that don't hold leave false in the list, which must go before the buttons are
  // drawn.
  return actions.filter(action => action !== false)
}
