import { describeNotesInTrash, describeRemoved } from '@pages/foundation/data/removal/removal-texts'
import { takeBack, undoOffer } from '@pages/foundation/data/removal/undo-offer'
import { showTrashOffer } from '@pages/foundation/data/trash/trash-offer'
import { toast } from '@pages/foundation/kit/popups/toast'
import {
  activeBranchAtom,
  openBranchAtom,
} from '@pages/workspace/branches/use-document-branch-selection'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { HOME_PATH } from '@pages/workspace/tabs/workspace-tab'
import { parseEntityPath } from '@shared/content/entity-path'
import type { RemovalOffer } from '@shared/removal/removal'
import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useStore } from 'jotai'
import { useEffect } from 'react'
import { useTabActions } from '../tabs/use-tab-actions'

/** Says what has just been removed, whoever asked for it, and offers to bring it back. */
export function RemovalOffers() {
  const client = useQueryClient()
  const store = useStore()
  const { jump } = useTabActions()
  useEffect(() => {
    return window.api.onRemoval(offer => {
      const { ids } = offer
      const url = store.get(activeTabAtom)?.url
      const branchId = store.get(activeBranchAtom)
      /** The deletion of an open page leads to the Study, and that of an open branch to the main text. */
      const goBack = () => {
        const tab = store.get(activeTabAtom)
        const left = parseEntityPath(tab?.historyBack.at(-1)?.url ?? '')
        if (tab?.url === HOME_PATH && left && ids[left.type]?.includes(left.id)) jump('back')
        if (url && tab?.url === url && branchId && ids.branch?.includes(branchId)) {
          store.set(openBranchAtom, url, branchId)
        }
      }
      offerUndo(client, offer, goBack)
    })
  }, [client, store, jump])
  return null
}

function offerUndo(
  client: QueryClient,
  { undoId, ...removed }: RemovalOffer,
  onUndone: () => void,
): void {
  // what lies in the trash can also be restored or removed there, which withdraws this
  const show = removed.outcome === 'trashed' ? showTrashOffer : toast.success
  show(describeRemoved(removed), {
    description: describeNotesInTrash(removed),
    ...undoOffer(undoId, () => takeBack(client, undoId, onUndone)),
  })
}
