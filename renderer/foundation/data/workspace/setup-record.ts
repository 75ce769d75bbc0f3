import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { queryKeys } from '../query-keys'

/** The writer's name, and where the workspace lies. */
export const useSetupRecord = () =>
  useQuery({ queryKey: queryKeys.setup(), queryFn: () => window.api.getSetup() })

export function useUpdateSetupName() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (name: string) => window.api.updateSetupName(name),
    onSuccess: setup => client.setQueryData(queryKeys.setup(), setup),
  })
}
