/**
 * Carries the English wording for the search page, the command palette and the tag filter. The
 * count picks between _one and _other, and English uses the second for zero as well: resultCount
 * with 0 reads "0 results", with 1 "1 result". The two-character minimum in palette.typeMore is
 * plain text, so it does not follow a changed limit by itself.
 */
export const searchTexts = {
  searchPage: {
    commandCount_one: '{{count}} command',
    commandCount_other: '{{count}} commands',
    firstResults: 'The first {{count}} results',
    footerHint: 'Press Enter to select',
    loadSyncChanges: 'Load changes from {{device}}',
    syncNow: 'Sync now',
    resultCount_one: '{{count}} result',
    resultCount_other: '{{count}} results',
  },
  palette: {
    placeholder: 'Search segments or concepts, or type > for commands',
    noCommands: 'No commands found for "{{query}}"',
    noResults: 'No results found for "{{query}}"',
    typeMore: 'Type at least 2 characters to search...',
    failed: 'The search did not work. Please try again.',
  },
  tagFilter: {
    filterByTags: 'Filter by Tags',
    noTagsAvailable: 'No tags available',
    filterLogic: 'Filter Logic',
    results: {
      all: 'Items with all of: {{names}}',
      any: 'Items with any of: {{names}}',
      segment: 'Files ({{count}})',
      concept: 'Concepts ({{count}})',
      none: 'No items found with the selected tags.',
    },
    logic: {
      or: 'Or',
    },
  },
} as const
