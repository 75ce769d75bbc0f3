/*
 * Reads and changes how a sidebar tree is displayed, with one cache entry for each project and
 * scope. A change is laid over the cached entry at once, then sent to the main process. Its
 * answer, or on failure the entry from before, is written back only if no other change of that
 * scope is still pending.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/popups/report-failure'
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
    // `enabled` holds the query back while the id is null, undefined or 0, which is what the `!`
    // relies on.
    queryFn: () => window.api.getSidebarTagDisplayPreferences(projectId!, scope),
    enabled: Boolean(projectId),
  })

/**
 * Shared by every use of the hook, so that changes made from different components are counted
 * together.
 */
const mutationKey = ['upsertSidebarTagDisplayPreferences']

export function useUpsertSidebarTagDisplayPreferences() {
  const client = useQueryClient()
  /** The response to an earlier change lacks the later ones, and the next one is built from what is shown. */
  const isLastChange = ({ scope }: Change) =>
    client.isMutating({
      mutationKey,
      // The change being settled still counts as pending in its own callbacks, so 1 means that it
      // is alone. After two quick changes the first to settle sees 2 and leaves the cache as it
      // is.
      predicate: ({ state }) => (state.variables as Change).scope === scope,
    }) === 1
  const keyOf = ({ projectId, scope }: Change) =>
    preferenceKeys.sidebarTagDisplayPreferences(projectId, scope)
  return useMutation({
    mutationKey,
    mutationFn: (change: Change) => window.api.upsertSidebarTagDisplayPreferences(change),
    onMutate: async ({ scope, ...change }) => {
      const queryKey = keyOf({ scope, ...change })
      // A fetch already under way would otherwise finish later and overwrite the change with older
      // values.
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<SidebarTagDisplayPreferences>(queryKey)
      // With nothing cached there is no full entry to build on, so the change shows only once it
      // is stored.
      if (previous) client.setQueryData(queryKey, { ...previous, ...change })
      return previous
    },
    onError: (error, change, previous) => {
      reportFailure(error)
      if (!isLastChange(change)) return
      if (previous) client.setQueryData(keyOf(change), previous)
      // The previous values may contain an earlier change that has failed as well.
      void client.invalidateQueries({ queryKey: keyOf(change) })
    },
    onSuccess: async (stored, change) => {
      if (isLastChange(change)) client.setQueryData(keyOf(change), stored)
      // Tests for undefined, since switching the rule off with `false` changes the counts as well.
      if (change.excludeAllConceptsFromWordCount !== undefined) {
        await refreshAfter(client, 'wordCountRuleChanged', { projectId: change.projectId })
      }
    },
  })
}
