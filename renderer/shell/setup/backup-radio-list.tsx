import { describeBackup } from '@pages/foundation/data/backups/backup-texts'
import type { BackupRecord } from '@pages/foundation/data/backups/backups'
import { formatDateTime } from '@pages/foundation/format/dates'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useEffect, useRef } from 'react'

type ListedBackup = BackupRecord & { readonly books?: readonly string[] }

type BackupRadioListProps<Backup> = {
  readonly backups: readonly Backup[]
  readonly chosen: Backup | null
  readonly onChoose: (backup: Backup) => void
}

/** The newest first. It takes the focus from the button that has made room for it. */
export function BackupRadioList<Backup extends ListedBackup>({
  backups,
  chosen,
  onChoose,
}: BackupRadioListProps<Backup>) {
  const { t } = useTranslation()
  const list = useRef<HTMLDivElement>(null)
  useEffect(() => list.current?.querySelector('input')?.focus(), [])
  return (
    <div
      ref={list}
      role="radiogroup"
      aria-label={t('setup.recovery.backupListLabel')}
      className="-mx-2 max-h-40 overflow-y-auto"
    >
      {backups
        .toSorted((a, b) => b.timestamp - a.timestamp)
        .map(backup => (
          <label
            key={backup.path}
            className="flex items-start gap-2 rounded-sm px-2 py-1 hover:bg-(--wash)"
          >
            <input
              type="radio"
              name="recovery-backup"
              value={backup.path}
              checked={backup.path === chosen?.path}
              onChange={() => onChoose(backup)}
              className="mt-1 accent-primary"
            />
            <span className="min-w-0">
              {formatDateTime(backup.timestamp)}
              {backup.books && backup.books.length > 0 && (
                <span className="block truncate" title={backup.books.join(', ')}>
                  {backup.books.join(', ')}
                </span>
              )}
              <span className="block truncate text-xs text-muted-foreground">
                {[describeBackup(backup), backup.version].filter(Boolean).join(' · ')}
              </span>
            </span>
          </label>
        ))}
    </div>
  )
}
