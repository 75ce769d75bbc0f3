/** The names in a CSS `font-family` value, without their quotes. */
export const splitFontFamilies = (list: string): string[] =>
  list
    .split(',')
    .map(name => name.trim().replace(/^["']|["']$/g, ''))
    .filter(Boolean)

/** As `--font-book-serif` of the pages. */
export const SERIF_FONT_STACK = '"Gelasio", ui-serif, serif'

export const MONOSPACE_FONT_STACK =
  'ui-monospace, SFMono-Regular, "SF Mono", Menlo, Consolas, "Liberation Mono", monospace'

const FONT_KEYWORDS =
  /^(?:(?:ui-)?(?:serif|sans-serif|monospace)|cursive|fantasy|system-ui|ui-rounded|emoji|math|fangsong|inherit|initial|unset|revert)$/i

/** One family name as it stands in a CSS value. Generic families and other keywords lose their meaning in quotes. */
export function quoteFontFamily(name: string): string {
  const trimmed = name.trim()
  if (trimmed === '' || FONT_KEYWORDS.test(trimmed)) return trimmed
  return `"${trimmed.replace(/["\\]/g, '\\$&').replace(/\p{Control}/gu, ' ')}"`
}

/** Documents store font lists without quotes, which CSS refuses for a name such as "Press Start 2P". */
export const quoteFontFamilies = (list: string) =>
  splitFontFamilies(list).map(quoteFontFamily).join(', ')
