/** The first characters of a text, never half of one. */
export function cutText(text: string, maxLength: number): string {
  return text.slice(0, maxLength).replace(/[\uD800-\uDBFF]$/, '')
}

/** A name for a place without room for all of it. */
export const shortenName = (name: string, maxLength: number): string =>
  name.length > maxLength ? `${cutText(name, maxLength - 1).trimEnd()}…` : name
