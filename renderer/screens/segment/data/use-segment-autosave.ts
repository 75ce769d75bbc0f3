/*
 * Connects the general document autosave to segments by telling it how to read the stored text and
 * how to write a new one. The timing and the handling of the editor are left to
 * `useDocumentAutosave`.
 */
import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { useDocumentAutosave } from '@pages/features/documents/saves/use-document-autosave'
import type { SavedText } from '@pages/features/segments/segment-update'
import { useUpdateSegment } from '@pages/features/segments/use-update-segment'
import {
  type SegmentRecord,
  segmentQueryOptions,
} from '@pages/foundation/data/documents/entity-records'
import { useQueryClient } from '@tanstack/react-query'
import type { RefObject } from 'react'

/** Keeps the text of the open segment stored while it is written. */
export function useSegmentAutosave(
  id: number,
  branchId: number | null,
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  const client = useQueryClient()
  const { mutateAsync: update } = useUpdateSegment({ autosave: true })
  // Shared by both reads below, so that they concern the same segment on the same branch.
  const query = segmentQueryOptions(id, { branchId })
  return useDocumentAutosave<SavedText>({
    saveKey,
    handle,
    // Looks only in the cache and sends no request; undefined while the segment is not there.
    getStored: () => client.getQueryData<SegmentRecord>(query.queryKey)?.description,
    // With `staleTime: 0` a cached record counts as stale, so this fetches instead of returning
    // the cache.
    fetchStored: () => client.fetchQuery({ ...query, staleTime: 0 }),
    store: ({ document, wordCount, session, origin }) =>
      update({
        id,
        description: document,
        word_count: wordCount,
        saveSession: session,
        origin,
      }) as Promise<SavedText>,
  })
}
