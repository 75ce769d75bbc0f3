/*
 * Asks the writer before a backup is restored or deleted. Both dialogs are steered from outside: a
 * record in `backup` opens the question, null closes it, and the answer goes back through
 * `onConfirm` with the id or through `onClose`.
 */
import type { BackupRecord } from '@pages/foundation/data/backups/backups'
import { reachesOtherComputers, useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { formatDateTime } from '@pages/foundation/format/dates'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { useTranslation } from '@pages/foundation/texts/translate'

interface ConfirmationProps {
  /** The backup that the writer is asked about; nothing closes the question. */
  backup: BackupRecord | null
  /**
   * Shows the loading state in both dialogs, but only the restore question refuses to close
   * meanwhile.
   */
  busy: boolean
  onConfirm: (id: string) => void
  onClose: () => void
}

/**
 * The date tells apart backups that have the same description, such as two made by hand.
 */
export const nameOfBackup = (backup: BackupRecord) =>
  `${backup.description} (${formatDateTime(backup.timestamp)})`

/**
 * The description is joined from up to three sentences: the name of the backup, the question
 * itself, and a notice when the sync status says that other computers are reached. Parts that are
 * null or false are filtered out first, so they leave no stray words or spaces.
 */
export function RestoreConfirmation({ backup, busy, onConfirm, onClose }: ConfirmationProps) {
  const { t } = useTranslation()
  const isSynced = useSyncStatus(reachesOtherComputers)
  return (
    <DeleteConfirmDialog
      open={backup !== null}
      onOpenChange={open => !open && !busy && onClose()}
      title={t('updates.backups.restoreBackup')}
      description={[
        backup && `${nameOfBackup(backup)}.`,
        t('updates.backups.restoreAndRestartConfirm'),
        isSynced && t('footer.sync.restoresEverywhere'),
      ]
        .filter(Boolean)
        .join(' ')}
      confirmText={t('updates.backups.restoreBackup')}
      loadingText={t('updates.backups.restoring')}
      loading={busy}
      onConfirm={() => backup && onConfirm(backup.id)}
    />
  )
}

export function DeleteConfirmation({ backup, busy, onConfirm, onClose }: ConfirmationProps) {
  const { t } = useTranslation()
  return (
    <DeleteConfirmDialog
      open={backup !== null}
      onOpenChange={open => !open && onClose()}
      title={t('common.shared.deleteBackup')}
      description={t('updates.backups.deleteDescription')}
      itemName={backup ? nameOfBackup(backup) : undefined}
      confirmText={t('common.shared.deleteBackup')}
      loading={busy}
      onConfirm={() => backup && onConfirm(backup.id)}
    />
  )
}
