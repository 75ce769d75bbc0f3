/*
 * Deletes a segment in a fixed order: its page is left, the request goes out through
 * `withSavesSettled`, and then the caches follow. The project id plays no part in the request; it
 * is needed afterwards to find the cached project files.
 */
import { withSavesSettled } from '@pages/features/documents/saves/document-saves'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { useLeavePage } from '@pages/workspace/use-leave-page'
import { entityPath } from '@shared/content/entity-path'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { removeFromProjectFiles } from './segment-cache'

type SegmentToDelete = { readonly id: number; readonly project_id: number }

/** Moves a segment to the trash. */
export function useDeleteSegment() {
  const client = useQueryClient()
  const leave = useLeavePage()
  return useMutation({
    mutationKey: ['deleteSegment'],
    mutationFn: async ({ id }: SegmentToDelete) => {
      // Comes first, so the page is not left showing a segment that is gone. If leaving fails,
      // nothing is deleted.
      await leave(path => path === entityPath('segment', id))
      await withSavesSettled(
        () => window.api.deleteSegment({ id }),
        owner => owner.type === 'segment' && owner.id === id,
      )
    },
    onSuccess: async (_, { id, project_id: projectId }) => {
      // Takes the segment out of the cached list at once, before the refresh has been waited for.
      removeFromProjectFiles(client, projectId, id)
      await refreshAfter(client, 'segmentDeleted', { projectId, id })
    },
  })
}
