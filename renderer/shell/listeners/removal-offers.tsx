import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { betweenSaves } from '@pages/foundation/data/documents/between-saves'
import { describeNotesInTrash, describeRemoved } from '@pages/foundation/data/removal/removal-texts'
import { showTrashOffer } from '@pages/foundation/data/trash/trash-offer'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { toast } from '@pages/foundation/kit/popups/toast'
import { translate } from '@pages/foundation/texts/translate'
import type { RemovalOffer } from '@shared/removal/removal'
import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'

const TIME_TO_DECIDE_MS = 10_000

/** Says what has just been removed, whoever asked for it, and offers to bring it back. */
export function RemovalOffers() {
  const client = useQueryClient()
  useEffect(() => window.api.onRemoval(offer => offerUndo(client, offer)), [client])
  return null
}

function offerUndo(client: QueryClient, { undoId, ...removed }: RemovalOffer): void {
  let isTaken = false
  const undo = () => {
    isTaken = true
    const restore = () =>
      window.api.undoRemoval(undoId).finally(() => refreshAfter(client, 'removalUndone'))
    return attempt(() => betweenSaves(restore), translate('removal.failedUndo'))
  }
  // what lies in the trash can also be restored or removed there, which withdraws this
  const show = removed.outcome === 'trashed' ? showTrashOffer : toast.success
  show(describeRemoved(removed), {
    description: describeNotesInTrash(removed),
    durationMs: TIME_TO_DECIDE_MS,
    undo: () => void undo(),
    onClose: () => isTaken || void window.api.endRemovalOffer(undoId),
  })
}
