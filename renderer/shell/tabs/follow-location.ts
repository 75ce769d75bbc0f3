import { entryLocationAtom, openProjectUuidAtom } from '@pages/workspace/open-project'
import { tabTitleForRoute } from '@pages/workspace/tabs/route-title'
import { followLocation } from '@pages/workspace/tabs/tab-changes'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import type { AnyRouter, RouterHistory } from '@tanstack/react-router'
import type { createStore } from 'jotai'

/**
 * Writes into the active tab where the writer goes. It listens to the history itself, which is never
 * behind: whoever switches tabs changes the list first and goes there second, and so adds no step.
 */
export function followTabLocation(router: AnyRouter, store: ReturnType<typeof createStore>) {
  return (router.history as RouterHistory).subscribe(({ location }) => {
    const { query } = router.options.parseSearch?.(location.search) ?? {}
    const search = typeof query === 'string' ? { query } : undefined
    const url = location.pathname
    // "/" only leads on to the first page.
    if (url === '/') return
    if (store.get(openProjectUuidAtom) === null) store.set(entryLocationAtom, { url, search })
    store.set(workspaceTabsAtom, tabs =>
      followLocation(tabs, { url, search }, tabTitleForRoute(url)),
    )
  })
}
