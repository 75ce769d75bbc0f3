/*
 * Lists the deleted items of the open project in a popover and lets the writer restore or
 * permanently delete one or all of them. Restoring runs at once, while each deletion first goes
 * through a single confirm dialog shared by the rows and the footer. What is being asked about and
 * whether the dialog is open are held as two states, and the confirm handler reads the first to
 * choose between the bulk and the single path. While a bulk action runs, the buttons of the rows
 * and the footer are disabled.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import Undo03Icon from '@hugeicons/core-free-icons/Undo03Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { useTrashActions } from '@pages/features/trash/trash-actions'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { warnOfAlong } from '@pages/foundation/data/removal/removal-texts'
import {
  type DeletedItem,
  useDeletedItems,
  usePermanentDeletion,
} from '@pages/foundation/data/trash/use-trash'
import { Button } from '@pages/foundation/kit/button'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popups/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { LoadFailure } from '@pages/workspace/page-frame/load-failure'
import { shortenName } from '@shared/utils/cut-text'
import { useState } from 'react'
import { CountBadge } from '../notices/count-badge'
import { useWritingMeanwhile } from '../tabs/use-resume-writing'
import { DeletedItemIcon } from './deleted-item-icon'

/**
 * Limit handed to shortenName for the hint of a note, which sits on the same line as the name.
 */
const LONGEST_HINT = 60

/** The trash of the open project. */
export function DeletedItemsPopover() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const { data: items, error, refetch } = useDeletedItems(projectId)
  const { restoreOne, deleteOne, runAll, running, isDeleting } = useTrashActions(projectId)
  const [isOpen, setIsOpen] = useState(false)
  // Either one item or the whole trash. It keeps its value when the dialog closes, so the texts do
  // not switch to another question while the dialog goes away. The first value is not shown,
  // because ask sets another before it opens the dialog.
  const [asked, setAsked] = useState<DeletedItem | 'all'>('all')
  const [isAsking, setIsAsking] = useState(false)
  const writingMeanwhile = useWritingMeanwhile()
  const hintOf = useItemHints()
  // Looks up what else would go along with the item, for the warning in the dialog. An item is
  // passed only while the dialog asks about a single one; for the whole trash, or with the dialog
  // closed, it is null.
  const { data: removed } = usePermanentDeletion(isAsking && asked !== 'all' ? asked : null)
  // Zero also while the list is loading or has failed, so the text for an empty trash checks that
  // items exist as well.
  const count = items?.length ?? 0
  // Only runAll sets running. Restoring or deleting a single item leaves the rows enabled, which
  // is why the dialog looks at isDeleting too.
  const isBusy = running !== null

  // Sets the subject together with the opening, so the dialog cannot open with the question asked
  // before.
  const ask = (what: DeletedItem | 'all') => {
    setAsked(what)
    setIsAsking(true)
  }
  // Runs when the writer confirms. The dialog stays open in its loading state until the deletion
  // settles.
  const deleteAsked = async () => {
    // The bulk path takes the items as listed at the moment of confirming, not those that were
    // there when the question was asked.
    if (asked === 'all') await writingMeanwhile(() => runAll('delete', items ?? []))
    else await deleteOne(asked)
    // Reached after a failed bulk deletion as well, since runAll catches the error and reports it
    // in a toast.
    setIsAsking(false)
  }

  return (
    <>
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger
          render={
            <Button
              variant="icon"
              className="relative"
              tooltip={t('common.deleted')}
              tooltipPosition="bottom"
            />
          }
        >
          <HugeiconsIcon icon={Delete02Icon} size={16} strokeWidth={1.5} aria-hidden="true" />
          <CountBadge count={count} />
        </PopoverTrigger>
        <PopoverContent
          aria-label={t('common.deleted')}
          align="end"
          sideOffset={6}
          className="max-h-[min(70vh,32rem,var(--available-height))] w-64 gap-0 overflow-hidden p-0"
        >
          {!items && error && <LoadFailure error={error} onRetry={refetch} />}
          {items && count === 0 && (
            <p className="p-4 text-muted-foreground">{t('deleted.empty')}</p>
          )}
          {count > 0 && (
            <>
              <ul className="min-h-0 flex-1 overflow-y-auto p-1" data-focus-in-place="li">
                {items?.map(item => (
                  <DeletedItemRow
                    key={`${item.type}:${item.id}`}
                    item={item}
                    hint={hintOf(item)}
                    isDisabled={isBusy}
                    onRestore={() => restoreOne(item)}
                    onDelete={() => ask(item)}
                  />
                ))}
              </ul>
              <footer
                data-tutorial="deleted"
                className="flex flex-none justify-between gap-2 border-border border-t p-2"
              >
                <Button
                  variant="ghost"
                  size="sm"
                  className="text-destructive"
                  disabled={isBusy}
                  onClick={() => {
                    // The popover closes before the question about the whole trash. Deleting from
                    // a row leaves it open, so the writer can go on with the next item.
                    setIsOpen(false)
                    ask('all')
                  }}
                >
                  {t('sidebar.deleted.deleteAll')}
                </Button>
                <Button
                  variant="secondary"
                  size="sm"
                  disabled={isBusy}
                  onClick={() => runAll('restore', items ?? [])}
                >
                  {t('sidebar.deleted.restoreAll')}
                </Button>
              </footer>
            </>
          )}
        </PopoverContent>
      </Popover>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        onConfirm={deleteAsked}
        loading={isDeleting || isBusy}
        {...(asked === 'all'
          ? {
              title: t('sidebar.deleted.deleteAll'),
              confirmText: t('sidebar.deleted.deleteAll'),
              description: t('sidebar.deleted.deleteAllDescription', { count }),
            }
          : {
              title: t('deleted.deletePermanently'),
              confirmText: t('deleted.deletePermanently'),
              itemName: nameWithHint(asked.name, hintOf(asked)),
              warning: removed ? warnOfAlong(removed) : undefined,
            })}
      />
    </>
  )
}

