import { useQuery } from '@tanstack/react-query'
import { queryKeys } from '../query-keys'
import type { WindowApi } from '../window-api'

/** A book as the library lists it. */
export type LibraryProject = Awaited<ReturnType<WindowApi['getAllProjects']>>[number]

export const useActiveProjects = () =>
  useQuery({ queryKey: queryKeys.projects(), queryFn: () => window.api.getAllProjects() })

export const useArchivedProjects = () =>
  useQuery({
    queryKey: queryKeys.archivedProjects(),
    queryFn: () => window.api.getArchivedProjects(),
  })
