import { entryLocationAtom, openProjectUuidAtom } from '@pages/workspace/open-project'
import { tabTitleForRoute } from '@pages/workspace/tabs/route-title'
import { followLocation } from '@pages/workspace/tabs/tab-changes'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import type { AnyRouter, RouterHistory } from '@tanstack/react-router'
import type { createStore } from 'jotai'

/**
 * Updates the active tab on navigation. It subscribes to the router's history: when the writer switches tabs, the
 * list changes first and the location second, so no step is added.
 */
export function followTabLocation(router: AnyRouter, store: ReturnType<typeof createStore>) {
  return (router.history as RouterHistory).subscribe(({ location }) => {
    const { query } = router.options.parseSearch?.(location.search) ?? {}
    const search = typeof query === 'string' ? { query } : undefined
    const url = location.pathname
    // "/" redirects to the first page.
    if (url === '/') return
    if (store.get(openProjectUuidAtom) === null) store.set(entryLocationAtom, { url, search })
    store.set(workspaceTabsAtom, tabs =>
      followLocation(tabs, { url, search }, tabTitleForRoute(url)),
    )
  })
}
