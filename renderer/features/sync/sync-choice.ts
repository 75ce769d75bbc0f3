import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import type { WaitingSnapshot } from '@shared/sync/sync-status'
import { atom, useSetAtom } from 'jotai'

/** The conflict that the dialog opens with, kept until the dialog has faded out. */
export const syncChooseDialogAtom = atom<{
  readonly seen: WaitingSnapshot
  readonly open: boolean
} | null>(null)

export function useOpenSyncChooseDialog() {
  const waiting = useSyncStatus(status => status.pull.waiting)
  const setDialog = useSetAtom(syncChooseDialogAtom)
  return () => {
    if (waiting) setDialog({ seen: waiting, open: true })
  }
}
