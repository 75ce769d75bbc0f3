/** The element that a row of the contents leads to, in the reader and in exported HTML. */
export const entryAnchorId = (entryId: string | number) => `manuscript-entry-${entryId}`
