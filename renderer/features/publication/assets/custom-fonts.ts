import type { CustomFont } from '@shared/typography/custom-fonts'
import { splitFontFamilies } from '@shared/typography/font-names'

/** An unreadable list doesn't stop an export: the screen shows the text in fallback fonts then, too. */
export const readCustomFonts = (): Promise<readonly CustomFont[]> =>
  window.api.getCustomFonts().catch(error => {
    console.warn('Exporting without custom fonts:', error)
    return []
  })

/** The names in some CSS font lists, in lower case. */
export const fontNamesIn = (lists: readonly string[]) =>
  new Set(lists.flatMap(splitFontFamilies).map(name => name.toLowerCase()))

export function selectUsedCustomFonts(
  fonts: readonly CustomFont[],
  fontLists: readonly string[],
): CustomFont[] {
  const names = fontNamesIn(fontLists)
  return fonts.filter(({ family }) => names.has(family.toLowerCase()))
}
