import { queryOptions, useQuery } from '@tanstack/react-query'
import { projectKeys } from '../projects/project-keys'
import type { WindowApi } from '../window-api'

/** A book on any shelf, the archive's included. */
export type ShelvedProject = Awaited<ReturnType<WindowApi['getArchivedProjects']>>[number]

/** A book as the library lists it, with the number of its documents. */
export type LibraryProject = Awaited<ReturnType<WindowApi['getAllProjects']>>[number]

export const activeProjectsQueryOptions = queryOptions({
  queryKey: projectKeys.projects(),
  queryFn: () => window.api.getAllProjects(),
})

/** `staleTime` is how old a list may be, in milliseconds, that isn't asked for again on mount. */
export const useActiveProjects = (staleTime = 0) =>
  useQuery({ ...activeProjectsQueryOptions, staleTime })

export const useArchivedProjects = () =>
  useQuery({
    queryKey: projectKeys.archivedProjects(),
    queryFn: () => window.api.getArchivedProjects(),
  })
