import { translate } from '@pages/foundation/texts/translate'
import { moveBranchChoicesAtom } from '@pages/workspace/branches/use-document-branch-selection'
import { useOpenTab } from '@pages/workspace/navigation'
import { defaultTabs, splitOf } from '@pages/workspace/tabs/normalize-tabs'
import {
  activeTabOf,
  closePane,
  focusPane,
  type HistoryDirection,
  inOrder,
  jumpInHistory,
  otherSide,
  splitWith,
  withoutTab,
} from '@pages/workspace/tabs/tab-changes'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import {
  NEW_PAGE_PATH,
  type PaneRef,
  type PaneSide,
  type WorkspaceTab,
  withActive,
} from '@pages/workspace/tabs/workspace-tab'
import { useRouter } from '@tanstack/react-router'
import { useStore } from 'jotai'
import { useMemo } from 'react'
import { dropOnTab } from './tab-drop'

type TabList = readonly WorkspaceTab[]

/** What the writer does with the tabs of the open project. */
export function useTabActions() {
  const router = useRouter()
  const store = useStore()
  const openTab = useOpenTab()
  return useMemo(() => {
    /** Changes the list, then shows what is active in it now. */
    const change = (apply: (tabs: TabList) => TabList) => {
      store.set(workspaceTabsAtom, apply)
      const active = activeTabOf(store.get(workspaceTabsAtom))
      return (
        active && router.navigate({ to: active.url || NEW_PAGE_PATH, search: active.search ?? {} })
      )
    }
    const close = (id: number) =>
      change(tabs => {
        const rest = withoutTab(tabs, id)
        return rest.length > 0 ? rest : defaultTabs(translate('common.dashboard'))
      })
    return {
      create: () => openTab(NEW_PAGE_PATH, { activate: true }),
      activate: (id: number) =>
        change(tabs => (tabs.some(tab => tab.id === id) ? withActive(tabs, id) : tabs)),
      activateAt: (index: number) =>
        change(tabs => (tabs[index] ? withActive(tabs, tabs[index].id) : tabs)),
      close,
      closeActive: () => {
        const active = activeTabOf(store.get(workspaceTabsAtom))
        if (active) close(active.id)
      },
      reorder: (ids: readonly number[]) => store.set(workspaceTabsAtom, tabs => inOrder(tabs, ids)),
      /** One place to the left or to the right. */
      move: (id: number, step: -1 | 1) =>
        store.set(workspaceTabsAtom, tabs => {
          const ids = tabs.map(tab => tab.id)
          return inOrder(tabs, dropOnTab(ids, id, ids[ids.indexOf(id) + step] ?? id))
        }),
      closePane: async (id: number, side: PaneSide) => {
        // the page that stays has to be the routed one first, or it would be another for a moment
        if (activeTabOf(store.get(workspaceTabsAtom))?.id === id) {
          await change(tabs => focusPane(tabs, id, otherSide(side)))
        }
        store.set(moveBranchChoicesAtom, id, otherSide(side), 'single')
        void change(tabs => closePane(tabs, id, side))
      },
      focusPane: (id: number, side: PaneSide) => change(tabs => focusPane(tabs, id, side)),
      /** Shows a page beside that of the active tab, or in place of one of its two. */
      splitWith: (side: PaneSide, page: PaneRef) => {
        const tab = activeTabOf(store.get(workspaceTabsAtom))
        if (tab && !splitOf(tab) && tab.url !== page.url) {
          store.set(moveBranchChoicesAtom, tab.id, 'single', otherSide(side))
        }
        change(tabs => splitWith(tabs, side, page))
      },
      jump: (direction: HistoryDirection, distance = 0) =>
        change(tabs => jumpInHistory(tabs, direction, distance)),
    }
  }, [router, store, openTab])
}

export type TabActions = ReturnType<typeof useTabActions>
