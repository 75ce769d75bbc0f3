import { describeBackup, restoreProblemOf } from '@pages/foundation/data/backups/backup-texts'
import {
  type BackupRecord,
  useBackups,
  useRestoreBackup,
} from '@pages/foundation/data/backups/backups'
import { formatDateTime } from '@pages/foundation/format/dates'
import { Button } from '@pages/foundation/kit/button'
import { InlineLoadFailure } from '@pages/foundation/kit/inline-load-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef, useState } from 'react'
import { SetupAlert } from './setup-alert'

type RecoveryBackupChooserProps = {
  readonly isExpanded: boolean
  readonly onExpand: () => void
}

/** The way back to an earlier state when the workspace cannot be opened as it is. */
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
  const [chosenId, setChosenId] = useState<string | null>(null)
  const restore = useRestoreBackup()
  const list = useRef<HTMLDivElement>(null)
  const problem = restoreProblemOf(restore.data, restore.error)
  const isBusy = restore.isPending || restore.data?.success === true

  // the button that had the focus has made room for the list
  useEffect(() => list.current?.querySelector('input')?.focus(), [])

  return (
    <>
      <div className="mt-6 grid gap-3">
        <div
          ref={list}
          role="radiogroup"
          aria-label={t('setup.recovery.backupListLabel')}
          className="-mx-2 max-h-40 overflow-y-auto"
        >
          {backups
            .toSorted((a, b) => b.timestamp - a.timestamp)
            .map(backup => ({ ...backup, description: describeBackup(backup) }))
            .map(({ id, timestamp, description, version }) => (
              <label
                key={id}
                className="flex items-start gap-2 rounded-sm px-2 py-1 hover:bg-(--wash)"
              >
                <input
                  type="radio"
                  name="recovery-backup"
                  value={id}
                  checked={id === chosenId}
                  onChange={() => setChosenId(id)}
                  className="mt-1 accent-primary"
                />
                <span className="min-w-0">
                  {formatDateTime(timestamp)}
                  <span className="block truncate text-xs text-muted-foreground">
                    {[description, version].filter(Boolean).join(' · ')}
                  </span>
                </span>
              </label>
            ))}
        </div>
        <p className="text-xs text-pretty text-muted-foreground">
          {t('setup.recovery.restoreDescription')}
        </p>
        <Button
          size="lg"
          disabled={!chosenId || isBusy}
          onClick={() => chosenId && restore.mutate(chosenId)}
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
