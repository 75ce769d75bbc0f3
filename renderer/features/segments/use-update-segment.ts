import { applyBranchSaveToCache } from '@pages/features/documents/saves/branch-save-cache'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { showFields, takeFieldsBack } from '@pages/foundation/data/optimistic-fields'
import { saveInSession } from '@pages/foundation/saves/save-session'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshAfterSegmentUpdate } from './refresh-after-segment-update'
import { isTextUpdate, type SegmentUpdate } from './segment-update'

type Options = {
  /** An editor saves again and again, and nobody asks later how one of its saves went. */
  readonly autosave?: boolean
}

/** Stores a segment's text, or other fields of it; fields show before they are stored. */
export function useUpdateSegment({ autosave = false }: Options = {}) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['updateSegment'],
    gcTime: autosave ? 0 : undefined,
    mutationFn: sendUpdate,
    onMutate: async update => {
      if (isTextUpdate(update)) return undefined
      const { id, ...fields } = update
      return showFields(client, documentKeys.segment(id), fields)
    },
    onError: (_, __, shown) => takeFieldsBack(client, shown),
    onSuccess: (saved, update) =>
      saved.isPrimaryBranch
        ? refreshAfterSegmentUpdate(client, update, saved)
        : applyBranchSaveToCache(client, { type: 'segment', id: update.id }, saved),
  })
}

function sendUpdate(update: SegmentUpdate) {
  if (!isTextUpdate(update)) return window.api.updateSegment(update)
  const { id, description, word_count, saveSession, origin } = update
  return saveInSession(saveSession, documentBase =>
    window.api.updateSegmentContent(id, description, word_count, { documentBase, origin }),
  )
}
