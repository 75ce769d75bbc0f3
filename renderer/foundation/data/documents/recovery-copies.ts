import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '../query-keys'

export type RecoveredEntityType = 'segment' | 'concept' | 'note'

export const useEntityEditorRecoveries = (entityType: RecoveredEntityType, entityId: number) =>
  useQuery({
    queryKey: queryKeys.editorRecovery('entity', entityType, entityId),
    queryFn: () => window.api.getEntityEditorRecoveries(entityType, entityId),
  })

export function useDiscardEditorRecovery() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (recoveryId: string) => window.api.discardEditorRecovery(recoveryId),
    onSuccess: () => client.invalidateQueries({ queryKey: queryKeys.editorRecovery() }),
  })
}
