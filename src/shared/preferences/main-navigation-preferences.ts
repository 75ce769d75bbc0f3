/** The pages of a project that its navigation offers, in the order of a new project. */
export const MAIN_NAVIGATION_PAGE_IDS = [
  'dashboard',
  'gallery',
  'chronology',
  'map',
  'kanban',
  'music',
  'outline',
] as const

export type MainNavigationPageId = (typeof MAIN_NAVIGATION_PAGE_IDS)[number]

type NavigationEntry = {
  readonly id: string
  readonly hidden: boolean
  /** Null keeps the item's own icon. */
  readonly iconName: string | null
}

/** A page of the program, or a segment or concept that the writer has pinned beside them. */
export type MainNavigationItem =
  | (NavigationEntry & { readonly kind: 'app'; readonly pageId: MainNavigationPageId })
  | (NavigationEntry & { readonly kind: 'segment' | 'concept'; readonly entityId: number })

export type MainNavigationPreferences = {
  readonly projectId: number
  readonly items: readonly MainNavigationItem[]
}

export const isPageId = (value: unknown): value is MainNavigationPageId =>
  MAIN_NAVIGATION_PAGE_IDS.some(id => id === value)

export const navigationPageItem = (pageId: MainNavigationPageId): MainNavigationItem => ({
  id: pageId,
  kind: 'app',
  hidden: false,
  iconName: null,
  pageId,
})

export const defaultMainNavigationPreferences = (projectId: number): MainNavigationPreferences => ({
  projectId,
  items: MAIN_NAVIGATION_PAGE_IDS.map(navigationPageItem),
})

/** The two forms in which the icon picker names an icon. */
export const isValidIconName = (value: unknown): value is string =>
  typeof value === 'string' &&
  (/^[a-z][a-z0-9-]{0,127}$/i.test(value) ||
    /^GameIcon:[a-z0-9-]{1,64}\/[a-z0-9-]{1,64}$/.test(value))
