import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import type { WaitingSnapshot } from '@shared/sync/sync-status'
import { atom, useSetAtom } from 'jotai'

/** The conflict as the dialog shows it, kept until the dialog has faded out. */
export const syncChooseDialogAtom = atom<{
  readonly waiting: WaitingSnapshot
  /** The versions are being compared anew: what is listed may lack the writer's newest work. */
  readonly isComparing: boolean
  readonly open: boolean
} | null>(null)

export function useOpenSyncChooseDialog() {
  const waiting = useSyncStatus(status => status.pull.waiting)
  const setDialog = useSetAtom(syncChooseDialogAtom)
  return async () => {
    if (!waiting) return
    setDialog({ waiting, isComparing: true, open: true })
    // The versions were compared when the other one arrived; the writer may have gone on for hours since.
    const compared = await waitForEditorSaves()
      .then(() => window.api.syncNow())
      .then(
        ({ pull }) => (pull.waiting?.reason === 'diverged' ? pull.waiting : waiting),
        () => waiting,
      )
    setDialog(dialog => dialog && { ...dialog, waiting: compared, isComparing: false })
  }
}
