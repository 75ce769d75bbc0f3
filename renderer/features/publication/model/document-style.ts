/*
 * Turns the appearance settings of the segment editor into the style of a printed document. Text
 * and titles find their font in the same way: by the mode, then by a CSS variable on the root
 * element, then by the style of the application. It reads computed styles, so it needs a page to
 * run in.
 */
import { fontListOf } from '@pages/foundation/fonts/font-catalog'
import type { PublicationDocumentStyle } from '@shared/manuscript/publication-layout'
import { APPLICATION_DOCUMENT_STYLE } from '@shared/manuscript/publication-layout'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { MONOSPACE_FONT_STACK, SERIF_FONT_STACK } from '@shared/typography/font-names'

/** A book is set in the type that its segments are written in. */
export function documentStyleFromSegmentAppearance(
  appearance: EditorAppearanceValues,
  customFonts?: readonly CustomFont[],
): PublicationDocumentStyle {
  /** Undefined for "default", which stands for the fonts that the writer has chosen for the program. */
  const familyOf = (mode: EditorAppearanceValues['fontMode'], customFamily: string | null) => {
    if (mode === 'serif') return SERIF_FONT_STACK
    if (mode === 'mono') return MONOSPACE_FONT_STACK
    // Custom mode with no name, or a blank one, is treated like "default" and gives undefined, so
    // that `??` below goes on to the CSS variable.
    return mode === 'custom' && customFamily?.trim()
      ? fontListOf(customFamily, customFonts)
      : undefined
  }
  // Font sizes are kept at 1px or more, so a stored 0 becomes 1. The other values are taken over
  // as they are.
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

/**
 * An unset variable reads as an empty string, not as null, hence `||`. The value is read at the
 * time of the call, so a style built earlier doesn't follow a later change of font.
 */
const chosenFont = (variable: string, initial: string) =>
  getComputedStyle(document.documentElement).getPropertyValue(variable).trim() || initial
