import {
  type DeletedItem,
  useDeletedItems,
  usePermanentlyDeleteItems,
  useRestoreDeletedItems,
} from '@pages/foundation/data/trash/use-trash'
import { attempt } from '@pages/foundation/kit/report-failure'
import { toast } from '@pages/foundation/kit/toast'
import type { PlainTextKey } from '@pages/foundation/texts/text-keys'
import { translate } from '@pages/foundation/texts/translate'
import { shortenName } from '@shared/content/excerpt'
import { isMissingParentError, isNameTakenError } from '@shared/storage/constraint-failures'
import { isNotFoundError } from '@shared/utils/not-found'
import { useState } from 'react'
import { inRestoreOrder } from './restore-order'
import { segmentsDeletedWith } from './segments-of-folder'

const kindNames = {
  segment: 'common.segment',
  concept: 'common.concept',
  type: 'common.type',
  relationshipType: 'common.relationshipType',
  note: 'common.note',
  folder: 'common.shared.folder',
  label: 'common.tag',
} as const satisfies Record<DeletedItem['type'], PlainTextKey>

const LONGEST_NAME = 60

const nameOf = (type: DeletedItem['type'], item: DeletedItem | undefined) =>
  shortenName(item?.name?.trim() ?? '', LONGEST_NAME) || translate(kindNames[type])

const TIME_TO_DECIDE_MS = 20_000

function restoreFailureText(error: unknown): string {
  if (isNameTakenError(error)) return translate('deleted.toast.nameTaken')
  const isOrphan = isNotFoundError(error) || isMissingParentError(error)
  return translate(isOrphan ? 'deleted.toast.parentMissing' : 'deleted.toast.failedRestore')
}

type Item = Pick<DeletedItem, 'type' | 'id'>

/** The toast that offers what else was deleted with a restored folder. */
let restOffer: string | null = null

/** What it offers may no longer be in the trash after another action. */
function withdrawRestOffer() {
  if (restOffer) toast.dismiss(restOffer)
  restOffer = null
}

export type BulkAction = 'restore' | 'delete'

/** What the writer can do with the trash. Each action shows a message with its outcome. */
export function useTrashActions(projectId: number | null) {
  const { data: items = [] } = useDeletedItems(projectId)
  const restore = useRestoreDeletedItems(projectId)
  const remove = usePermanentlyDeleteItems(projectId)
  const [running, setRunning] = useState<BulkAction | null>(null)

  /** Resolves to whether it succeeded. */
  const restoreOne = async ({ type, id }: Item): Promise<boolean> => {
    withdrawRestOffer()
    const item = items.find(each => each.type === type && each.id === id)
    try {
      await restore.mutateAsync([{ type, id }])
    } catch (error) {
      toast.error(restoreFailureText(error))
      return false
    }
    const left = item?.type === 'folder' ? segmentsDeletedWith(item, items) : []
    if (item && left.length > 0) offerRest(item, left)
    else
      toast.success(translate('deleted.toast.restored', { type: nameOf(type, item) }), {
        description:
          item?.meta?.has_place === false ? translate('deleted.toast.noteWithoutPlace') : undefined,
      })
    return true
  }

  /** A folder comes back empty: what was in it is restored one by one. */
  const offerRest = ({ name }: DeletedItem, left: readonly DeletedItem[]) => {
    restOffer = toast.success(translate('deleted.toast.restored', { type: name }), {
      description: translate('deleted.toast.segmentsLeft', { count: left.length }),
      durationMs: TIME_TO_DECIDE_MS,
      action: {
        label: translate('deleted.toast.restoreRest', { count: left.length }),
        onClick: () => void runAll('restore', left),
      },
    })
  }

  const deleteOne = (item: DeletedItem) => {
    withdrawRestOffer()
    return attempt(() => remove.mutateAsync([item]), translate('deleted.toast.failedDelete'))
  }

  const runAll = async (action: BulkAction, chosen: readonly DeletedItem[]) => {
    withdrawRestOffer()
    setRunning(action)
    const count = chosen.length
    try {
      if (action === 'restore') {
        await restore.mutateAsync(inRestoreOrder(chosen))
        toast.success(translate('common.shared.countItemsRestored', { count }))
      } else {
        await remove.mutateAsync(chosen)
        toast.success(translate('common.shared.countItemsPermanentlyDeleted', { count }))
      }
    } catch (error) {
      const ownText = error instanceof Error && error.message
      if (action === 'restore') toast.error(restoreFailureText(error))
      else toast.error(ownText || translate('deleted.toast.failedDelete'))
    } finally {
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
