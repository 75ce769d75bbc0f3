import type { QueryClient } from '@tanstack/react-query'
import { attempt } from '../../kit/popups/report-failure'
import { translate } from '../../texts/translate'
import { refreshAfter } from '../changes/refresh-after'
import { betweenSaves } from '../documents/between-saves'

const TIME_TO_DECIDE_MS = 10_000

/** What the notice of a change needs to offer the way back. */
export function undoOffer(undoId: number, onUndo: () => unknown) {
  let isTaken = false
  const undo = () => {
    isTaken = true
    onUndo()
  }
  return {
    durationMs: TIME_TO_DECIDE_MS,
    undo,
    onClose: () => isTaken || void window.api.endRemovalOffer(undoId),
  }
}

/** Takes a change back, and resolves once pages show it. A failure is shown to the writer. */
export function takeBack(client: QueryClient, undoId: number, onUndone?: () => void) {
  const undo = () =>
    window.api
      .undoRemoval(undoId)
      .then(onUndone)
      .finally(() => refreshAfter(client, 'removalUndone'))
  return attempt(() => betweenSaves(undo), translate('removal.failedUndo'))
}
