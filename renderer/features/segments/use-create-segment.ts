/*
 * Creates segments through `window.api` and enters the answer in the cached project files before a
 * wider refresh begins. Both hooks send through the same helper, which needs an open project. They
 * differ in what follows: one can go to the new segment's page, the other leaves the view as it is
 * and waits for the refresh.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { typeMeanwhile } from '@pages/workspace/typing/typed-ahead'
import { entityPath } from '@shared/content/entity-path'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { addToProjectFiles } from './segment-cache'

function useSendSegment() {
  const projectId = useOpenProjectId()
  return (folderId?: number | null) => {
    // Thrown before any promise exists. Both hooks call this inside an async function, so it
    // reaches the mutation as an ordinary failure.
    if (!projectId) throw new Error('No active project selected')
    return window.api.createSegment(projectId, folderId ?? null)
  }
}

/**
 * Used both for the typing done meanwhile and for the navigation, so the two agree on the path.
 */
const requestFor = ({ id }: { readonly id: number }) => ({
  path: entityPath('segment', id),
  selectsTitle: true,
})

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
    mutationFn: () => {
      const send = async () => create(folderId)
      return navigateOnSuccess ? typeMeanwhile(send, { into: requestFor }) : send()
    },
    onSuccess: async made => {
      addToProjectFiles(client, made)
      // Not awaited, so the page opens without waiting for the refresh. The segment is already in
      // the project files by then.
      void refreshAfter(client, 'segmentCreated', { projectId: made.project_id })
      if (navigateOnSuccess) await goTo(requestFor(made).path)
    },
  })
}

/** The same for planning views, which stay open. Each has its own mutation key. */
export function useCreatePlanningSegment(view: string) {
  const client = useQueryClient()
  const create = useSendSegment()
  return useMutation({
    mutationKey: ['createPlanningSegment', view],
    mutationFn: async (folderId?: number) => create(folderId),
    onSuccess: made => {
      addToProjectFiles(client, made)
      // Returned, so the mutation stays pending until the refresh is done.
      return refreshAfter(client, 'segmentCreated', { projectId: made.project_id })
    },
  })
}
