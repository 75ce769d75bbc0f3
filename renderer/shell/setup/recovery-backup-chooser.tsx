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

type RecoveryBackupChooserProps = {
  readonly isExpanded: boolean
  readonly onExpand: () => void
}

/** Restores an earlier state if the workspace can't be opened. */
export function RecoveryBackupChooser({ isExpanded, onExpand }: RecoveryBackupChooserProps) {
  const { t } = useTranslation()
  const list = useBackups()
  const { data: backups } = list
  if (!backups) return <InlineLoadFailure queries={[list]} text={t('updates.backups.loadFailed')} />
  if (backups.length === 0) {
    return <p className="mt-3 text-center text-muted-foreground">{t('setup.recovery.noBackups')}</p>
  }
  if (isExpanded) return <BackupChoice backups={backups} />
  return (
    <Button variant="outline" size="lg" className="mt-2" onClick={onExpand}>
      {t('setup.recovery.restoreBackup')}
    </Button>
  )
}

function BackupChoice({ backups }: { backups: readonly BackupRecord[] }) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState<BackupRecord | null>(null)
  const restore = useRestoreBackup()
  const problem = restoreProblemOf(restore.data, restore.error)
  const isBusy = restore.isPending || restore.data?.success === true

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
    </>
  )
}
