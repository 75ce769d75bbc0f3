import type { TextToStore } from '@pages/features/documents/saves/autosave-target'
import { applyBranchSaveToCache } from '@pages/features/documents/saves/branch-save-cache'
import { repeatOvertakenReads } from '@pages/foundation/data/documents/entity-records'
import { saveInSession } from '@pages/foundation/saves/save-session'
import { useQueryClient } from '@tanstack/react-query'
import { refreshAfterSegmentUpdate } from './refresh-after-segment-update'

/**
 * Stores an editor's text, after its earlier saves. Not a `useMutation`, which would rerender the whole screen for
 * each of its states, after every pause in typing.
 */
export function useSaveSegmentText() {
  const client = useQueryClient()
  return async (id: number, { document, wordCount, session, origin }: TextToStore) => {
    const answer = await saveInSession(session, documentBase =>
      window.api.updateSegmentContent(id, document, wordCount, { documentBase, origin }),
    )
    // the text comes back only where it was stored in another form
    const saved = { ...answer, description: answer.description ?? document }
    repeatOvertakenReads(client, { type: 'segment', id })
    if (saved.isPrimaryBranch)
      await refreshAfterSegmentUpdate(client, { id, description: document }, saved)
    else await applyBranchSaveToCache(client, { type: 'segment', id }, saved)
    return saved
  }
}
