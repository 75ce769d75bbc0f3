import { useQuery } from '@tanstack/react-query'
import { documentKeys } from '../documents/document-keys'

/** What all mentions of a project read today. Its key makes it stale with every name that a mention shows. */
export const useCurrentNames = (projectId: number) =>
  useQuery({
    queryKey: documentKeys.entityDisplay(projectId, 'names'),
    queryFn: () => window.api.getCurrentNames(projectId),
  })
