import { queryKeys } from '@pages/foundation/data/query-keys'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import type { QueryClient } from '@tanstack/react-query'
import type { createStore } from 'jotai'

/** Asks for what decides the first screen while the page is still getting ready. */
export function askForFirstScreen(
  client: QueryClient,
  store: ReturnType<typeof createStore>,
): void {
  const prefetch = (queryKey: readonly unknown[], queryFn: () => Promise<unknown>) =>
    void client.prefetchQuery({ queryKey, queryFn, retry: false })
  prefetch(queryKeys.tutorial(), () => window.api.getTutorialCompleted())
  const projectId = store.get(currentProjectIdAtom)
  if (!projectId) return
  prefetch(queryKeys.project(projectId), () => window.api.getProjectById(projectId))
  void import('../project-workspace')
}
