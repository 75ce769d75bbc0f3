/*
 * Lists reclaimable items in groups by reason and moves them to the trash, singly or all at once.
 * Both ways go through one function that takes paths, so they share the mutation, its toasts and
 * its pending state. The list belongs to the parent: a row goes away when the parent passes new
 * `items`, not through any change made here.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import { useTrashReclaimableStorage } from '@pages/foundation/data/backups/storage'
import { formatDateTime } from '@pages/foundation/format/dates'
import { formatByteSize } from '@pages/foundation/format/numbers'
import { Button } from '@pages/foundation/kit/button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@pages/foundation/kit/popups/dialog'
import { toast } from '@pages/foundation/kit/popups/toast'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { ReclaimableItem } from '@shared/storage/storage-usage'
import { SettingsIcon } from '../frame/settings-icon'
import { ShowFolderButton } from '../status/show-folder-button'

/**
 * The common start of the translation keys, for the dialog and its rows.
 */
const TEXTS = 'workspaceLocation.storage.reclaimable'
/**
 * Sets the order of the groups. An item with a reason not listed here would have no row, yet would
 * still be sent by the button for all items. `as const` keeps the literal types for the text keys
 * built from them.
 */
const REASONS = ['damagedDatabase', 'unlistedBackup', 'unusedDatabase'] as const

/**
 * The sum starts at 0, so an empty list is formatted as zero bytes; items of 1,500 and 500 bytes
 * are formatted as 2,000.
 */
export const formatTotalSize = (items: readonly ReclaimableItem[]) =>
  formatByteSize(items.reduce((total, { bytes }) => total + bytes, 0))

interface ReclaimableStorageDialogProps {
  open: boolean
  onClose: () => void
  items: readonly ReclaimableItem[]
}

export function ReclaimableStorageDialog(props: ReclaimableStorageDialogProps) {
  const { open, onClose, items } = props
  const { t } = useTranslation()
  // One pending state serves the whole dialog: while one item is being moved, the trash buttons of
  // the other rows are disabled too. Closing stays possible.
  const { mutate, isPending } = useTrashReclaimableStorage()
  const trash = (paths: string[]) =>
    mutate(paths, {
      onSuccess: count => {
        // The count is the mutation's result, not the number of paths sent.
        toast.success(t(`${TEXTS}.moved`, { count }))
        // Closes when the whole list was sent. With three items, trashing one leaves the dialog
        // open (1 >= 3 is false), while trashing a sole item closes it. `items` is the list from
        // the render in which the button was clicked, so a refresh in the meantime doesn't change
        // the comparison.
        if (paths.length >= items.length) onClose()
      },
      // The dialog stays open, so the move can be tried again.
      onError: () => toast.error(t(`${TEXTS}.trashFailed`)),
    })
  // Filtering once for each reason keeps the items of a group in their given order. Groups without
  // items are left out when rendering.
  const groups = REASONS.map(reason => ({
    reason,
    found: items.filter(item => item.reason === reason),
  }))
  return (
    <Dialog open={open} onOpenChange={onClose}>
      <DialogContent showClose={false} className="max-w-xl">
        <DialogHeader>
          <DialogTitle>{t(`${TEXTS}.title`)}</DialogTitle>
          <DialogDescription>{t(`${TEXTS}.description`)}</DialogDescription>
        </DialogHeader>
        <div className="-m-1 grid max-h-[50vh] gap-6 overflow-y-auto p-1">
          {groups
            .filter(({ found }) => found.length > 0)
            .map(({ reason, found }) => (
              <section key={reason} data-testid={`reclaimable-${reason}`}>
                <h3 className="flex justify-between gap-4 font-semibold">
                  {t(`${TEXTS}.reasons.${reason}.title`)}
                  <span className="font-normal text-muted-foreground">
                    {formatTotalSize(found)}
                  </span>
                </h3>
                <p className="text-muted-foreground">
                  {t(`${TEXTS}.reasons.${reason}.description`)}
                </p>
                <ul className="mt-1 divide-y divide-border">
                  {found.map(item => (
                    <ReclaimableItemRow
                      key={item.path}
                      item={item}
                      disabled={isPending}
                      onTrash={() => trash([item.path])}
                    />
                  ))}
                </ul>
              </section>
            ))}
        </div>
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('common.close')}
          </Button>
          <Button
            variant="destructive"
            data-testid="reclaimable-trash-all"
            disabled={isPending || items.length === 0}
            onClick={() => trash(items.map(({ path }) => path))}
          >
            {t(`${TEXTS}.moveAllToTrash`)}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

interface ReclaimableItemRowProps {
  item: ReclaimableItem
  disabled: boolean
  /**
   * Already bound to the path of this row's item, so it takes no argument.
   */
  onTrash: () => void
}

function ReclaimableItemRow({ item, disabled, onTrash }: ReclaimableItemRowProps) {
  const { t } = useTranslation()
  const { path, bytes, modifiedAt } = item
  // The rejection is caught here and shown as a toast, so the click leaves no unhandled promise.
  // This button isn't tied to `disabled`, so a folder can be shown while a move is pending.
  const show = () =>
    window.api.showReclaimableItem(path).catch(() => toast.error(t(`${TEXTS}.showFailed`)))
  return (
    <li data-testid="reclaimable-item" className="flex items-center gap-2 py-2 text-xs">
      <div className="min-w-0 flex-1">
        <p className="font-mono wrap-anywhere">{path}</p>
        <p className="text-muted-foreground">
          {t(`${TEXTS}.details`, { size: formatByteSize(bytes), date: formatDateTime(modifiedAt) })}
        </p>
      </div>
      <ShowFolderButton variant="ghost" size="iconSm" onClick={show} />
      <Button
        variant="ghost"
        size="iconSm"
        className="text-destructive"
        tooltip={t(`${TEXTS}.moveToTrash`)}
        disabled={disabled}
        onClick={onTrash}
      >
        <SettingsIcon icon={Delete02Icon} />
      </Button>
    </li>
  )
}
