/*
 * Shows backups in a sortable table with a restore and a delete button in each row. The columns
 * are plain descriptions for `DataTable`, which gets the raw records, while the cells format dates
 * and sizes. Nothing is changed here: the buttons pass their record to the caller, which asks for
 * confirmation.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Undo03Icon from '@hugeicons/core-free-icons/Undo03Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import type { BackupRecord } from '@pages/foundation/data/backups/backups'
import { formatDateTime } from '@pages/foundation/format/dates'
import { formatByteSize } from '@pages/foundation/format/numbers'
import { Button } from '@pages/foundation/kit/button'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReactNode } from 'react'
import { DataTable } from '../table/data-table'
import type { DataTableColumn } from '../table/data-table-column'
import { nameOfBackup } from './backup-confirmations'

interface BackupsTableProps {
  backups: readonly BackupRecord[]
  /**
   * Turns off the buttons in all rows, not just in the one being worked on.
   */
  busy: boolean
  loading: boolean
  /**
   * An element and not a text, so the caller decides how a failed load looks and what it offers.
   * Undefined means no failure.
   */
  error: ReactNode
  emptyMessage: string
  onRestore: (backup: BackupRecord) => void
  onDelete: (backup: BackupRecord) => void
}

/**
 * Digits of equal width keep dates, versions and sizes aligned from row to row.
 */
const quiet = 'text-muted-foreground tabular-nums'

/** Beside another page there is room for two columns: what these say then stands below the description. */
const onlyWithRoom = '@max-xl/table:invisible @max-xl/table:w-0 @max-xl/table:p-0'

export function BackupsTable({
  backups,
  busy,
  loading,
  error,
  emptyMessage,
  onRestore,
  onDelete,
}: BackupsTableProps) {
  const { t } = useTranslation()
  // The columns are the same at each width and only classes hide some of them. The date column
  // therefore still exists in a narrow table, where the initial sort depends on it.
  const columns: DataTableColumn<BackupRecord>[] = [
    {
      id: 'description',
      header: t('common.description'),
      sortLabel: t('common.description'),
      sortable: true,
      cellClassName: '@max-xl/table:py-1.5',
      // The second line appears only in a narrow table. It repeats the date and the size, but not
      // the version.
      cell: ({ description, timestamp, size }) => (
        <>
          <span title={description}>{description}</span>
          <span className={`hidden text-xs @max-xl/table:block ${quiet}`}>
            {formatDateTime(timestamp)} · {formatByteSize(size)}
          </span>
        </>
      ),
    },
    {
      id: 'version',
      header: t('common.shared.version'),
      sortLabel: t('common.shared.version'),
      sortable: true,
      widthClassName: `w-24 ${onlyWithRoom}`,
      cellClassName: `${quiet} ${onlyWithRoom}`,
      cell: ({ version }) => version,
    },
    {
      id: 'date',
      header: t('common.date'),
      sortLabel: t('common.date'),
      sortable: true,
      // Sorts by the stored time and not by the text in the cell: as text, "10 May" would come
      // before "9 May".
      getSortValue: ({ timestamp }) => timestamp,
      widthClassName: `w-44 ${onlyWithRoom}`,
      cellClassName: `${quiet} ${onlyWithRoom}`,
      cell: ({ timestamp }) => formatDateTime(timestamp),
    },
    {
      id: 'size',
      header: t('common.shared.size'),
      sortLabel: t('common.shared.size'),
      sortable: true,
      align: 'right',
      widthClassName: `w-24 ${onlyWithRoom}`,
      cellClassName: `${quiet} ${onlyWithRoom}`,
      cell: ({ size }) => formatByteSize(size),
    },
    {
      id: 'actions',
      header: <span className="sr-only">{t('common.actions')}</span>,
      align: 'right',
      widthClassName: 'w-20',
      // The tooltips read the same in each row, so the description names the backup for screen
      // readers. The handlers get the whole record, which the question needs for its text.
      cell: backup => (
        <div className="data-table-actions">
          <Button
            variant="ghost"
            size="iconSm"
            tooltip={t('updates.backups.restoreBackup')}
            aria-description={nameOfBackup(backup)}
            data-testid={`backup-restore-${backup.id}`}
            disabled={busy}
            onClick={() => onRestore(backup)}
          >
            <HugeiconsIcon icon={Undo03Icon} size={16} aria-hidden="true" />
          </Button>
          <Button
            variant="ghost"
            size="iconSm"
            tooltip={t('common.shared.deleteBackup')}
            aria-description={nameOfBackup(backup)}
            data-testid={`backup-delete-${backup.id}`}
            disabled={busy}
            className="hover:text-destructive"
            onClick={() => onDelete(backup)}
          >
            <HugeiconsIcon icon={Delete02Icon} size={16} aria-hidden="true" />
          </Button>
        </div>
      ),
    },
  ]
  // The id keeps a row's identity when sorting or filtering moves it. `columnId` must match the id
  // of a column above, and `desc` puts the newest backup first.
  return (
    <DataTable
      data={backups}
      columns={columns}
      rowKey={({ id }) => id}
      getRowTestId={({ id }) => `backup-${id}`}
      initialSort={{ columnId: 'date', direction: 'desc' }}
      loading={loading}
      error={error}
      emptyMessage={emptyMessage}
    />
  )
}
