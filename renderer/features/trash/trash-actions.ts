/*
 * Gives the trash view its actions: restore one item, delete one for good, or do either with a
 * chosen list. The hook reads the project's deleted items and runs its requests through mutations
 * that belong to the same project. Each action first withdraws earlier offers, then sends its
 * request and reports the outcome. Restoring a folder can lead on to an offer, whose button runs
 * the bulk restore for what the folder left behind.
 */
import { deletedWith } from '@pages/foundation/data/trash/deleted-with'
import { showTrashOffer, withdrawTrashOffers } from '@pages/foundation/data/trash/trash-offer'
import {
  missingPlaceText,
  nameOfRestored,
  placeOfRestored,
  restoreFailureText,
} from '@pages/foundation/data/trash/trash-texts'
import {
  type DeletedItem,
  useDeletedItems,
  useEmptyTrash,
  usePermanentlyDeleteItem,
  useRestoreDeletedItems,
} from '@pages/foundation/data/trash/use-trash'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { inRestoreOrder } from './restore-order'

/**
 * Twenty seconds, the time passed to the offer to restore the rest.
 */
const TIME_TO_DECIDE_MS = 20_000

type Item = Pick<DeletedItem, 'type' | 'id'>

/**
 * Also the value of `running`, which tells which bulk action is under way; null means none.
 */
export type BulkAction = 'restore' | 'delete'

/** What the writer can do with the trash. Each action shows a message with its outcome. */
export function useTrashActions(projectId: number | null) {
  const { data: items = [] } = useDeletedItems(projectId)
  const restore = useRestoreDeletedItems(projectId)
  const remove = usePermanentlyDeleteItem(projectId)
  const empty = useEmptyTrash(projectId)
  const [running, setRunning] = useState<BulkAction | null>(null)

  /** Resolves to whether it succeeded. */
  const restoreOne = async ({ type, id }: Item): Promise<boolean> => {
    // This comes before the request, so the offer that may be shown after a successful restore
    // isn't withdrawn by the same call.
    withdrawTrashOffers()
    // The item may be absent, as while the list is still loading. The restore goes ahead all the
    // same, but its message then has no place and no offer follows.
    const item = items.find(each => each.type === type && each.id === id)
    let name = item?.name
    try {
      const [restored] = await restore.mutateAsync([{ type, id }])
      // The request itself went through, but the item's place is missing, so this counts as not
      // restored.
      if (restored?.missing) {
        toast.warning(missingPlaceText(restored.missing))
        return false
      }
      // The name that comes back wins; an empty one leaves the name from the list.
      name = restored?.name || name
    } catch (error) {
      toast.error(restoreFailureText(error))
      return false
    }
    // `items` is the list this call started with, so it still holds the restored item and its
    // neighbours even if the list has been loaded anew by now.
    const place = item && placeOfRestored(item, items)
    const left = item?.type === 'folder' ? deletedWith(item, items) : []
    if (item && left.length > 0) offerRest(item, left, place)
    else {
      const text = translate('deleted.toast.restored', { type: nameOfRestored(type, name) })
      toast.success(text, { description: place })
    }
    return true
  }

  /** A folder comes back empty: what was in it is restored one by one. */
  const offerRest = ({ name }: DeletedItem, left: readonly DeletedItem[], place = '') => {
    const rest = translate('deleted.toast.segmentsLeft', { count: left.length })
    // `place` is empty when there is nothing to say about it, and the trim then removes the
    // leading space.
    showTrashOffer(translate('deleted.toast.restored', { type: name }), {
      description: `${place} ${rest}`.trim(),
      durationMs: TIME_TO_DECIDE_MS,
      action: {
        label: translate('deleted.toast.restoreRest', { count: left.length }),
        onClick: () => void runAll('restore', left),
      },
    })
  }

  const deleteOne = (item: DeletedItem) => {
    // Failures are left to `attempt`, which gets the text for them.
    withdrawTrashOffers()
    return attempt(() => remove.mutateAsync(item), translate('deleted.toast.failedDelete'))
  }

  const runAll = async (action: BulkAction, chosen: readonly DeletedItem[]) => {
    withdrawTrashOffers()
    setRunning(action)
    const count = chosen.length
    try {
      if (action === 'restore') {
        // The order matters: a folder must be back before what lies in it.
        const restorations = await restore.mutateAsync(inRestoreOrder(chosen))
        // Items that are still missing their place stay in the trash. Of 5 chosen with 2 such, the
        // message counts 3 restored and gives the 2 as its description; if all 5 stay, there is
        // just the warning.
        const kept = restorations.filter(({ missing }) => missing).length
        const reason = translate('deleted.toast.notesWithoutPlace', { count: kept })
        const restored = translate('common.shared.countItemsRestored', { count: count - kept })
        if (kept === count) toast.warning(reason)
        else toast.success(restored, { description: kept > 0 ? reason : undefined })
      } else {
        await empty.mutateAsync(chosen)
      }
    } catch (error) {
      // This is false for anything but an Error and empty for an Error without a message; both
      // lead to the general text below.
      const ownText = error instanceof Error && error.message
      if (action === 'restore') toast.error(restoreFailureText(error))
      else toast.error(ownText || translate('deleted.toast.failedDelete'))
    } finally {
      // Runs after a failure too, or the view would go on showing the action as running.
      setRunning(null)
    }
  }

  return {
    restoreOne,
    deleteOne,
    runAll,
    running,
    isRestoring: restore.isPending,
    isDeleting: remove.isPending,
  }
}
