/*
 * Updates fields of a segment optimistically. What `showFields` returns becomes the mutation's
 * context, and on failure it goes to `takeFieldsBack`; on success the answer goes on to the
 * refresh instead.
 */
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { showFields, takeFieldsBack } from '@pages/foundation/data/optimistic-fields'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshAfterSegmentUpdate } from './refresh-after-segment-update'
import type { SegmentFieldUpdate } from './segment-update'

/** Stores fields of a segment; they show before they are stored. */
export function useUpdateSegment() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['updateSegment'],
    mutationFn: (update: SegmentFieldUpdate) => window.api.updateSegment(update),
    // The `id` only picks the cache entry and is kept out of the fields that are shown.
    onMutate: ({ id, ...fields }) => showFields(client, documentKeys.segment(id), fields),
    onError: (_, __, shown) => takeFieldsBack(client, shown),
    onSuccess: (saved, update) => refreshAfterSegmentUpdate(client, update, saved),
  })
}
