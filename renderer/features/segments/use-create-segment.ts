import { folderGraphQueryKey } from '@pages/foundation/data/folders/planning-graphs'
import { markStale } from '@pages/foundation/data/mark-stale'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { addToProjectFiles } from './segment-cache'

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
    onSuccess: async made => {
      addToProjectFiles(client, made)
      void markStale(client, [queryKeys.projectWordFrequency()])
      if (navigateOnSuccess) await goTo(`/segments/${made.id}`)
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
    onSuccess: (made, folderId) => {
      addToProjectFiles(client, made)
      return markStale(client, [
        folderId ? folderGraphQueryKey(folderId) : queryKeys.segmentGraph(),
      ])
    },
  })
}
