import { splitOf } from './normalize-tabs'
import {
  isSameLocation,
  newTab,
  type PaneRef,
  type PaneSide,
  SINGLE_LAYOUT,
  type TabLocation,
  type WorkspaceTab,
  withActive,
} from './workspace-tab'

type TabList = readonly WorkspaceTab[]

const HISTORY_LIMIT = 50
const latest = (history: readonly TabLocation[]) => history.slice(-HISTORY_LIMIT)

export const activeTabOf = (tabs: TabList) => tabs.find(({ active }) => active)

function changeActive(tabs: TabList, change: (tab: WorkspaceTab) => WorkspaceTab): TabList {
  const active = activeTabOf(tabs)
  const changed = active && change(active)
  return changed === active ? tabs : tabs.map(tab => (tab === active ? changed! : tab))
}

const locationOf = ({ url, search }: TabLocation): TabLocation => ({ url, search })

export function withNewTab(
  tabs: TabList,
  location: TabLocation & { readonly name: string },
  activate: boolean,
): { readonly tabs: TabList; readonly id: number } {
  const tab = newTab(location, tabs)
  const longer = [...tabs, tab]
  return { id: tab.id, tabs: activate ? withActive(longer, tab.id) : longer }
}

const renumbered = (tabs: TabList): TabList =>
  tabs.map((tab, position) => (tab.position === position ? tab : { ...tab, position }))

/** The left neighbour takes the place of a closed active tab. An empty list is made whole on reading. */
export function withoutTab(tabs: TabList, id: number): TabList {
  const at = tabs.findIndex(tab => tab.id === id)
  if (at < 0) return tabs
  const rest = renumbered(tabs.filter(tab => tab.id !== id))
  const heir = rest[Math.max(0, at - 1)]
  return tabs[at]?.active && heir ? withActive(rest, heir.id) : rest
}

const urlsIn = (tab: WorkspaceTab): readonly string[] => {
  const split = splitOf(tab)
  return split ? [split.left.url, split.right.url] : [tab.url]
}

/** All pages that the tabs show or lead back to. */
export const pagesOf = (tabs: TabList): ReadonlySet<string> =>
  new Set(
    tabs.flatMap(tab => [
      ...urlsIn(tab),
      ...[...tab.historyBack, ...tab.historyForward].map(({ url }) => url),
    ]),
  )

/** Closes the tabs that show one of these pages. No other leads there any more. */
export function withoutPages(tabs: TabList, urls: readonly string[]): TabList {
  if (urls.length === 0) return tabs
  const isKept = ({ url }: TabLocation) => !urls.includes(url)
  const shown = tabs.filter(tab => urlsIn(tab).some(url => urls.includes(url)))
  return shown
    .reduce((rest, { id }) => withoutTab(rest, id), tabs)
    .map(tab => ({
      ...tab,
      historyBack: tab.historyBack.filter(isKept),
      historyForward: tab.historyForward.filter(isKept),
    }))
}

/** Orders that don't name every tab exactly once are ignored. */
export function inOrder(tabs: TabList, ids: readonly number[]): TabList {
  const ordered = ids.flatMap(id => tabs.find(tab => tab.id === id) ?? [])
  const isWhole = ids.length === tabs.length && new Set(ids).size === ids.length
  return isWhole && ordered.length === tabs.length ? renumbered(ordered) : tabs
}

/** Writes down where the active tab has got to, and the way back if it has moved. */
export const followLocation = (tabs: TabList, location: TabLocation, title: string): TabList =>
  changeActive(tabs, tab => moveTo(followPane(tab, location.url, title), location, title))

function moveTo(tab: WorkspaceTab, location: TabLocation, name: string): WorkspaceTab {
  if (isSameLocation(tab, location)) return tab.name === name ? tab : { ...tab, name }
  return {
    ...tab,
    ...locationOf(location),
    name,
    historyBack: latest([...tab.historyBack, locationOf(tab)]),
    historyForward: [],
  }
}

/** A path that one of the panes shows makes that pane the focused one; any other goes into the focused one. */
function followPane(tab: WorkspaceTab, url: string, name: string): WorkspaceTab {
  const split = splitOf(tab)
  if (!split || split[split.focused].url === url) return tab
  const other = otherSide(split.focused)
  const workspaceLayout =
    split[other].url === url
      ? { ...split, focused: other }
      : { ...split, [split.focused]: { url, name } }
  return { ...tab, workspaceLayout }
}

export const otherSide = (side: PaneSide): PaneSide => (side === 'left' ? 'right' : 'left')

export function focusPane(tabs: TabList, id: number, side: PaneSide): TabList {
  const tab = tabs.find(one => one.id === id)
  const split = splitOf(tab)
  if (!tab || !split) return tabs
  const focused = {
    ...tab,
    ...split[side],
    search: undefined,
    workspaceLayout: { ...split, focused: side },
  }
  return withActive(
    tabs.map(one => (one.id === id ? focused : one)),
    id,
  )
}

/** The page of the other pane is what stays of the tab. */
export function closePane(tabs: TabList, id: number, side: PaneSide): TabList {
  return tabs.map(tab => {
    const split = tab.id === id ? splitOf(tab) : null
    if (!split) return tab
    const kept = split[otherSide(side)]
    return { ...tab, ...kept, search: undefined, workspaceLayout: SINGLE_LAYOUT }
  })
}

/** Puts a page beside the one that the active tab shows, or in the place of one of its two. */
export function splitWith(tabs: TabList, side: PaneSide, dropped: PaneRef): TabList {
  return changeActive(tabs, tab => {
    if (!splitOf(tab) && dropped.url === tab.url) return tab
    const before = splitOf(tab)
    const kept = before?.[otherSide(side)] ?? { url: tab.url, name: tab.name }
    const panes = side === 'left' ? { left: dropped, right: kept } : { left: kept, right: dropped }
    const { ratio } = tab.workspaceLayout
    const workspaceLayout = { mode: 'split', focused: side, ratio, ...panes } as const
    // only a page that went is a way back; the one beside the new one is still there
    const left = before?.[side] ?? dropped
    return moveTo({ ...tab, ...left, search: undefined, workspaceLayout }, dropped, dropped.name)
  })
}

export const withSplitRatio = (tabs: TabList, ratio: number): TabList =>
  changeActive(tabs, tab =>
    tab.workspaceLayout.ratio === ratio
      ? tab
      : { ...tab, workspaceLayout: { ...tab.workspaceLayout, ratio } },
  )

export type HistoryDirection = 'back' | 'forward'

/**
 * Goes `distance + 1` steps along the active tab's history. What is skipped moves to the other stack,
 * so that the jump can be retraced step by step.
 */
export function jumpInHistory(
  tabs: TabList,
  direction: HistoryDirection,
  distance: number,
): TabList {
  return changeActive(tabs, tab => {
    const isBack = direction === 'back'
    const [from, to] = isBack
      ? [tab.historyBack, tab.historyForward]
      : [tab.historyForward, tab.historyBack]
    const at = from.length - 1 - distance
    const target = from[at]
    if (!target || distance < 0) return tab
    const passed = [locationOf(tab), ...from.slice(at + 1).reverse()]
    const kept = latest(from.slice(0, at))
    const grown = latest([...to, ...passed])
    return {
      ...tab,
      ...locationOf(target),
      historyBack: isBack ? kept : grown,
      historyForward: isBack ? grown : kept,
    }
  })
}
