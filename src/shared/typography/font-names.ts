/** The names in a CSS `font-family` value, without their quotes. */
export const splitFontFamilies = (list: string): string[] =>
  list
    .split(',')
    .map(name => name.trim().replace(/^["']|["']$/g, ''))
    .filter(Boolean)