/** Tells items of one name apart. A note is called by its first line: it goes on with the next. */
function useItemHints() {
  // The general hints are fetched on every render, even if the list holds only notes, because a
  // hook may not be called conditionally.
  const hintOf = useNamesakeHints()
  // A note named "Rain" with the summary "Rain fell all night" gets the hint "fell all night". A
  // note whose summary is missing or does not start with its name is treated like the other kinds,
  // by type and id.
  return ({ type, id, name, summary }: DeletedItem) =>
    type === 'note' && summary?.startsWith(name)
      ? shortenName(summary.slice(name.length).trim(), LONGEST_HINT)
      : hintOf(type, id)
}

type DeletedItemRowProps = {
  readonly item: DeletedItem
  /**
   * Undefined or empty draws no hint at all.
   */
  readonly hint: string | undefined
  readonly isDisabled: boolean
  readonly onRestore: () => void
  /**
   * Only opens the question; nothing is deleted until the dialog is confirmed.
   */
  readonly onDelete: () => void
}

/**
 * One row: icon, name with its hint, and the two actions. The buttons show icons only, so their
 * labels include the item's name; otherwise a screen reader would read the same two labels in each
 * row.
 */
function DeletedItemRow({ item, hint, isDisabled, onRestore, onDelete }: DeletedItemRowProps) {
  const { t } = useTranslation()
  return (
    <li className="deleted-item">
      <DeletedItemIcon item={item} />
      <span className="min-w-0 flex-1 truncate" title={item.name}>
        {item.name}
        {hint && <span className="ps-2 text-xs text-muted-foreground">{hint}</span>}
      </span>
      <span className="deleted-item-actions">
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('common.restore')}
          aria-label={`${t('common.restore')}: ${item.name}`}
          disabled={isDisabled}
          onClick={onRestore}
        >
          <HugeiconsIcon icon={Undo03Icon} size={14} strokeWidth={1.5} aria-hidden="true" />
        </Button>
        <Button
          variant="ghost"
          size="iconXs"
          tooltip={t('deleted.deletePermanently')}
          aria-label={`${t('deleted.deletePermanently')}: ${item.name}`}
          disabled={isDisabled}
          onClick={onDelete}
        >
          <HugeiconsIcon icon={Delete02Icon} size={14} strokeWidth={1.5} aria-hidden="true" />
        </Button>
      </span>
    </li>
  )
}
