/** Characters that end a declaration, and functions that fetch something, have no place in a value. */
const FOREIGN_CSS = /[;{}\\<>]|\/\*|url\(|image-set\(|expression\(/i
const PAIRED_QUOTES = /^(?:[^"']|"[^"']*"|'[^"']*')*$/

/**
 * A value that can stand in a style attribute without bringing other styles along. Pasted pages and
 * documents of other programs hold what they like.
 */
export function safeStyleValue(value: unknown): string | null {
  if (typeof value !== 'string' || value.trim() === '') return null
  return FOREIGN_CSS.test(value) || !PAIRED_QUOTES.test(value) ? null : value
}

/** One declaration for a style attribute; nothing for a value that is not safe there. */
export function styleAttribute(property: string, value: unknown): { style?: string } {
  const safe = safeStyleValue(value)
  return safe === null ? {} : { style: `${property}: ${safe}` }
}
