/*
 * Reads the setup record and changes the writer's name in it.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { workspaceKeys } from './workspace-keys'

/** The writer's name, and where the workspace lies. */
export const useSetupRecord = () =>
  useQuery({ queryKey: workspaceKeys.setup(), queryFn: () => window.api.getSetup() })

export function useUpdateSetupName() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (name: string) => window.api.updateSetupName(name),
    // The answer goes straight into the cache under the key that useSetupRecord reads, without
    // another request.
    onSuccess: setup => client.setQueryData(workspaceKeys.setup(), setup),
  })
}
