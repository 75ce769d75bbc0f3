import { useQuery } from '@tanstack/react-query'
import { documentKeys } from '../documents/document-keys'

/** The names that the mentions of a project show. Its key makes it stale whenever such a name changes. */
export const useCurrentNames = (projectId: number) =>
  useQuery({
    queryKey: documentKeys.entityDisplay(projectId, 'names'),
    queryFn: () => window.api.getCurrentNames(projectId),
  })
