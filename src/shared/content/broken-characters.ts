/**
 * A cut can leave half a character at its edge. The database would keep another one in its place, and
 * the text would never again equal what was stored.
 */
export function withoutBrokenCharacters(text: string): string {
  return text.replace(/\p{Surrogate}/gu, '')
}
