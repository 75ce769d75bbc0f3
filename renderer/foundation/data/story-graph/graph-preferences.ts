import type { GraphPreferences, GraphSettings } from '@shared/planning/graph-preferences'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { refreshAfter } from '../changes/refresh-after'
import { storyGraphKeys } from './story-graph-keys'

export const useGraphPreferences = (projectId: number) =>
  useQuery({
    queryKey: storyGraphKeys.graphPreferences(projectId),
    queryFn: () => window.api.getGraphPreferences(projectId),
  })

/** `preview` only shows a change, as while a slider moves; `save` also stores it. */
export function useUpsertGraphPreferences(projectId: number) {
  const client = useQueryClient()
  const queryKey = storyGraphKeys.graphPreferences(projectId)
  const { mutateAsync } = useMutation({
    mutationFn: (patch: Partial<GraphSettings>) =>
      window.api.upsertGraphPreferences({ ...patch, projectId }),
    // Refetches instead of restoring a snapshot, which would lack later changes: the next edit of the groups sends
    // the whole list, and would delete those.
    onError: () => refreshAfter(client, 'graphPreferencesRefused', { projectId }),
  })
  const preview = (patch: Partial<GraphSettings>) => {
    // A running fetch lacks the change, and nothing refetches after a successful save.
    void client.cancelQueries({ queryKey })
    client.setQueryData<GraphPreferences>(queryKey, known => known && { ...known, ...patch })
  }
  const save = (patch: Partial<GraphSettings>) => {
    preview(patch)
    return mutateAsync(patch)
  }
  return { preview, save }
}
