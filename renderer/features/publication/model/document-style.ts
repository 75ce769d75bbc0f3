import { BUILT_IN_FONTS } from '@pages/foundation/fonts/font-catalog'
import type { PublicationDocumentStyle } from '@shared/manuscript/publication-layout'
import { APPLICATION_DOCUMENT_STYLE } from '@shared/manuscript/publication-layout'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import {
  MONOSPACE_FONT_STACK,
  quoteFontFamily,
  SERIF_FONT_STACK,
} from '@shared/typography/font-names'

/** A book is set in the type that its segments are written in. */
export function documentStyleFromSegmentAppearance(
  appearance: EditorAppearanceValues,
): PublicationDocumentStyle {
  return {
    fontFamily:
      familyOf(appearance.fontMode, appearance.customFontFamily) ??
      chosenFont('--app-interface-font', APPLICATION_DOCUMENT_STYLE.fontFamily),
    fontSizePx: Math.max(1, appearance.fontSizePx),
    fontWeight: appearance.fontWeight,
    lineHeight: appearance.lineHeight,
    textAlign: appearance.textAlignPreset,
    paragraphSpacingPx: appearance.paragraphSpacingPx,
    paragraphIndent: appearance.paragraphIndent,
    firstLineIndentEm: appearance.paragraphIndentEm,
    hyphenation: appearance.hyphenation,
    titleFontFamily:
      familyOf(appearance.titleFontMode, appearance.customTitleFontFamily) ??
      chosenFont('--app-title-font', APPLICATION_DOCUMENT_STYLE.titleFontFamily),
    titleFontSizePx: Math.max(1, appearance.titleSizePx),
    titleFontWeight: appearance.titleFontWeight,
    titleTextAlign: appearance.titleTextAlignPreset,
    titleSpacingPx: appearance.titleSpacingPx,
  }
}

/** Undefined for "default", which stands for the fonts that the writer has chosen for the program. */
function familyOf(mode: EditorAppearanceValues['fontMode'], customFamily: string | null) {
  if (mode === 'serif') return SERIF_FONT_STACK
  if (mode === 'mono') return MONOSPACE_FONT_STACK
  if (mode === 'custom' && customFamily?.trim())
    return (
      BUILT_IN_FONTS.find(({ name }) => name === customFamily)?.variable ??
      `${quoteFontFamily(customFamily)}, sans-serif`
    )
  return undefined
}

const chosenFont = (variable: string, initial: string) =>
  getComputedStyle(document.documentElement).getPropertyValue(variable).trim() || initial
