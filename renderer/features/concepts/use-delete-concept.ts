import { withSavesSettled } from '@pages/features/documents/saves/document-saves'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { waitForEditorSaves } from '@pages/foundation/saves/wait-for-saves'
import { useLeavePage } from '@pages/workspace/use-leave-page'
import { entityPath } from '@shared/content/entity-path'
import { useMutation, useQueryClient } from '@tanstack/react-query'

/** Moves a concept to the trash, and leaves its page. */
export function useDeleteConcept(projectId: number) {
  const client = useQueryClient()
  const leave = useLeavePage()
  return useMutation({
    mutationKey: ['deleteConcept'],
    mutationFn: async (id: number) => {
      await leave(path => path === entityPath('concept', id))
      await withSavesSettled(
        () => window.api.deleteConcept(id),
        owner => owner.type === 'concept' && owner.id === id,
      )
    },
    onSuccess: () => refreshAfter(client, 'conceptsDeleted', { projectId }),
  })
}

/** Moves a type to the trash with everything in it. An open concept stays open, and offers its restore. */
export function useDeleteConceptType(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['deleteConceptType'],
    mutationFn: async (id: number) => {
      await waitForEditorSaves()
      return window.api.deleteConceptType(id)
    },
    onSuccess: () => refreshAfter(client, 'conceptsDeleted', { projectId }),
  })
}
