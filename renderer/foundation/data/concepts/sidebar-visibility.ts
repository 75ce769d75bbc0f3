/*
 * Reads and stores which sidebar sections are shown for a concept, a type or a project. Rows are
 * cached under the project and either one concept or `'defaults'`. `useSidebarVisibility` joins
 * the defaults with the scope's own rows and lets `resolveSidebarVisibility` decide; a write puts
 * the returned rows straight into the same cache entry.
 */
import {
  resolveSidebarVisibility,
  type SidebarVisibilityScope,
  type SidebarVisibilityWrite,
} from '@shared/concepts/sidebar-visibility'
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { conceptKeys } from './concept-keys'
import { useConceptTypes } from './concept-types'

/** The rows of one concept; without one, those of the project and its types. */
export const sidebarVisibilityQueryOptions = (projectId: number, conceptId?: number) =>
  queryOptions({
    queryKey: conceptKeys.conceptSidebarVisibility(projectId, conceptId ?? 'defaults'),
    queryFn: () => window.api.getConceptSidebarVisibility(projectId, conceptId),
    staleTime: 60_000,
  })

/**
 * Undefined for any other scope, which leads to the `'defaults'` entry.
 */
const conceptIdOf = (scope: SidebarVisibilityScope) =>
  scope.kind === 'concept' ? scope.id : undefined

/** Which sections a scope shows. `sections` is absent until everything has loaded. */
export function useSidebarVisibility(
  projectId: number,
  scope: SidebarVisibilityScope,
  conceptTypeId: number | null = null,
) {
  const types = useConceptTypes(projectId)
  const defaults = useQuery(sidebarVisibilityQueryOptions(projectId))
  // For a scope that isn't a concept this has the same key as `defaults`, so both share one cache
  // entry and one fetch.
  const own = useQuery(sidebarVisibilityQueryOptions(projectId, conceptIdOf(scope)))
  const queries = [types, defaults, own]
  return {
    sections:
      types.data &&
      defaults.data &&
      own.data &&
      resolveSidebarVisibility(scope, types.data, [...defaults.data, ...own.data], conceptTypeId),
    isError: queries.some(({ isError }) => isError),
    // Reads all three again, including those that had succeeded.
    refetch: () => Promise.all(queries.map(query => query.refetch())),
  }
}

/**
 * Mutations with one scope id run one after another, so quick changes within a project can't
 * finish out of order.
 */
export function useSetConceptSidebarVisibility(projectId: number, scope: SidebarVisibilityScope) {
  const client = useQueryClient()
  const { queryKey } = sidebarVisibilityQueryOptions(projectId, conceptIdOf(scope))
  return useMutation({
    scope: { id: `conceptSidebarVisibility-${projectId}` },
    mutationFn: (change: Pick<SidebarVisibilityWrite, 'section' | 'visible'>) =>
      window.api.setConceptSidebarVisibility({ projectId, scope, ...change }),
    // A read already under way could arrive later and overwrite the new rows with older ones.
    // `exact` leaves the entries of other concepts alone.
    onMutate: () => client.cancelQueries({ queryKey, exact: true }),
    onSuccess: rows => client.setQueryData(queryKey, rows),
  })
}
