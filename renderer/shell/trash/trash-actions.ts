/*
 * Wraps the restore and delete mutations of the trash so that their outcome reaches the writer as
 * a toast. Single actions and bulk runs share the same two mutations, but only a bulk run is
 * tracked in state, for the interface to lock itself meanwhile.
 */
import {
  type DeletedItem,
  usePermanentlyDeleteItems,
  useRestoreDeletedItems,
} from '@pages/foundation/data/trash/use-trash'
import { attempt } from '@pages/foundation/kit/report-failure'
import { toast } from '@pages/foundation/kit/toast'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import { isMissingParentError, isNameTakenError } from '@shared/storage/constraint-failures'
import { isNotFoundError } from '@shared/utils/not-found'
import { useState } from 'react'
import { inRestoreOrder } from './restore-order'

/**
 * Text keys and not finished words: they are translated when the toast is shown, so they follow
 * the language of that moment.
 */
const kindNames = {
  segment: 'common.segment',
  concept: 'common.concept',
  type: 'common.type',
  relationshipType: 'common.relationshipType',
  note: 'common.note',
  folder: 'common.shared.folder',
  label: 'common.tag',
} as const satisfies Record<DeletedItem['type'], PlainTextKey>

/**
 * Turns a failed restore into advice: the name is in use by now, the parent is gone, or the
 * general text for any other error.
 */
function restoreFailureText(error: unknown): string {
  if (isNameTakenError(error)) return translate('deleted.toast.nameTaken')
  // A parent that is gone can surface as either error, and both lead to the same message.
  const isOrphan = isNotFoundError(error) || isMissingParentError(error)
  return translate(isOrphan ? 'deleted.toast.parentMissing' : 'deleted.toast.failedRestore')
}

export type BulkAction = 'restore' | 'delete'

/** What the writer can do with the trash, each with its news. */
export function useTrashActions(projectId: number | null) {
  const restore = useRestoreDeletedItems(projectId)
  const remove = usePermanentlyDeleteItems(projectId)
  const [running, setRunning] = useState<BulkAction | null>(null)

  const restoreOne = async (item: DeletedItem) => {
    try {
      await restore.mutateAsync([item])
      toast.success(translate('deleted.toast.restored', { type: translate(kindNames[item.type]) }))
    } catch (error) {
      toast.error(restoreFailureText(error))
    }
  }

  // Unlike restoreOne, it has a single failure text, so attempt is enough and no error has to be
  // told apart.
  const deleteOne = (item: DeletedItem) =>
    attempt(() => remove.mutateAsync([item]), translate('deleted.toast.failedDelete'))

  const runAll = async (action: BulkAction, items: readonly DeletedItem[]) => {
    setRunning(action)
    const count = items.length
    try {
      if (action === 'restore') {
        // Sorted first, because an item cannot come back while its parent is missing. Deletion
        // passes the list as it is.
        await restore.mutateAsync(inRestoreOrder(items))
        toast.success(translate('common.shared.countItemsRestored', { count }))
      } else {
        await remove.mutateAsync(items)
        toast.success(translate('common.shared.countItemsPermanentlyDeleted', { count }))
      }
    } catch (error) {
      // False for a thrown value that is no Error and empty for an Error without a message; both
      // fall back to the general text below.
      const ownText = error instanceof Error && error.message
      if (action === 'restore') toast.error(restoreFailureText(error))
      else toast.error(ownText || translate('deleted.toast.failedDelete'))
    } finally {
      // In finally, so a failed run unlocks the buttons too.
      setRunning(null)
    }
  }

  return { restoreOne, deleteOne, runAll, running, isDeleting: remove.isPending }
}
