/*
 * Turns stored tab data of unknown shape into tabs that the workspace can use. Guards drop the
 * entries without a usable id or address, the others are rebuilt field by field with fallbacks,
 * and a last pass over the whole list settles positions and the active tab. The tab store does
 * this on reading, so the functions that change tabs may leave an empty list behind.
 */
import { clamp } from '@shared/utils/clamp'
import { isRecord } from '@shared/utils/is-record'
import {
  HOME_PATH,
  isSplit,
  newTab,
  type PaneRef,
  SINGLE_LAYOUT,
  type TabLocation,
  type WorkspaceLayout,
  type WorkspaceTab,
} from './workspace-tab'

export const MIN_SPLIT_RATIO = 0.2
export const MAX_SPLIT_RATIO = 0.8

export const clampSplitRatio = (ratio: number) => clamp(ratio, MIN_SPLIT_RATIO, MAX_SPLIT_RATIO)

const isPaneRef = (value: unknown): value is PaneRef =>
  isRecord(value) && typeof value.url === 'string' && typeof value.name === 'string'

export function normalizeLayout(stored: unknown): WorkspaceLayout {
  if (!isRecord(stored)) return SINGLE_LAYOUT
  // Only real finite numbers count: 0.9 becomes 0.8, while the text "0.7" gives 0.5.
  const ratio = Number.isFinite(stored.ratio) ? clampSplitRatio(Number(stored.ratio)) : 0.5
  const focused = stored.focused === 'right' ? 'right' : 'left'
  const { left, right } = stored
  // A split that lacks a valid pane falls back to a single layout but keeps its focus and ratio.
  return stored.mode === 'split' && isPaneRef(left) && isPaneRef(right)
    ? { mode: 'split', left, right, focused, ratio }
    : { mode: 'single', focused, ratio }
}

const toSearch = (value: unknown) =>
  isRecord(value) && typeof value.query === 'string' ? { query: value.query } : undefined

function toLocations(value: unknown): readonly TabLocation[] {
  if (!Array.isArray(value)) return []
  return value
    .filter((entry): entry is TabLocation => isRecord(entry) && typeof entry.url === 'string')
    .map(({ url, search }) => ({ url, search: toSearch(search) }))
}

const isTab = (value: unknown): value is Readonly<Record<string, unknown>> & { id: number } =>
  isRecord(value) && typeof value.id === 'number' && typeof value.url === 'string'

const toTab = (stored: Readonly<Record<string, unknown>> & { id: number }): WorkspaceTab => ({
  id: stored.id,
  position: 0,
  name: typeof stored.name === 'string' ? stored.name : String(stored.url),
  url: String(stored.url),
  search: toSearch(stored.search),
  active: stored.active === true,
  workspaceLayout: normalizeLayout(stored.workspaceLayout),
  historyBack: toLocations(stored.historyBack),
  historyForward: toLocations(stored.historyForward),
})

export const defaultTabs = (homeTitle: string): readonly WorkspaceTab[] => [
  { ...newTab({ url: HOME_PATH, name: homeTitle }, []), active: true },
]

/** Makes whatever was stored a list that the tab strip can rely on: never empty, one tab active. */
export function normalizeTabs(stored: unknown, homeTitle: string) {
  // `add` returns the set, which is truthy, so the filter tests and records an id in one
  // expression. Of two tabs with the same id the first stays.
  const known = new Set<number>()
  const usable = (Array.isArray(stored) ? stored : [])
    .filter(isTab)
    .filter(({ id }) => !known.has(id) && known.add(id))
    .map(toTab)
  const list = usable.length ? usable : defaultTabs(homeTitle)
  // With several active tabs the first of them wins, with none the first of the list.
  const activeId = (list.find(({ active }) => active) ?? list[0])?.id
  const tabs = list.map((tab, position) => ({ ...tab, position, active: tab.id === activeId }))
  // Compares text, so a different order of keys counts as a change too.
  const isChanged = JSON.stringify(tabs) !== JSON.stringify(stored)
  return { tabs, activeTab: tabs.find(({ active }) => active), isChanged }
}

export const splitOf = (tab: WorkspaceTab | undefined) =>
  tab && isSplit(tab.workspaceLayout) ? tab.workspaceLayout : null
