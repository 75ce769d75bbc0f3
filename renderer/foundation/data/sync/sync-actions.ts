import type { SyncStatus } from '@shared/sync/sync-status'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'
import { toast } from '../../kit/popups/toast'
import { whenTypingPauses } from '../../saves/typing-pause'
import { unsavedTextMessage } from '../../saves/unsaved-text-message'
import {
  waitForEditorSaves,
  whenEditorSavesFlushed,
  withEditorSavesHeld,
} from '../../saves/wait-for-saves'
import { translate, useTranslation } from '../../texts/translate'
import { refreshAfter } from '../changes/refresh-after'
import {
  attentionTitleKey,
  needsAnswer,
  readyDevice,
  storeSyncStatus,
  syncProblem,
  useSyncStatus,
} from './sync-status'

export function useSyncNow() {
  const { t } = useTranslation()
  const client = useQueryClient()
  const available = useSyncStatus(status => status.enabled) ?? false
  const isAdopting = useSyncStatus(status => status.pull.adopting) ?? false
  const { mutate, isPending } = useMutation({
    // Syncs even if a save has failed: everything stored should be published.
    mutationFn: () => waitForEditorSaves().then(() => window.api.syncNow()),
    onSuccess: status => {
      storeSyncStatus(client, status)
      reportSyncedNow(status)
    },
    onError: () => toast.error(t('footer.sync.syncNowFailed')),
  })
  // Not during automatic publishing: the button would become disabled under the pointer, and ignore the click.
  const busy = isPending || isAdopting
  const label = t(busy ? 'footer.sync.syncingNow' : 'footer.sync.syncNow')
  return { available, busy, label, syncNow: useCallback(() => mutate(), [mutate]) }
}

/** The search page runs the command too, where nothing else would answer it. */
export function reportSyncedNow(status: SyncStatus): void {
  const problem = syncProblem(status)
  const { waiting } = status.pull
  if (problem) toast.error(translate(`footer.sync.problem.${problem}`))
  else if (needsAnswer(status)) toast.warning(translate(attentionTitleKey(status)))
  else if (waiting) toast.success(translate('footer.sync.readyTitle'))
  else toast.success(translate('footer.sync.syncedNow'))
}

/** Runs a request that may replace the database, only with all text stored. Afterwards the page reloads. */
export const runHeldSyncLoad = <Result extends string>(
  load: () => Promise<Result>,
  canProceed = () => true,
) =>
  whenEditorSavesFlushed(async () => {
    if (!canProceed()) return 'not-now' as const
    const reload = () => whenTypingPauses().then(() => window.api.reloadPage())
    return withEditorSavesHeld(load, result => result === 'installed', reload)
  })

export const adoptPreparedChanges = (canProceed?: () => boolean) =>
  runHeldSyncLoad(() => window.api.adoptPreparedSnapshot(), canProceed)

const LOAD_FAILURE_TEXTS = {
  'changed-here': 'footer.sync.changedWhileLoading',
  replaced: 'footer.sync.replacedWhileLoading',
  arriving: 'footer.sync.stillArriving',
  'needs-update': 'footer.sync.needsUpdate',
  'disk-full': 'footer.sync.loadFailed',
  failed: 'footer.sync.loadFailed',
} as const

/** Says why another computer's version was not loaded; nothing for the other results. */
export function reportLoadResult(result: string, device: string): void {
  if (result === 'editor-saves-pending') toast.error(unsavedTextMessage())
  if (!(result in LOAD_FAILURE_TEXTS)) return
  toast.error(translate(LOAD_FAILURE_TEXTS[result as keyof typeof LOAD_FAILURE_TEXTS], { device }))
}

export function useLoadPreparedChanges() {
  const client = useQueryClient()
  const device = useSyncStatus(readyDevice) ?? null
  const { mutate, isPending } = useMutation({
    mutationFn: (_device: string) => adoptPreparedChanges(),
    onSuccess: reportLoadResult,
    onError: (_, from) => reportLoadResult('failed', from),
    // Even a rejected load may have made a backup.
    onSettled: () => void refreshAfter(client, 'backupsChanged'),
  })
  const load = useCallback(() => mutate(device ?? ''), [mutate, device])
  return { device, load, isPending }
}

/** Not awaited: the next status from the main process removes the notice. */
export const dismissSyncConflict = (branchId: number) =>
  void window.api.dismissSyncConflict(branchId).catch(error => {
    console.warn('Could not dismiss a sync conflict', error)
  })
