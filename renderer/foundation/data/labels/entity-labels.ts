/*
 * Reads the tags of one entity and adds, removes, reorders or toggles them. The changes go through
 * one mutation, which refreshes after success and reports a failure to the user. The entity
 * travels with each change, so the add, remove and reorder hooks aren't tied to one entity.
 */
import type { LabelledEntityType } from '@shared/labels/label-scopes'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/popups/report-failure'
import { refreshAfter } from '../changes/refresh-after'
import { labelKeys } from './label-keys'

export type LabelledEntity = {
  readonly projectId: number
  readonly entityType: LabelledEntityType
  readonly entityId: number
}

/** The tags of one entity, in its order. */
export const useEntityLabels = ({ entityType, entityId }: LabelledEntity, enabled = true) =>
  useQuery({
    queryKey: labelKeys.entityLabels(entityType, entityId),
    queryFn: () => window.api.getEntityLabels(entityType, entityId),
    // The cache holds the assignments and only readers get bare labels, so anything written under
    // this key must be assignments.
    select: assignments => assignments.map(({ label }) => label),
    enabled,
  })

function useEntityLabelChange<Change>(send: (change: LabelledEntity & Change) => Promise<unknown>) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (change: LabelledEntity & Change) => send(change),
    // `entity` is the whole change that was sent; the refresh takes the project and the entity
    // from it.
    onSuccess: (_, entity) => refreshAfter(client, 'entityLabelsChanged', entity),
    onError: reportFailure,
  })
}

/** A kanban tag replaces the entity's other one. */
export const useAddEntityLabel = () =>
  useEntityLabelChange<{ labelId: number }>(change => window.api.addEntityLabel(change))

/** A note that was only in the column of the tag is in the trash then. */
export function useRemoveEntityLabel() {
  const client = useQueryClient()
  return useEntityLabelChange<{ labelId: number }>(async change => {
    const { isNoteTrashed } = await window.api.removeEntityLabel(change)
    const { projectId } = change
    // Runs before the general refresh in `onSuccess`, which waits for this function to finish.
    if (isNoteTrashed) await refreshAfter(client, 'noteDeleted', { projectId })
  })
}

export const useReorderEntityLabels = () =>
  useEntityLabelChange<{ labelIds: number[] }>(change => window.api.reorderEntityLabels(change))

export function useToggleEntityLabel({ projectId, entityType, entityId }: LabelledEntity) {
  const { mutate: add } = useAddEntityLabel()
  const { mutate: remove } = useRemoveEntityLabel()
  // `isSelected` is the state before the click: a selected tag is removed, any other is added.
  return (labelId: number, isSelected: boolean) =>
    (isSelected ? remove : add)({ projectId, entityType, entityId, labelId })
}
