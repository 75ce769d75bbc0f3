export const searchTexts = {
  searchPage: {
    commandCount_one: '{{count}} command',
    commandCount_other: '{{count}} commands',
    description: 'Search commands and shortcuts',
    footerHint: 'Press Enter to select',
    loadSyncChanges: 'Load changes from {{device}}',
    syncNow: 'Sync now',
    noCommands: 'No commands match "{{query}}"',
    noResults: 'No results for "{{query}}"',
    placeholder: 'Search commands',
    resultCount_one: '{{count}} result',
    resultCount_other: '{{count}} results',
    typeMore: 'Type more to search',
  },
  tagFilter: {
    filterByTags: 'Filter by Tags',
    noTagsAvailable: 'No tags available',
    filterLogic: 'Filter Logic',
    logic: {
      or: 'Or',
    },
  },
} as const
