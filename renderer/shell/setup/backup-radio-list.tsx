/*
 * Adapts backups to the dated radio list: the caller's choice props pass through untouched, while
 * the label and the line of details are filled in here.
 */
import { describeBackup } from '@pages/foundation/data/backups/backup-texts'
import type { BackupRecord } from '@pages/foundation/data/backups/backups'
import { useTranslation } from '@pages/foundation/texts/translate'
import { DatedRadioList } from './dated-radio-list'

type ListedBackup = BackupRecord & { readonly books?: readonly string[] }

type BackupRadioListProps<Backup> = {
  readonly backups: readonly Backup[]
  readonly chosen: Backup | null
  readonly onChoose: (backup: Backup) => void
}

export function BackupRadioList<Backup extends ListedBackup>({
  backups,
  ...choice
}: BackupRadioListProps<Backup>) {
  const { t } = useTranslation()
  // An absent version is filtered out before the join, so no stray separator stays: "Manual" with
  // "x" gives "Manual · x", without it just "Manual".
  return (
    <DatedRadioList
      {...choice}
      label={t('setup.recovery.backupListLabel')}
      items={backups}
      describe={backup => [describeBackup(backup), backup.version].filter(Boolean).join(' · ')}
    />
  )
}
