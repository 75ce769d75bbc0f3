import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { toast } from '@pages/foundation/kit/popups/toast'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { WaitingSnapshot } from '@shared/sync/sync-status'
import { atom, useSetAtom } from 'jotai'
import { describeChosenVersion } from './connectivity-texts'

/** The conflict as the dialog shows it, kept until the dialog has faded out. */
export const syncChooseDialogAtom = atom<{
  readonly waiting: WaitingSnapshot
  /** The versions are being compared anew: what is listed may lack the writer's newest work. */
  readonly isComparing: boolean
  readonly open: boolean
} | null>(null)

export function useOpenSyncChooseDialog() {
  const waiting = useSyncStatus(status => status.pull.waiting)
  const compare = useCompareVersions()
  return () => void (waiting && compare(waiting))
}

/**
 * Since the versions were compared, the writer may have gone on for hours, or have chosen on the other computer.
 * Then the dialog closes, and a notice says which version it was.
 */
export function useCompareVersions() {
  const { t } = useTranslation()
  const setDialog = useSetAtom(syncChooseDialogAtom)
  return async (seen: WaitingSnapshot) => {
    setDialog({ waiting: seen, isComparing: true, open: true })
    const waiting = await waitForEditorSaves()
      .then(() => window.api.syncNow())
      .then(
        ({ pull }) => pull.waiting,
        () => seen,
      )
    if (waiting?.reason === 'diverged') {
      setDialog(dialog => dialog && { ...dialog, waiting, isComparing: false })
      return
    }
    setDialog(dialog => dialog && { ...dialog, open: false })
    if (!waiting?.chosen) return void toast.success(t('footer.sync.choose.settled'))
    const { title, detail } = describeChosenVersion(t, waiting.chosen)
    toast.warning(title, { description: detail })
  }
}
