import { withSavesSettled } from '@pages/features/documents/saves/document-saves'
import { invalidateManuscriptsWithSegment } from '@pages/foundation/data/manuscript-queries'
import { markStale } from '@pages/foundation/data/mark-stale'
import { queryKeys } from '@pages/foundation/data/query-keys'
import {
  invalidateProjectAnalysisQueries,
  invalidateWritingProgressQueries,
} from '@pages/foundation/data/stale-queries'
import { toast } from '@pages/foundation/kit/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useLeavePage } from '@pages/workspace/use-leave-page'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { removeFromProjectFiles } from './segment-cache'

type SegmentToDelete = { readonly id: number; readonly project_id: number }

/** Moves a segment to the trash. */
export function useDeleteSegment() {
  const client = useQueryClient()
  const leave = useLeavePage()
  return useMutation({
    mutationKey: ['deleteSegment'],
    mutationFn: ({ id }: SegmentToDelete) =>
      withSavesSettled(
        () => window.api.deleteSegment({ id }),
        owner => owner.type === 'segment' && owner.id === id,
      ),
    onSuccess: async (_, { id, project_id: projectId }) => {
      removeFromProjectFiles(client, projectId, id)
      const refreshed = Promise.all([
        markStale(client, [
          queryKeys.projectWordFrequency(),
          queryKeys.entityDisplay(),
          queryKeys.folder(),
          queryKeys.segmentGraph(),
          queryKeys.manuscriptContent(),
          queryKeys.trash(projectId),
          queryKeys.storyGraphMentions(projectId),
        ]),
        invalidateProjectAnalysisQueries(client, projectId),
        invalidateManuscriptsWithSegment(client, id),
        invalidateWritingProgressQueries(client, projectId),
      ])
      await leave(path => path === `/segments/${id}`)
      toast.success(translate('sidebar.items.segmentDeleted'))
      await markStale(client, [queryKeys.segment(id)])
      await refreshed
    },
  })
}
