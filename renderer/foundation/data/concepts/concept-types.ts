/*
 * Reads a project's concept types and creates, edits and moves them. Each mutation calls the main
 * API and then reports its own kind of change to `refreshAfter`, which brings the cached lists up
 * to date. Moving covers concepts too, since both lie in one tree.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { conceptKeys } from './concept-keys'

/**
 * Derived from the API, so it follows any change to what the call returns.
 */
export type ConceptType = Awaited<ReturnType<WindowApi['getConceptTypesByProject']>>[number]

type TypeFields = Parameters<WindowApi['updateConceptType']>[1]

export const useConceptTypes = (projectId: Id) =>
  useQuery({
    queryKey: conceptKeys.conceptTypes(projectId),
    // The `!` relies on `enabled`, which stops automatic fetches without a project. A manual
    // `refetch` ignores `enabled`, so don't call it then.
    queryFn: () => window.api.getConceptTypesByProject(projectId!),
    enabled: Boolean(projectId),
    staleTime: 60_000,
  })

type NewType = Pick<TypeFields, 'icon' | 'color' | 'description'> & {
  readonly name: string
  readonly parentTypeId: Id
}

export function useCreateConceptType(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['createConceptType'],
    // `options` is what remains: icon, color and description.
    mutationFn: ({ name, parentTypeId, ...options }: NewType) =>
      window.api.createConceptType(projectId, name, parentTypeId, options),
    onSuccess: () => refreshAfter(client, 'conceptTypeCreated', { projectId }),
  })
}

export function useUpdateConceptType(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['updateConceptType'],
    // The id is taken out, so `fields` holds only the values to change.
    mutationFn: ({ id, ...fields }: TypeFields & { readonly id: number }) =>
      window.api.updateConceptType(id, fields),
    // `update` is the whole argument of the mutation, id included, so the refresh can depend on
    // which fields were given.
    onSuccess: (_, update) => refreshAfter(client, 'conceptTypeUpdated', { projectId, update }),
  })
}

export type ConceptTreeMove = {
  readonly itemType: 'concept' | 'concept-type'
  readonly id: number
  readonly parentTypeId: Id
  /** The slot as the writer sees the list; the end without one. */
  readonly index?: number
}

/** Moves a concept or a type under another type, or to the top. */
export function useMoveInConceptTree(projectId: number) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['moveInConceptTree'],
    // The id alone doesn't tell a concept from a type, so `itemType` picks the call.
    mutationFn: async ({ itemType, id, parentTypeId, index }: ConceptTreeMove) => {
      if (itemType === 'concept') await window.api.moveConceptToType(id, parentTypeId, index)
      else await window.api.moveConceptType(id, parentTypeId, index)
    },
    onSuccess: () => refreshAfter(client, 'conceptTreeRearranged', { projectId }),
  })
}
