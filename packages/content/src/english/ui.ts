/**
 * Holds the wording of shared controls such as pickers, number fields and the delete dialog, in
 * two groups, `ui` and `iconPicker`. Both become top-level keys of `englishTexts`, which spreads
 * this object in. That spread is shallow, so a group of the same name in a later spread would
 * replace the whole group here, not merge with it. Names in double braces mark where a value goes:
 * with 12 for `count`, `loadMore` reads "Load More (12 remaining)".
 */
export const uiTexts = {
  ui: {
    colorPicker: {
      hexColour: 'Hex colour',
      hexPlaceholder: 'FFE or FFEECC',
      applyHexColour: 'Apply hex colour',
      recentColours: 'Recent colours',
      moreColours: 'More colours…',
      custom: 'Custom colour',
    },
    combobox: {
      placeholder: 'Select...',
      openList: 'Open list',
      clear: 'Clear selection',
      remove: 'Remove selection',
      removeNamed: 'Remove {{name}}',
      empty: 'No options found.',
      create: 'Create new',
      createNamed: 'Create "{{name}}"',
    },
    commandMenu: {
      title: 'Command Palette',
      description: 'Search for a command to run...',
      suggestions: 'Suggestions',
    },
    numberInput: {
      decrease: 'Decrease value',
      increase: 'Increase value',
    },
    typeForMore: 'Type to find more',
    notifications: 'Notifications',
    sortable: {
      item: 'sortable',
      section: 'sortable section',
      place: 'Place {{place}}',
    },
    deleteDialog: {
      title: 'Confirm deletion',
      description: 'Are you sure you want to delete this item?',
      itemDescription: 'Are you sure you want to delete “{{name}}”?',
      trashDescription: '“{{name}}” moves to the trash. You can restore it there.',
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
