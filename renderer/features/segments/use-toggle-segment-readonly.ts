/*
 * Switches the lock of a segment through `window.api` and copies the resulting state into the
 * cache. The request names no wanted state, so calling it twice undoes the first call.
 */
import { whenDocumentStored } from '@pages/features/documents/saves/document-saves'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useMutation, useQueryClient } from '@tanstack/react-query'

type Segment = { readonly id: number; readonly project_id: number }

/** Locks a segment or opens it again. What was typed before is stored first. */
export function useToggleSegmentReadonly() {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['toggleSegmentReadonly'],
    mutationFn: async ({ id, project_id }: Segment) => {
      // Has to finish before the request, or text still waiting would meet a segment that is
      // already locked.
      await whenDocumentStored(project_id, { type: 'segment', id })
      return window.api.toggleSegmentReadonly(id)
    },
    onError: reportFailure,
    onSuccess: async ({ id, readonly, project_id }) => {
      // Only `readonly` is taken from the answer, so the other cached fields keep their present
      // values. A segment that is not cached stays so.
      client.setQueryData<object>(
        documentKeys.segment(id),
        segment => segment && { ...segment, readonly },
      )
      await refreshAfter(client, 'segmentLockToggled', { projectId: project_id, id })
    },
  })
}
