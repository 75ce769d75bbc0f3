/*
 * Reads how the library is organized. The key has no parameters, so its readers share one cache
 * entry.
 */
import { useQuery } from '@tanstack/react-query'
import type { WindowApi } from '../window-api'
import { libraryKeys } from './library-keys'

export type LibraryOrganization = Awaited<ReturnType<WindowApi['getLibraryOrganization']>>

/** The shelves and series. */
export const useLibraryOrganization = () =>
  useQuery({
    queryKey: libraryKeys.libraryOrganization(),
    queryFn: () => window.api.getLibraryOrganization(),
  })
