/*
 * Reads the relationships of one entity or a whole project, and writes both them and the order in
 * which an entity's are listed. Adding, changing and deleting share a mutation that reports
 * 'relationshipsChanged' for the project after success. Reordering takes another path: its answer
 * goes straight into the cached order of the entity.
 */
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import type { Id } from '../keys-under'
import type { WindowApi } from '../window-api'
import { relationshipKeys } from './relationship-keys'

export type Relationship = Awaited<ReturnType<WindowApi['getEntityRelationships']>>[number]
export type RelationshipEnd = Relationship['source']
export type RelationshipOrder = Awaited<ReturnType<WindowApi['getRelationshipOrder']>>

/**
 * An id of 0 keeps the query idle even when the caller enables it.
 */
export const useEntityRelationships = ({ type, id }: DocumentOwner, enabled = true) =>
  useQuery({
    queryKey: relationshipKeys.relationships(type, id),
    queryFn: () => window.api.getEntityRelationships(type, id),
    enabled: enabled && id !== 0,
  })

export const useProjectRelationships = (projectId: Id) =>
  useQuery({
    queryKey: relationshipKeys.projectRelationships(projectId),
    queryFn: () => window.api.getProjectRelationships(projectId!),
    enabled: Boolean(projectId),
  })

function useRelationshipMutation<Change, Result>(
  projectId: number,
  mutationFn: (change: Change) => Promise<Result>,
) {
  const client = useQueryClient()
  return useMutation({
    mutationFn,
    // Reported for the whole project and not for one entity, since a relationship has two ends and
    // both may be on show.
    onSuccess: () => refreshAfter(client, 'relationshipsChanged', { projectId }),
  })
}

/**
 * Two sources and three targets ask for six relationships, all of the one type and with the same
 * notes.
 */
type NewRelationships = {
  readonly sources: readonly DocumentOwner[]
  readonly targets: readonly DocumentOwner[]
  readonly typeId: number
  readonly notes?: string
}

/** Relates every source to every target. */
export const useAddRelationships = (projectId: number) =>
  useRelationshipMutation(projectId, (request: NewRelationships) =>
    window.api.addRelationships({ projectId, ...request }),
  )

/**
 * A mutation takes a single argument, so the id travels with the patch and is split off before the
 * call.
 */
type RelationshipPatch = Parameters<WindowApi['updateRelationship']>[1] & { readonly id: number }

export const useUpdateRelationship = (projectId: number) =>
  useRelationshipMutation(projectId, ({ id, ...patch }: RelationshipPatch) =>
    window.api.updateRelationship(id, patch),
  )

export const useDeleteRelationship = (projectId: number) =>
  useRelationshipMutation(projectId, (id: number) => window.api.deleteRelationship(id))

export const useRelationshipOrder = ({ type, id }: DocumentOwner, enabled = true) =>
  useQuery({
    queryKey: relationshipKeys.relationshipOrder(type, id),
    queryFn: () => window.api.getRelationshipOrder(type, id),
    enabled,
  })

/**
 * A reordering holds either the keys of the groups or the ids within one group, not a mix.
 */
export type Reordering =
  | { readonly groupKeys: readonly string[] }
  | { readonly groupKey: string; readonly relationshipIds: readonly number[] }

/** Stores the order of an entity's groups, or of the relationships in one group. */
export function useReorderRelationships({ type, id }: DocumentOwner) {
  const client = useQueryClient()
  return useMutation({
    // The presence of `groupKeys` decides: { groupKeys: ['b', 'a'] } moves groups, { groupKey:
    // 'a', relationshipIds: [3, 1] } moves items in group a.
    mutationFn: (order: Reordering) =>
      'groupKeys' in order
        ? window.api.reorderRelationshipGroups(type, id, order.groupKeys)
        : window.api.reorderRelationshipItems(type, id, order.groupKey, order.relationshipIds),
    // The answer replaces the whole cached order without a refetch, so both calls must return the
    // full order and not just the part that moved.
    onSuccess: stored => client.setQueryData(relationshipKeys.relationshipOrder(type, id), stored),
  })
}
