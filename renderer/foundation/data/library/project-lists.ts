import { useQuery } from '@tanstack/react-query'
import { projectKeys } from '../projects/project-keys'
import type { WindowApi } from '../window-api'

/** A book on any shelf, the archive's included. */
export type ShelvedProject = Awaited<ReturnType<WindowApi['getArchivedProjects']>>[number]

/** A book as the library lists it, with the number of its documents. */
export type LibraryProject = Awaited<ReturnType<WindowApi['getAllProjects']>>[number]

export const useActiveProjects = () =>
  useQuery({ queryKey: projectKeys.projects(), queryFn: () => window.api.getAllProjects() })

export const useArchivedProjects = () =>
  useQuery({
    queryKey: projectKeys.archivedProjects(),
    queryFn: () => window.api.getArchivedProjects(),
  })
