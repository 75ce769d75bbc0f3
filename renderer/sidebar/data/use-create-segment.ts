import { queryKeys } from '@pages/foundation/data/query-keys'
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { markStale } from './mark-stale'
import { folderGraphQueryKey } from './planning-graphs'

function useSendSegment() {
  const projectId = useOpenProjectId()
  return (folderId?: number | null) => {
    if (!projectId) throw new Error('No active project selected')
    return window.api.createSegment(projectId, folderId ?? null)
  }
}

/** Makes a segment in a folder, or at the top, and opens it. */
export function useCreateSegment(
  folderId?: number | null,
  { navigateOnSuccess = true }: { readonly navigateOnSuccess?: boolean } = {},
) {
  const client = useQueryClient()
  const goTo = useGoTo()
  const create = useSendSegment()
  return useMutation({
    mutationKey: ['createSegment', folderId],
    mutationFn: async () => create(folderId),
    onSuccess: async ({ id, project_id }) => {
      await markStale(client, [
        queryKeys.projectWordFrequency(),
        queryKeys.projectFiles(project_id),
      ])
      if (navigateOnSuccess) await goTo(`/segments/${id}`)
    },
  })
}

/** The same for views that plan a book and go on showing it. Each has a name of its own. */
export function useCreatePlanningSegment(view: string) {
  const client = useQueryClient()
  const create = useSendSegment()
  return useMutation({
    mutationKey: ['createPlanningSegment', view],
    mutationFn: async (folderId?: number) => create(folderId),
    onSuccess: ({ project_id }, folderId) =>
      markStale(client, [
        queryKeys.projectFiles(project_id),
        folderId ? folderGraphQueryKey(folderId) : queryKeys.segmentGraph(),
      ]),
  })
}
