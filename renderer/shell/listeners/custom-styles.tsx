import { useCustomFonts } from '@pages/foundation/data/preferences/custom-fonts'
import { useCustomThemes } from '@pages/foundation/data/preferences/custom-themes'
import { buildFontFaceCss } from '@pages/foundation/fonts/font-face-css'
import { themeDraftAtomFamily } from '@pages/foundation/preferences/interface-preferences'
import { customThemesCss, themeTokensCss } from '@pages/foundation/themes/custom-theme-styles'
import { useSelectedTheme } from '@pages/workspace/appearance/use-selected-theme'
import { CUSTOM_DRAFT_THEME_ID } from '@themes/theme/theme-names'
import { useAtomValue } from 'jotai'
import { useMemo } from 'react'
import { createPortal } from 'react-dom'

/** In the head, where `subscribeToThemeChanges` notices a changed colour. */
export function CustomThemeStyles() {
  const { data: themes } = useCustomThemes()
  const draft = useAtomValue(themeDraftAtomFamily(useSelectedTheme()))
  const themesCss = useMemo(() => customThemesCss(themes ?? []), [themes])
  const draftCss = draft?.tokens && themeTokensCss(CUSTOM_DRAFT_THEME_ID, draft.tokens)
  const css = [themesCss, draftCss].filter(Boolean).join('\n\n')
  return css ? createPortal(<style data-custom-theme-styles="">{css}</style>, document.head) : null
}

export function CustomFontFaces() {
  const { data: fonts } = useCustomFonts()
  const css = useMemo(() => buildFontFaceCss(fonts ?? [], face => face.url), [fonts])
  return css ? <style data-custom-font-faces="">{css}</style> : null
}
