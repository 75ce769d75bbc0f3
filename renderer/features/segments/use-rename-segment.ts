/*
 * Renames a segment in one of two ways, which both end in the same kind of answer. An open editor
 * gets the first chance; if none handles it, the request goes to `window.api`. The answer is then
 * merged into the cached segment and the project files, and a refresh follows.
 */
import { renameThroughOpenEditors } from '@pages/features/documents/rename/open-entity-editors'
import { whenDocumentStored } from '@pages/features/documents/saves/document-saves'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { documentKeys } from '@pages/foundation/data/documents/document-keys'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { patchProjectFiles } from './segment-cache'
import type { SavedSegment } from './segment-update'

type Renaming = { readonly id: number; readonly title: string }

/** Renames a segment. Its title is part of its text, so an open editor does it if there is one. */
export function useRenameSegment() {
  const client = useQueryClient()
  const projectId = useOpenProjectId()
  return useMutation({
    mutationKey: ['renameSegment'],
    mutationFn: async ({ id, title }: Renaming) => {
      const owner = { type: 'segment', id } as const
      const renamed = await renameThroughOpenEditors(owner, title)
      // The cast relies on the editor handing back a stored segment: `onSuccess` reads `id` and
      // `project_id` from it.
      if (renamed.handled) return renamed.entity as SavedSegment
      // Text still waiting to be stored contains the old title and could bring it back if it were
      // stored after the renaming.
      await whenDocumentStored(projectId, owner)
      return window.api.renameSegment(id, title)
    },
    onSuccess: async saved => {
      const { id, project_id } = saved
      // For a segment that is not cached the updater returns `undefined`, and then nothing is
      // written. Otherwise the answer would pass for a complete segment.
      client.setQueryData<object>(
        documentKeys.segment(id),
        known => known && { ...known, ...saved },
      )
      patchProjectFiles(client, saved)
      await refreshAfter(client, 'segmentRenamed', { projectId: project_id, id })
    },
  })
}
