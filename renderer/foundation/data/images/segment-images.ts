/*
 * Changes which reference images a segment has. The three hooks differ only in the call they send;
 * a shared mutation refreshes what depends on the segment's images once that call succeeds.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'

/**
 * `Change` must carry the `segmentId`, because the calls answer nothing and the refresh takes the
 * id from the variables.
 */
function useReferenceImageMutation<Change extends { readonly segmentId: number }>(
  action: string,
  mutationFn: (change: Change) => Promise<void>,
) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['segment', 'image-reference', action],
    mutationFn,
    // The promise is returned, so the mutation stays pending until the refresh has settled.
    onSuccess: (_, { segmentId }) =>
      refreshAfter(client, 'segmentImagesChanged', { id: segmentId }),
  })
}

type Changes = { readonly segmentId: number; readonly add: number[]; readonly remove: number[] }
type Reference = { readonly segmentId: number; readonly imageId: number }

/** Attaches and detaches the reference images of a segment. */
export const useChangeSegmentImages = () =>
  useReferenceImageMutation('change', ({ segmentId, ...changes }: Changes) =>
    window.api.changeSegmentImages(segmentId, changes),
  )

export const useRemoveSegmentImage = () =>
  useReferenceImageMutation('remove', ({ segmentId, imageId }: Reference) =>
    window.api.removeSegmentImage(segmentId, imageId),
  )

export const useReplaceSegmentImage = () =>
  useReferenceImageMutation(
    'replace',
    (change: Reference & { readonly replacementImageId: number }) =>
      window.api.replaceSegmentImage(change.segmentId, change.imageId, change.replacementImageId),
  )
