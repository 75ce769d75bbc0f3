/*
 * Reads which services are switched on for a project, and stores changes to those switches. The
 * cached list of switches is the shared state: a change is written there first, then replaced by
 * the stored answer or put back on failure. Once the change has settled either way, the results of
 * that service are reset.
 */
import type { ProjectService, ProjectServiceId } from '@shared/dialogue/project-services'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import type { Id } from '../keys-under'
import { linkKeys } from '../links/link-keys'
import { preferenceKeys } from '../preferences/preference-keys'
import { dialogueKeys } from './dialogue-keys'

/** The prefix under which each service's results are cached. */
export const serviceResultKeys = {
  'segment-overlap': linkKeys.segmentOverlapSuggestions,
  'dialogue-intelligence': dialogueKeys.dialogueIntelligence,
} satisfies Record<ProjectServiceId, unknown>

export const useProjectServices = (projectId: Id) =>
  useQuery({
    queryKey: preferenceKeys.projectServices(projectId),
    // The assertion holds because `enabled` keeps the query from running without a project id.
    queryFn: () => window.api.getProjectServicePreferences(projectId!),
    enabled: Boolean(projectId),
    staleTime: 60_000,
  })

/** `isEnabled` is false until the switches have been read. */
export function useProjectService(projectId: Id, serviceId: ProjectServiceId) {
  const preferences = useProjectServices(projectId)
  // A service missing from the list counts as switched off, just like one that is listed as
  // disabled.
  const isEnabled = preferences.data?.some(({ id, enabled }) => id === serviceId && enabled)
  return { isEnabled: isEnabled ?? false, preferences }
}

/** Switching off takes the results from the screen at once; switching on reads them once it is stored. */
export function useSetProjectServiceEnabled(projectId: number) {
  const client = useQueryClient()
  const queryKey = preferenceKeys.projectServices(projectId)
  return useMutation({
    mutationKey: ['projectServiceEnabled', projectId],
    mutationFn: ({ id, enabled }: ProjectService) =>
      window.api.setProjectServiceEnabled(projectId, id, enabled),
    onMutate: async change => {
      // A read still under way could otherwise land after the optimistic write and show the old
      // switch again.
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<readonly ProjectService[]>(queryKey)
      // If the switches were never read, this stays undefined, and `setQueryData` then writes
      // nothing.
      const switched = previous?.map(service => (service.id === change.id ? change : service))
      client.setQueryData(queryKey, switched)
      return previous
    },
    onSuccess: services => client.setQueryData(queryKey, services),
    // `previous` is what `onMutate` returned, the list from before the switch.
    onError: (_, __, previous) => client.setQueryData(queryKey, previous),
    onSettled: (_, __, { id }) =>
      void client.resetQueries({ queryKey: serviceResultKeys[id](projectId) }),
  })
}
