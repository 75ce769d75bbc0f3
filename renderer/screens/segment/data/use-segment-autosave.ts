import type { EditorHandle } from '@pages/editor/host/editor-handle'
import { chainDocumentSave } from '@pages/editor/saves/save-session'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { type SegmentRecord, segmentQueryOptions } from '@pages/foundation/documents/entity-records'
import { useDocumentAutosave } from '@pages/screens/document/saves/use-document-autosave'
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
  const query = segmentQueryOptions(id, { branchId })
  return useDocumentAutosave({
    saveKey,
    handle,
    getStored: () => client.getQueryData<SegmentRecord>(query.queryKey)?.description,
    fetchStored: () => client.fetchQuery({ ...query, staleTime: 0 }),
    store: async ({ document, wordCount, session, origin }) => {
      const saved = await chainDocumentSave(session, documentBase =>
        window.api.updateSegmentContent(id, document, wordCount, { documentBase, origin }),
      )
      client.setQueryData<SegmentRecord>(
        query.queryKey,
        known => known && ({ ...known, ...saved } as SegmentRecord),
      )
      void client.invalidateQueries({ queryKey: queryKeys.projectFiles(saved.project_id) })
      return saved
    },
  })
}
