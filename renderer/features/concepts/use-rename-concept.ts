import { renameThroughOpenEditors } from '@pages/features/documents/rename/open-entity-editors'
import { whenDocumentStored } from '@pages/features/documents/saves/document-saves'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshAfterConceptText } from './concept-cache'

/** Renames a concept. The name is also the title in its text, so an open editor does it if there is one. */
export function useRenameConcept() {
  const client = useQueryClient()
  const projectId = useOpenProjectId()
  return useMutation({
    mutationKey: ['renameConcept'],
    mutationFn: async ({ id, title }: { readonly id: number; readonly title: string }) => {
      const owner = { type: 'concept', id } as const
      if ((await renameThroughOpenEditors(owner, title)).handled) return
      await whenDocumentStored(projectId, owner)
      await refreshAfterConceptText(client, await window.api.renameConcept(id, title))
    },
  })
}
