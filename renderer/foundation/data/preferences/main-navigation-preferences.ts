import type { MainNavigationPreferences } from '@shared/preferences/main-navigation-preferences'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { reportFailure } from '../../kit/popups/report-failure'
import { preferenceKeys } from './preference-keys'

export const useMainNavigationPreferences = (projectId: number) =>
  useQuery({
    queryKey: preferenceKeys.mainNavigationPreferences(projectId),
    queryFn: () => window.api.getMainNavigationPreferences(projectId),
  })

/** The segments and concepts that can be pinned, read anew each time they are offered. */
export const usePinCandidates = (projectId: number) =>
  useQuery({
    queryKey: preferenceKeys.pinCandidates(projectId),
    queryFn: () => window.api.getMainNavigationShortcutCandidates(projectId),
    gcTime: 0,
  })

const mutationKey = ['upsertMainNavigationPreferences']

/** Stores the whole list. Changes show at once, and reach the database in the order they were made. */
export function useUpsertMainNavigationPreferences() {
  const client = useQueryClient()
  /** The response to an earlier change lacks the later ones, and the next list is built from what is shown. */
  const isLastChange = () => client.isMutating({ mutationKey }) === 1
  return useMutation({
    mutationKey,
    scope: { id: 'upsertMainNavigationPreferences' },
    mutationFn: (preferences: MainNavigationPreferences) =>
      window.api.upsertMainNavigationPreferences(preferences),
    onMutate: async preferences => {
      const queryKey = preferenceKeys.mainNavigationPreferences(preferences.projectId)
      await client.cancelQueries({ queryKey })
      const previous = client.getQueryData<MainNavigationPreferences>(queryKey)
      client.setQueryData(queryKey, preferences)
      return previous
    },
    onError: (error, { projectId }, previous) => {
      reportFailure(error)
      if (!isLastChange()) return
      const queryKey = preferenceKeys.mainNavigationPreferences(projectId)
      client.setQueryData(queryKey, previous)
      // The previous list may contain an earlier change that has failed as well.
      void client.invalidateQueries({ queryKey })
    },
    onSuccess: stored => {
      if (!isLastChange()) return
      client.setQueryData(preferenceKeys.mainNavigationPreferences(stored.projectId), stored)
    },
  })
}
