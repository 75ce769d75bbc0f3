/*
 * Adds, renames and deletes the aliases of a concept, and looks up how often one is used. The
 * three writing hooks share `useAliasMutation`, which refreshes the affected queries once a write
 * succeeds. The usage count is fetched only on request.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { ConceptRecord } from '../documents/entity-records'
import { conceptKeys } from './concept-keys'

export type ConceptAlias = ConceptRecord['aliases'][number]

type Concept = Pick<ConceptRecord, 'id' | 'project_id'>

/**
 * After a failed write nothing is refreshed, as only `onSuccess` does it.
 */
function useAliasMutation<Change, Result>(
  { id, project_id: projectId }: Concept,
  mutationFn: (change: Change) => Promise<Result>,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn,
    // `id` is the concept's, even when the change itself names an alias.
    onSuccess: () => refreshAfter(client, 'conceptAliasesChanged', { projectId, id }),
  })
}

export const useAddConceptAlias = (concept: Concept) =>
  useAliasMutation(concept, (name: string) => window.api.addConceptAlias(concept.id, name))

/**
 * Here `id` is the alias's; the concept serves only the refresh.
 */
export const useUpdateConceptAlias = (concept: Concept) =>
  useAliasMutation(concept, ({ id, name }: Pick<ConceptAlias, 'id' | 'name'>) =>
    window.api.updateConceptAlias(id, { name }),
  )

export const useDeleteConceptAlias = (concept: Concept) =>
  useAliasMutation(concept, (aliasId: number) => window.api.deleteConceptAlias(aliasId))

/** Returns a function that counts the mentions showing an alias. */
export function useConceptAliasUsage() {
  const client = useQueryClient()
  // A count younger than 15 seconds comes from the cache without a new request.
  return (aliasId: number) =>
    client.fetchQuery({
      queryKey: conceptKeys.conceptAliasUsage(aliasId),
      queryFn: () => window.api.getConceptAliasUsage(aliasId),
      staleTime: 15_000,
    })
}
