/*
 * Runs a restore to its end and reports the outcome in a toast. A refusing answer and a thrown
 * error both go through restoreProblemOf, so they are worded in one place.
 */
import { type RestoreProblem, restoreProblemOf } from '@pages/foundation/data/backups/backup-texts'
import { useRestoreBackup } from '@pages/foundation/data/backups/backups'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useQueryClient } from '@tanstack/react-query'

/** Restores a backup and says how that went; it never fails itself. */
export function useRestorePreviousBackup() {
  const client = useQueryClient()
  const { t } = useTranslation()
  const { mutateAsync, isPending } = useRestoreBackup()

  const say = (problem: RestoreProblem | null) => {
    if (!problem) return
    const { title, description } = problem
    // A toast that carries a description persists, as there is more to read than a title.
    toast.error(title, { description, persists: description !== undefined })
  }

  const restore = async (id: string) => {
    try {
      const answer = await mutateAsync(id)
      if (!answer.success) return say(restoreProblemOf(answer, null))
      toast.success(t('updates.toast.backupRestored'))
      // The cached data belongs to the replaced database. The promise of restore waits for this
      // refresh, while isPending covers the mutation alone.
      await refreshAfter(client, 'databaseReplaced')
    } catch (error) {
      say(restoreProblemOf(undefined, error))
    }
  }
  return { restore, isPending }
}
