/*
 * Starts a backup copy or opens the folder of copies, and turns failures of either into a toast,
 * so that a caller needs just the two actions and their pending flags.
 */
import {
  useCopyBackupsNow,
  useShowBackupCopyFolder,
} from '@pages/foundation/data/backups/backup-copies'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'

/** What both the sync folder card and the backup copy card offer. */
export function useCopyFolderActions() {
  const { t } = useTranslation()
  const copying = useCopyBackupsNow()
  const showing = useShowBackupCopyFolder()
  const copyFailed = () => toast.error(t('updates.backups.copyFolder.copyNowFailed'))
  return {
    isCopying: copying.isPending,
    // A problem in the answer and a rejected request end in the same toast.
    copyNow: () => copying.mutateAsync().then(({ problem }) => problem && copyFailed(), copyFailed),
    isShowing: showing.isPending,
    showFolder: () =>
      showing.mutate(undefined, {
        onError: () => toast.error(t('updates.backups.showLocalCopyFolderFailed')),
      }),
  }
}
