/*
 * Lets the user pick a backup and restore it, in stages: a load notice, a text when there are
 * none, a button, and after it the list. Whether the list is open is held by the parent; the
 * picked backup and the restore request live in BackupChoice. If storage refuses the restore, a
 * further button hands the folder of backup copies to the workspace entry instead.
 */
import { useBackupCopySettings } from '@pages/foundation/data/backups/backup-copies'
import { restoreProblemOf } from '@pages/foundation/data/backups/backup-texts'
import {
  type BackupRecord,
  useBackups,
  useRestoreBackup,
} from '@pages/foundation/data/backups/backups'
import { Button } from '@pages/foundation/kit/button'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { BackupRadioList } from './backup-radio-list'
import { SetupAlert } from './setup-alert'
import type { WorkspaceEntry } from './use-workspace-entry'

type RecoveryEntry = Pick<WorkspaceEntry, 'isBusy' | 'restore'>

type RecoveryBackupChooserProps = {
  readonly entry: RecoveryEntry
  readonly isExpanded: boolean
  readonly onExpand: () => void
}

/** Restores an earlier state if the workspace can't be opened. */
export function RecoveryBackupChooser({ entry, isExpanded, onExpand }: RecoveryBackupChooserProps) {
  const { t } = useTranslation()
  const list = useBackups()
  const { data: backups } = list
  // Missing data is not the same as an empty list: it goes to the load notice together with its
  // query, and only a loaded list of length 0 says that there are no backups.
  if (!backups) return <InlineLoadFailure queries={[list]} text={t('updates.backups.loadFailed')} />
  if (backups.length === 0) {
    return <p className="mt-3 text-center text-muted-foreground">{t('setup.recovery.noBackups')}</p>
  }
  if (isExpanded) return <BackupChoice backups={backups} entry={entry} />
  return (
    <Button variant="outline" size="lg" className="mt-2" onClick={onExpand}>
      {t('setup.recovery.restoreBackup')}
    </Button>
  )
}

type BackupChoiceProps = {
  readonly backups: readonly BackupRecord[]
  readonly entry: RecoveryEntry
}

function BackupChoice({ backups, entry }: BackupChoiceProps) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState<BackupRecord | null>(null)
  const restore = useRestoreBackup()
  // A failed restore can arrive in two ways, as a result with success false or as an error, so
  // both are passed.
  const problem = restoreProblemOf(restore.data, restore.error)
  // Success keeps the button disabled too, so that a finished restore can't be started a second
  // time from here.
  const isBusy = restore.isPending || restore.data?.success === true
  const isRefusedByDisk =
    restore.data?.success === false && restore.data.reason === 'storage-access'

  return (
    <>
      <div className="mt-6 grid gap-3">
        <BackupRadioList backups={backups} chosen={chosen} onChoose={setChosen} />
        <p className="text-xs text-pretty text-muted-foreground">
          {t('setup.recovery.restoreDescription')}
        </p>
        <Button
          size="lg"
          disabled={!chosen || isBusy}
          onClick={() => chosen && restore.mutate(chosen.id)}
        >
          {t(isBusy ? 'setup.recovery.restoring' : 'setup.recovery.restoreSelected')}
        </Button>
      </div>
      {problem && (
        <SetupAlert>
          {problem.title} {problem.description}
        </SetupAlert>
      )}
      {isRefusedByDisk && <RestoreElsewhere {...entry} />}
    </>
  )
}

/** The drive of the workspace may be gone for good, and the copies lie where no writer looks. */
function RestoreElsewhere({ isBusy, restore }: RecoveryEntry) {
  const { t } = useTranslation()
  // Until the settings have loaded, or if they name no directory, no button appears. A press goes
  // through the entry's restore and not the mutation in BackupChoice, hence the entry's own
  // isBusy.
  const copies = useBackupCopySettings().data?.directory
  return (
    copies && (
      <Button variant="outline" className="mt-3" disabled={isBusy} onClick={() => restore(copies)}>
        {t('setup.recovery.restoreElsewhere')}
      </Button>
    )
  )
}
