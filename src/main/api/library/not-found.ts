/**
 * Builds the error for an id without a row, such as “Shelf 9 not found.”
 */
export const libraryItemNotFound = (label: string, id: number) =>
  new Error(`${label} ${id} not found.`)
