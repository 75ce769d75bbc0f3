/** How many tags an item shows in each display mode; 9999 stands for all. */
export const SIDEBAR_TAG_DISPLAY_MAX_VISIBLE = { none: 0, selected: 1, all: 9999 } as const

/** What holds for a project that has chosen nothing yet. */
export const DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES = {
  maxVisibleTags: SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.all,
  visibleTagIds: [],
  tagStyle: 'full',
  listStyle: 'calm',
  folderStyle: 'colorful',
  excludeAllConceptsFromWordCount: false,
  hoverPreviewEnabled: true,
  fadedDotBackgroundEnabled: true,
} as const
