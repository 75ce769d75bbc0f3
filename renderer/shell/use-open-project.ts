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
import { HOME_PATH } from '@pages/workspace/tabs/workspace-tab'
import { offerTypingOfAnotherBook } from '@pages/workspace/typing/stored-typing'
import { isNotFoundError } from '@shared/utils/not-found'
import { useQueryClient } from '@tanstack/react-query'
import { useRouter } from '@tanstack/react-router'
import { useAtomValue, useStore } from 'jotai'
import { useCallback, useLayoutEffect } from 'react'

type OpenProjectState = {
  readonly state: 'none' | 'opening' | 'open'
  readonly uuid: string | null
  /** Set if the chosen project could not be loaded, unless it no longer exists. */
  readonly failure?: { readonly error: Error; readonly retry: () => unknown }
}

/**
 * Opens the chosen project with its tabs, after checking its uuid: after a restore or in another workspace, the same
 * id may be another project's.
 */
export function useOpenProject(): OpenProjectState {
  const projectId = useOpenProjectId()
  const knownUuid = useAtomValue(openProjectUuidAtom)
  const client = useQueryClient()
  // the error of the first attempt, while the query still retries
  const { data, failureReason: error } = useProjects(projectId)
  const selectProject = useSelectProject()
  const openTabs = useOpenTabs()
  const router = useRouter()
  const uuid = data?.projects.uuid ?? null
  const isAnother = uuid !== null && knownUuid !== null && uuid !== knownUuid
  const isGone = isAnother || isNotFoundError(error)

  useLayoutEffect(() => {
    if (projectId === null) return
    if (isGone) {
      offerTypingOfAnotherBook()
      void selectProject(null)
      // the page of its active tab may be one that shows without a project, and would hide the others
      void router.navigate({ to: HOME_PATH })
    } else if (uuid !== null) openTabs(uuid)
  }, [projectId, isGone, uuid, selectProject, openTabs, router])

  if (projectId === null || isNotFoundError(error)) return { state: 'none', uuid: null }
  if (error && !data) {
    const retry = () => client.resetQueries({ queryKey: projectKeys.project(projectId) })
    return { state: 'none', uuid: null, failure: { error, retry } }
  }
  return { state: uuid !== null && uuid === knownUuid ? 'open' : 'opening', uuid }
}

/** Opens the page where the project was left, unless the writer has already opened another one. */
function useOpenTabs() {
  const store = useStore()
  const router = useRouter()
  return useCallback(
    (uuid: string) => {
      const isNewlyOpen = store.get(openProjectUuidAtom) !== uuid
      store.set(openProjectUuidAtom, uuid)
      const entry = store.get(entryLocationAtom)
      // Stored even if unchanged, so that the ids of a first list are kept.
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
