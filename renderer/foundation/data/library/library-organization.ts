import { useQuery } from '@tanstack/react-query'
import type { WindowApi } from '../window-api'
import { libraryKeys } from './library-keys'

export type LibraryOrganization = Awaited<ReturnType<WindowApi['getLibraryOrganization']>>

const NOTHING_YET: LibraryOrganization = { shelves: [], series: [], defaultShelfName: null }

/** The shelves and series; none until they have arrived. */
export function useLibraryOrganization(): LibraryOrganization {
  const { data } = useQuery({
    queryKey: libraryKeys.libraryOrganization(),
    queryFn: () => window.api.getLibraryOrganization(),
  })
  return data ?? NOTHING_YET
}
