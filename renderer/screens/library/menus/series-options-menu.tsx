/*
 * Shows the name of a series as a button that opens its menu: rename, move to a shelf, delete. The
 * books and shelves come from the bookshelf context, and the changes run through the mutations of
 * `useSeriesActions`. The books of one series may stand on several shelves, so the component
 * compares the count on this shelf with the total and adapts its label and the marked shelf.
 */
import Bookshelf01Icon from '@hugeicons/core-free-icons/Bookshelf01Icon'
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { LineIcon } from '@pages/foundation/icons/line-icon'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { DeleteConfirmDialog } from '@pages/foundation/kit/popups/delete-confirm-dialog'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import type { Series } from '../data/library-types'
import { seriesSizes } from '../data/shelf-contents'
import { useSeriesActions } from '../data/use-series-actions'
import { useBookshelf } from '../shelves/bookshelf-context'
import { Choices, NameEntry, Submenu } from './submenus'

type SeriesOptionsMenuProps = {
  readonly series: Series
  /**
   * Null is the default shelf.
   */
  readonly shelfId: number | null
  /** Its books on this shelf. */
  readonly count: number
}

export function SeriesOptionsMenu({
  series: { id: seriesId, name },
  shelfId,
  count,
}: SeriesOptionsMenuProps) {
  const { t } = useTranslation()
  const { projects, organization, defaultShelfName } = useBookshelf()
  // Renaming is awaited, and the menu closes only after it has succeeded. If it fails, the menu
  // stays open and the rejected promise goes back to the name entry.
  const { renameSeries, moveSeriesToShelf, deleteSeries } = useSeriesActions()
  const [isOpen, setOpen] = useState(false)
  // Separate from `isOpen` because the dialog is rendered outside the menu and must be able to
  // stay when the menu closes.
  const [isAsking, setAsking] = useState(false)
  // Counts over all projects of the bookshelf, not just this shelf. A series missing from the map
  // falls back to the count given, and so is never taken for a split one.
  const total = seriesSizes(projects).get(seriesId) ?? count
  // With 3 books here and 5 in total the series is split, and both numbers are shown. No shelf is
  // marked as chosen then, so this shelf can be picked as well, which brings the series together.
  // With 5 of 5 this shelf is marked, and choosing it again does nothing.
  const isSplit = count < total
  return (
    <>
      <DropdownMenu open={isOpen} onOpenChange={setOpen}>
        <DropdownMenuTrigger
          render={
            <Button variant="ghost" size="xs" className="pointer-events-auto px-1 font-normal" />
          }
          title={name}
          aria-label={t(`overview.library.${isSplit ? 'seriesOptionsSplit' : 'seriesOptions'}`, {
            name,
            count,
            total,
          })}
        >
          <span className="truncate">{name}</span>{' '}
          {isSplit && (
            <span className="flex-none tabular-nums">
              {t('overview.library.seriesSplit', { count, total })}
            </span>
          )}
        </DropdownMenuTrigger>
        <DropdownMenuContent align="center" className="min-w-52">
          <NameEntry
            kind="series"
            name={name}
            onName={next =>
              renameSeries.mutateAsync({ seriesId, name: next }).then(() => setOpen(false))
            }
          />
          {total > 0 && (
            <Submenu icon={Bookshelf01Icon} label={t('overview.library.moveSeriesToShelf')}>
              <Choices
                nullName={defaultShelfName}
                choices={organization.shelves}
                chosenId={isSplit ? undefined : shelfId}
                onChoose={to => moveSeriesToShelf.mutate({ seriesId, shelfId: to })}
              />
            </Submenu>
          )}
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onClick={() => setAsking(true)}>
            <LineIcon icon={Delete02Icon} />
            {t('overview.library.deleteSeries')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <DeleteConfirmDialog
        open={isAsking}
        onOpenChange={setAsking}
        title={t('overview.library.deleteSeries')}
        description={t('overview.library.deleteSeriesDescription', { name })}
        loading={deleteSeries.isPending}
        onConfirm={() => deleteSeries.mutate(seriesId)}
      />
    </>
  )
}
