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
    // No snapshot is put back. It would lack later changes, and the next edit of the groups would
    // send that list whole and delete them.
    onError: () => refreshAfter(client, 'graphPreferencesRefused', { projectId }),
  })
  const preview = (patch: Partial<GraphSettings>) => {
    // A read that is under way lacks the change, and nothing reads again after a save that succeeds.
    void client.cancelQueries({ queryKey })
    client.setQueryData<GraphPreferences>(queryKey, known => known && { ...known, ...patch })
  }
  const save = (patch: Partial<GraphSettings>) => {
    preview(patch)
    return mutateAsync(patch)
  }
  return { preview, save }
}
