import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { type SegmentRecord, segmentQueryOptions } from '@pages/foundation/documents/entity-records'
import type { SavedText } from '@pages/sidebar/data/segment-update'
import { useUpdateSegment } from '@pages/sidebar/data/use-update-segment'
import { useQueryClient } from '@tanstack/react-query'
import type { RefObject } from 'react'
import { useDocumentAutosave } from '../../document/saves/use-document-autosave'

/** Keeps the text of the open segment stored while it is written. */
export function useSegmentAutosave(
  id: number,
  branchId: number | null,
  saveKey: string,
  handle: RefObject<EditorHandle | null>,
) {
  const client = useQueryClient()
  const { mutateAsync: update } = useUpdateSegment({ autosave: true })
  const query = segmentQueryOptions(id, { branchId })
  return useDocumentAutosave<SavedText>({
    saveKey,
    handle,
    getStored: () => client.getQueryData<SegmentRecord>(query.queryKey)?.description,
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
