export const uiTexts = {
  ui: {
    colorPicker: {
      hexColour: 'Hex colour',
      hexPlaceholder: 'FFE or FFEECC',
      applyHexColour: 'Apply hex colour',
      recentColours: 'Recent colours',
      moreColours: 'More colours…',
    },
    deleteDialog: {
      title: 'Confirm deletion',
      description: 'Are you sure you want to delete this item? This action cannot be undone.',
      itemDescription: 'Are you sure you want to delete “{{name}}”? This action cannot be undone.',
      deleting: 'Deleting…',
    },
  },
  iconPicker: {
    searchPlaceholder: 'Search icons by name, category',
    loadMore: 'Load More ({{count}} remaining)',
    noIconsFound: 'No icons found',
    selected: 'Selected',
  },
} as const
