/*
 * Defines the shape of a tab and the small operations on which normalizing and changing tab lists
 * are built. A tab carries its current location, a layout of one or two panes and a history in
 * both directions. Nothing is changed in place: the functions return new objects, and callers put
 * them into lists.
 */
import { pages } from '../pages/page-table'

export type PaneSide = 'left' | 'right'

export type PaneRef = { readonly url: string; readonly name: string }

export type WorkspaceLayout = {
  readonly mode: 'single' | 'split'
  readonly left?: PaneRef
  readonly right?: PaneRef
  readonly focused: PaneSide
  /** The left pane's share of the width. */
  readonly ratio: number
}

export type TabSearch = { readonly query?: string }

export type TabLocation = { readonly url: string; readonly search?: TabSearch }

export type WorkspaceTab = TabLocation & {
  /** When the tab was opened, in milliseconds. */
  readonly id: number
  readonly position: number
  readonly name: string
  readonly active: boolean
  readonly workspaceLayout: WorkspaceLayout
  /**
   * Both histories keep the nearest entry last, which is where a jump starts counting.
   */
  readonly historyBack: readonly TabLocation[]
  readonly historyForward: readonly TabLocation[]
}

export type SplitLayout = WorkspaceLayout & { readonly left: PaneRef; readonly right: PaneRef }

export const SINGLE_LAYOUT: WorkspaceLayout = { mode: 'single', focused: 'left', ratio: 0.5 }

/**
 * The mode alone is not enough, since both panes are optional in the type.
 */
export const isSplit = (layout: WorkspaceLayout): layout is SplitLayout =>
  layout.mode === 'split' && layout.left !== undefined && layout.right !== undefined

/**
 * A missing search equals one without a query.
 */
export const isSameLocation = (one: TabLocation, other: TabLocation) =>
  one.url === other.url && one.search?.query === other.search?.query

export const HOME_PATH = pages.dashboard.path
export const NEW_PAGE_PATH = pages.newPage.path

/** Ids are times, and two tabs may be opened within one millisecond. */
export const nextTabId = (tabs: readonly WorkspaceTab[]) =>
  Math.max(Date.now(), ...tabs.map(tab => tab.id + 1))

export function newTab(
  location: TabLocation & { readonly name: string },
  tabs: readonly WorkspaceTab[],
): WorkspaceTab {
  // The tab starts inactive and is not added to `tabs`, which only serve to find its id and
  // position.
  return {
    ...location,
    id: nextTabId(tabs),
    position: tabs.length,
    active: false,
    workspaceLayout: SINGLE_LAYOUT,
    historyBack: [],
    historyForward: [],
  }
}

/**
 * Tabs whose flag is already right keep their identity. An id that is not in the list leaves no
 * tab active.
 */
export const withActive = (tabs: readonly WorkspaceTab[], id: number): readonly WorkspaceTab[] =>
  tabs.map(tab => (tab.active === (tab.id === id) ? tab : { ...tab, active: tab.id === id }))
