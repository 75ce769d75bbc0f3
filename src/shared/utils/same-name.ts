/** Names that differ only by case are one name to a reader. */
export const isSameName = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()
