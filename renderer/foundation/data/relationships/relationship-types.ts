/*
 * Reads a project's relationship types and creates, changes or deletes them. The three writing
 * hooks go through one shared mutation, which touches no cached list itself but reports
 * 'relationshipTypesChanged' for the project once the main process has answered.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { relationshipKeys } from './relationship-keys'

export type RelationshipType = Awaited<ReturnType<WindowApi['createRelationshipType']>>

export type RelationshipTypeFields = Readonly<
  Record<'name' | 'description' | 'icon' | 'color' | 'source_label' | 'target_label', string>
>

export const useRelationshipTypes = (projectId: Id) =>
  useQuery({
    queryKey: relationshipKeys.relationshipTypes(projectId),
    // Runs only with a project id, as `enabled` demands; hence the `!`.
    queryFn: () => window.api.getRelationshipTypesByProject(projectId!),
    enabled: Boolean(projectId),
    staleTime: 60_000,
  })

function useTypeMutation<Change, Result>(
  projectId: number,
  mutationFn: (change: Change) => Promise<Result>,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn,
    // The refresh is returned, so the mutation stays pending until it is done. A failed write does
    // not get here and refreshes nothing.
    onSuccess: () => refreshAfter(client, 'relationshipTypesChanged', { projectId }),
  })
}

/**
 * The fields are passed by position and are all strings, so the compiler cannot notice two that
 * are swapped.
 */
export const useCreateRelationshipType = (projectId: number) =>
  useTypeMutation(projectId, (type: RelationshipTypeFields) =>
    window.api.createRelationshipType(
      projectId,
      type.name,
      type.description,
      type.icon,
      type.color,
      type.source_label,
      type.target_label,
    ),
  )

/**
 * Only the fields that were given are sent: { id: 3, color: 'red' } calls the API with 3 and {
 * color: 'red' }.
 */
export const useUpdateRelationshipType = (projectId: number) =>
  useTypeMutation(
    projectId,
    ({ id, ...fields }: Partial<RelationshipTypeFields> & { readonly id: number }) =>
      window.api.updateRelationshipType(id, fields),
  )

/** Moves a type to the trash, with all its relationships. */
export const useDeleteRelationshipType = (projectId: number) =>
  useTypeMutation(projectId, (id: number) => window.api.deleteRelationshipType(id))
