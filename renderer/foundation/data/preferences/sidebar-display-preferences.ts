import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/report-failure'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { preferenceKeys } from './preference-keys'

export type SidebarScope = 'segments' | 'concepts'
export type SidebarTagDisplayPreferences = Awaited<
  ReturnType<WindowApi['getSidebarTagDisplayPreferences']>
>
type Change = Parameters<WindowApi['upsertSidebarTagDisplayPreferences']>[0]

/** How one of the sidebar's trees looks in a project. */
export const useSidebarTagDisplayPreferences = (
  projectId: number | null | undefined,
  scope: SidebarScope,
) =>
  useQuery({
    queryKey: preferenceKeys.sidebarTagDisplayPreferences(projectId ?? null, scope),
    queryFn: () => window.api.getSidebarTagDisplayPreferences(projectId!, scope),
    enabled: Boolean(projectId),
  })

export function useUpsertSidebarTagDisplayPreferences() {
  const client = useQueryClient()
  const keyOf = ({ projectId, scope }: Change) =>
    preferenceKeys.sidebarTagDisplayPreferences(projectId, scope)
  return useMutation({
    mutationKey: ['upsertSidebarTagDisplayPreferences'],
    mutationFn: (change: Change) => window.api.upsertSidebarTagDisplayPreferences(change),
    onMutate: async ({ scope, ...change }) => {
      const queryKey = keyOf({ scope, ...change })
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<SidebarTagDisplayPreferences>(queryKey)
      if (previous) client.setQueryData(queryKey, { ...previous, ...change })
      return previous
    },
    onError: (error, change, previous) => {
      if (previous) client.setQueryData(keyOf(change), previous)
      reportFailure(error)
    },
    onSuccess: async (stored, change) => {
      client.setQueryData(keyOf(change), stored)
      if (change.excludeAllConceptsFromWordCount !== undefined) {
        await refreshAfter(client, 'wordCountRuleChanged', { projectId: change.projectId })
      }
    },
  })
}
