/** The element id of a settings item; a link to the item carries it as its `hash`. */
export const settingsItemAnchorId = (key: string) => `settings-item-${key.replace(/[^\w-]+/g, '-')}`
