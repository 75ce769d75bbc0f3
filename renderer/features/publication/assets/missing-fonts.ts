import { fontCatalogue } from '@pages/foundation/fonts/font-catalog'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import { readCustomFonts } from './custom-fonts'

/** The fonts chosen for text and titles that the program no longer has. Others take their place. */
export async function findMissingFonts(appearance: EditorAppearanceValues): Promise<string[]> {
  const { fontMode, customFontFamily, titleFontMode, customTitleFontFamily } = appearance
  const chosen = [
    fontMode === 'custom' ? customFontFamily : null,
    titleFontMode === 'custom' ? customTitleFontFamily : null,
  ].filter(family => family !== null)
  if (chosen.length === 0) return []
  const known = fontCatalogue(await readCustomFonts()).map(({ name }) => name)
  return [...new Set(chosen)].filter(family => !known.includes(family))
}
