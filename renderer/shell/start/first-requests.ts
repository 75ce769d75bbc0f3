import { activeProjectsQueryOptions } from '@pages/foundation/data/library/project-lists'
import { customThemesQueryOptions } from '@pages/foundation/data/preferences/custom-themes'
import { projectQueryOptions } from '@pages/foundation/data/projects/projects'
import { workspaceKeys } from '@pages/foundation/data/workspace/workspace-keys'
import { currentProjectIdAtom } from '@pages/foundation/preferences/interface-preferences'
import { activeTabAtom } from '@pages/workspace/tabs/tab-store'
import { HOME_PATH } from '@pages/workspace/tabs/workspace-tab'
import type { QueryClient } from '@tanstack/react-query'
import type { createStore } from 'jotai'
import { preloadPage } from '../routes/page-screens'
import { NoProjectLanding, ProjectWorkspace } from '../window-parts'

/** Asks for what decides the first screen while the page is still getting ready. */
export function askForFirstScreen(
  client: QueryClient,
  store: ReturnType<typeof createStore>,
): void {
  const prefetch = (queryKey: readonly unknown[], queryFn: () => Promise<unknown>) =>
    void client.prefetchQuery({ queryKey, queryFn, retry: false })
  void client.prefetchQuery(customThemesQueryOptions)
  prefetch(workspaceKeys.tutorial(), () => window.api.getTutorialCompleted())
  const projectId = store.get(currentProjectIdAtom)
  if (!projectId) {
    void client.prefetchQuery({ ...activeProjectsQueryOptions, retry: false })
    void NoProjectLanding.preload().then(() =>
      // the first book would open to an empty window
      requestIdleCallback(() => {
        ProjectWorkspace.preload()
        preloadPage(HOME_PATH)
      }),
    )
    return
  }
  ProjectWorkspace.preload()
  preloadPage(store.get(activeTabAtom)?.url ?? HOME_PATH)
  void client.prefetchQuery(projectQueryOptions(projectId))
}
