/*
 * Lists the backups with a text filter and runs the actions on them. Loaded records first get a
 * readable description, then pass the filter and reach the table. The buttons of a row only put
 * its record into `toRestore` or `toDelete`, which opens a question, and the mutation starts when
 * the writer confirms. While one action runs, `isBusy` holds back the others.
 */
import { useRestorePreviousBackup } from '@pages/features/backups/use-restore-previous-backup'
import { describeBackup } from '@pages/foundation/data/backups/backup-texts'
import {
  type BackupRecord,
  useBackupStats,
  useBackups,
  useCreateBackup,
  useDeleteBackup,
} from '@pages/foundation/data/backups/backups'
import { formatDateTime } from '@pages/foundation/format/dates'
import { formatByteSize } from '@pages/foundation/format/numbers'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { InlineLoadFailure } from '@pages/foundation/kit/loading/inline-load-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import { settingsItemAnchorId } from '@pages/workspace/settings/settings-anchor'
import { isTypedIn } from '@shared/search/find-names'
import { storageFailureMessage, storageFailureOf } from '@shared/storage/storage-failures'
import { useMemo, useState } from 'react'
import { TableToolbar } from '../table/table-toolbar'
import { DeleteConfirmation, RestoreConfirmation } from './backup-confirmations'
import { BackupsTable } from './backups-table'

/**
 * One shared array, since a new `[]` in each render would make the memo below run again each time
 * while there is no data.
 */
const NO_BACKUPS: readonly BackupRecord[] = []

/** What a row of the table says, with the date as this computer writes it. */
const textsOf = ({ description, version, timestamp }: BackupRecord) => [
  description,
  version,
  formatDateTime(timestamp),
]

/** On a full disk, "could not save" would make the writer fear for the text. */
const failureOf = (error: unknown) =>
  storageFailureOf(error) === 'full' ? undefined : storageFailureMessage(error)

/** All backups of the workspace: make one, go back to one, or throw one away. */
export function BackupsSettingsSection() {
  const { t } = useTranslation()
  const list = useBackups()
  const { data: stored = NO_BACKUPS } = list
  // The readable description goes into copies, so the filter, the table and both questions use the
  // same wording while the loaded records stay as they are.
  const backups = useMemo(
    () => stored.map(backup => ({ ...backup, description: describeBackup(backup) })),
    [stored],
  )
  const [filter, setFilter] = useState('')
  // Holds the whole record because the question shows its description and date. Null means that
  // nothing is being asked.
  const [toRestore, setToRestore] = useState<BackupRecord | null>(null)
  const [toDelete, setToDelete] = useState<BackupRecord | null>(null)
  // `createBackup` tells its outcomes apart: a backup with `missingMedia` was made but is reported
  // as an error, and a rejected attempt shows the storage message. For a full disk `failureOf`
  // gives undefined, so the general text for a failed backup is used instead.
  const create = useCreateBackup()
  const remove = useDeleteBackup()
  const restoring = useRestorePreviousBackup()
  // Covers all three actions, so a restore can't be started from the table while a deletion is
  // still running, for example.
  const isBusy = create.isPending || remove.isPending || restoring.isPending

  // Matches what the writer can read in the row, apart from the size, which `textsOf` leaves out.
  const found = backups.filter(backup => isTypedIn(textsOf(backup), filter))

  // Awaited, since the callbacks of `mutate` don't run after the page was left.
  const createBackup = () =>
    create.mutateAsync(t('updates.backups.manualBackup')).then(
      backup =>
        backup?.missingMedia
          ? toast.error(t('updates.toast.backupWithoutMedia'))
          : toast.success(t('updates.toast.backupCreated')),
      error => toast.error(failureOf(error) ?? t('updates.toast.failedCreateBackup')),
    )
  const deleteBackup = (id: string) =>
    remove.mutate(id, {
      // The question closes only after the deletion has worked. When it fails, the question stays
      // open and the writer can try again or cancel.
      onSuccess: () => {
        toast.success(t('updates.toast.backupDeleted'))
        setToDelete(null)
      },
      onError: () => toast.error(t('updates.toast.failedDeleteBackup')),
    })
  // The question stays open in its loading state during the restore and closes once `restore`
  // resolves.
  const restoreBackup = async (id: string) => {
    await restoring.restore(id)
    setToRestore(null)
  }

  // The load failure replaces the table's content only when there is no data at all, so a failed
  // reload leaves the older list in view. A filter of nothing but spaces counts as no filter when
  // the message for an empty table is chosen.
  return (
    <section id={settingsItemAnchorId('backups')} data-focus-in-place="tbody tr">
      <h2 className="flex items-baseline gap-3 font-serif text-lg font-medium">
        {t('updates.backups.filesTitle')}
        <BackupFigures />
      </h2>
      <p className="mt-1 max-w-[60ch] text-base text-pretty text-muted-foreground">
        {t('updates.backups.description')}
      </p>
      <div className="mt-4">
        <TableToolbar
          filter={filter}
          placeholder={t('updates.backups.searchPlaceholder')}
          actions={
            <Button
              data-testid="create-backup-button"
              data-one-click
              disabled={isBusy}
              onClick={createBackup}
            >
              {!create.isPending && <Glyph name="plus" />}
              {t(`updates.backups.${create.isPending ? 'creatingBackup' : 'createBackup'}`)}
            </Button>
          }
          onFilterChange={setFilter}
        />
      </div>
      <div className="-mx-2">
        <BackupsTable
          backups={found}
          busy={isBusy}
          loading={list.isLoading}
          error={
            list.isError && !list.data ? (
              <InlineLoadFailure queries={[list]} text={t('updates.backups.loadFailed')} />
            ) : undefined
          }
          emptyMessage={
            filter.trim()
              ? t('common.shared.noSearchMatches', { item: 'backups' })
              : t('updates.backups.empty')
          }
          onRestore={setToRestore}
          onDelete={setToDelete}
        />
      </div>
      <RestoreConfirmation
        backup={toRestore}
        busy={restoring.isPending}
        onConfirm={restoreBackup}
        onClose={() => setToRestore(null)}
      />
      <DeleteConfirmation
        backup={toDelete}
        busy={isBusy}
        onConfirm={deleteBackup}
        onClose={() => setToDelete(null)}
      />
    </section>
  )
}

/**
 * The figures come from a query of their own and not from the filtered list, so typing in the
 * filter doesn't change them. Without data the heading simply stands alone.
 */
function BackupFigures() {
  const { t } = useTranslation()
  const { data } = useBackupStats()
  if (!data) return null
  return (
    <span className="font-sans text-sm font-normal text-muted-foreground tabular-nums">
      {t('updates.backups.figures', {
        count: data.totalBackups,
        size: formatByteSize(data.totalSize),
      })}
    </span>
  )
}
