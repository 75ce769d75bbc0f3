import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { useProjects } from '@pages/foundation/data/projects/projects'
import {
  entryLocationAtom,
  openProjectUuidAtom,
  useOpenProjectId,
  useSelectProject,
} from '@pages/workspace/open-project'
import { tabTitleForRoute } from '@pages/workspace/tabs/route-title'
import { followLocation } from '@pages/workspace/tabs/tab-changes'
import { activeTabAtom, workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import { isNotFoundError } from '@shared/utils/not-found'
import { useQueryClient } from '@tanstack/react-query'
import { useRouter } from '@tanstack/react-router'
import { useAtomValue, useStore } from 'jotai'
import { useCallback, useLayoutEffect } from 'react'

type OpenProjectState = {
  readonly state: 'none' | 'opening' | 'open'
  readonly uuid: string | null
  /** The chosen project has not been read, for another reason than that it is gone. */
  readonly failure?: { readonly error: Error; readonly retry: () => unknown }
}

/**
 * Opens the chosen project with its tabs, once it is sure that it still is the book it was. After a
 * restore or in another workspace its number may name another one, or none.
 */
export function useOpenProject(): OpenProjectState {
  const projectId = useOpenProjectId()
  const knownUuid = useAtomValue(openProjectUuidAtom)
  const client = useQueryClient()
  // known from the first attempt on, while the query still tries again by itself
  const { data, failureReason: error } = useProjects(projectId)
  const selectProject = useSelectProject()
  const openTabs = useOpenTabs()
  const uuid = data?.projects.uuid ?? null
  const isAnother = uuid !== null && knownUuid !== null && uuid !== knownUuid
  const isGone = isAnother || isNotFoundError(error)

  useLayoutEffect(() => {
    if (projectId === null) return
    if (isGone) void selectProject(null)
    else if (uuid !== null) openTabs(uuid)
  }, [projectId, isGone, uuid, selectProject, openTabs])

  if (projectId === null || isNotFoundError(error)) return { state: 'none', uuid: null }
  if (error && !data) {
    const retry = () => client.resetQueries({ queryKey: projectKeys.project(projectId) })
    return { state: 'none', uuid: null, failure: { error, retry } }
  }
  return { state: uuid !== null && uuid === knownUuid ? 'open' : 'opening', uuid }
}

/** Shows the page that a project was left on, unless the writer is on the way to another one. */
function useOpenTabs() {
  const store = useStore()
  const router = useRouter()
  return useCallback(
    (uuid: string) => {
      const isNewlyOpen = store.get(openProjectUuidAtom) !== uuid
      store.set(openProjectUuidAtom, uuid)
      const entry = store.get(entryLocationAtom)
      // Stored even when nothing has changed: a first list has to keep the ids it was shown with.
      store.set(workspaceTabsAtom, tabs =>
        isNewlyOpen && entry ? followLocation(tabs, entry, tabTitleForRoute(entry.url)) : [...tabs],
      )
      const active = store.get(activeTabAtom)
      if (isNewlyOpen && !entry && active) {
        void router.navigate({ to: active.url, search: active.search ?? {} })
      }
    },
    [store, router],
  )
}
