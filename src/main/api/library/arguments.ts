const MAX_NAME_LENGTH = 120

/** The checks of every library request. `label` names the thing in the sentence that the writer reads. */
export function parseLibraryId(value: unknown, label: string): number {
  if (Number.isInteger(value) && Number(value) >= 1) return Number(value)
  throw new Error(`${label} must be a positive integer.`)
}

/** Null stands for the default shelf or for no series. A missing argument stands for nothing. */
export function parseOptionalLibraryId(value: unknown, label: string): number | null {
  return value === null ? null : parseLibraryId(value, label)
}

export function parseLibraryName(value: unknown, label: string): string {
  const name = typeof value === 'string' ? value.trim() : ''
  if (name.length >= 1 && name.length <= MAX_NAME_LENGTH) return name
  throw new Error(`${label} name must contain 1 to ${MAX_NAME_LENGTH} characters.`)
}

export function parseUniqueIds(value: unknown, label: string): number[] {
  const isUnique = Array.isArray(value) && value.length > 0 && new Set(value).size === value.length
  if (!isUnique) throw new Error(`${label} order must contain unique IDs.`)
  return value.map(id => parseLibraryId(id, label))
}

export function libraryItemNotFound(label: string, id: number): Error {
  return new Error(`${label} ${id} not found.`)
}
