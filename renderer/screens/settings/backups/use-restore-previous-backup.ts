/*
 * Runs a backup restore and turns its outcome into a toast. A result without success and a thrown
 * error both end in sayFailed, so a caller can await restore without a catch, and only a
 * successful restore goes on to refreshAfter.
 */
import { EditorSavesPendingError, useRestoreBackup } from '@pages/foundation/data/backups/backups'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useQueryClient } from '@tanstack/react-query'

/** Restores a backup and says how that went; it never fails itself. */
export function useRestorePreviousBackup() {
  const client = useQueryClient()
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useRestoreBackup()

  // A toast that carries an explanation persists, so that there is time to read it; the bare title
  // does not.
  const sayFailed = (description?: string) =>
    toast.error(t('updates.toast.failedRestoreBackup'), {
      description,
      persists: description !== undefined,
    })

  const restore = async (id: string) => {
    try {
      const { success } = await mutateAsync(id)
      if (!success) return void sayFailed(t('projectStorage.blockedDescription'))
      toast.success(t('updates.toast.backupRestored'))
      await refreshAfter(client, 'databaseReplaced')
    } catch (error) {
      // This error alone gets a description, because waiting for the saves is something the user
      // can do.
      const isWaiting = error instanceof EditorSavesPendingError
      sayFailed(isWaiting ? t('updates.toast.restoreWaitingForSaves') : undefined)
    }
  }
  return { restore, isPending }
}
