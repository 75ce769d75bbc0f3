/*
 * Reads the recovery copies kept for one segment, concept or note, and discards a copy by its id,
 * after which `refreshAfter` is told that the copies changed.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { documentKeys } from './document-keys'

export type RecoveredEntityType = 'segment' | 'concept' | 'note'

export const useEntityEditorRecoveries = (entityType: RecoveredEntityType, entityId: number) =>
  useQuery({
    queryKey: documentKeys.editorRecovery('entity', entityType, entityId),
    queryFn: () => window.api.getEntityEditorRecoveries(entityType, entityId),
  })

export function useDiscardEditorRecovery() {
  const client = useQueryClient()
  return useMutation({
    // Only the copy's own id is needed, so the hook isn't tied to one entity.
    mutationFn: (recoveryId: string) => window.api.discardEditorRecovery(recoveryId),
    onSuccess: () => refreshAfter(client, 'recoveryCopiesChanged'),
  })
}
