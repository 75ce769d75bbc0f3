import { fontCatalogue } from '@pages/foundation/fonts/font-catalog'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import type { CustomFont } from '@shared/typography/custom-fonts'

/** The fonts chosen for text and titles that the program no longer has. Others take their place. */
export function findMissingFonts(
  appearance: EditorAppearanceValues,
  customFonts: readonly CustomFont[],
): string[] {
  const { fontMode, customFontFamily, titleFontMode, customTitleFontFamily } = appearance
  const chosen = [
    fontMode === 'custom' ? customFontFamily : null,
    titleFontMode === 'custom' ? customTitleFontFamily : null,
  ].filter(family => family !== null)
  const known = fontCatalogue(customFonts).map(({ name }) => name)
  return [...new Set(chosen)].filter(family => !known.includes(family))
}
