/*
 * Turns appearance preferences into a class string and a style object, and turns a style object
 * into the text of a `style` attribute. Choices from a fixed set become classes, measured values
 * become CSS properties or variables, and the two weights go out both ways.
 */
import { useCustomFonts } from '@pages/foundation/data/preferences/custom-fonts'
import { fontListOf } from '@pages/foundation/fonts/font-catalog'
import type { EditorAppearanceValues } from '@shared/preferences/editor-view-preferences'
import type { CSSProperties } from 'react'

/** Class names and CSS variables for the appearance preferences; `appearance.css` uses them. */
export function useEditorAppearance(appearance: EditorAppearanceValues): {
  readonly className: string
  readonly style: CSSProperties
} {
  const { data: customFonts } = useCustomFonts()
  const { fontMode, customFontFamily, titleFontMode, customTitleFontFamily } = appearance
  const className = [
    `editor-font-${fontMode}`,
    `editor-heading-font-${titleFontMode}`,
    `editor-text-weight-${appearance.fontWeight}`,
    `editor-title-weight-${appearance.titleFontWeight}`,
    `editor-text-align-${appearance.textAlignPreset}`,
    `editor-title-align-${appearance.titleTextAlignPreset}`,
    `editor-hyphenation-${appearance.hyphenation ? 'on' : 'off'}`,
  ].join(' ')
  // Spreading a falsy value adds no key. So unless the mode is custom and a family is chosen, no
  // font is set here and the choice is left to the classes.
  const style = {
    ...(fontMode === 'custom' &&
      customFontFamily && { fontFamily: fontListOf(customFontFamily, customFonts) }),
    fontSize: `${appearance.fontSizePx}px`,
    '--editor-text-font-weight': appearance.fontWeight,
    '--editor-title-font-weight': appearance.titleFontWeight,
    '--editor-line-height': appearance.lineHeight,
    '--editor-paragraph-spacing': `${appearance.paragraphSpacingPx}px`,
    '--editor-paragraph-indent': `${appearance.paragraphIndentEm}em`,
    '--editor-title-spacing': `${appearance.titleSpacingPx}px`,
    '--editor-entity-title-size': `${appearance.titleSizePx}px`,
    ...(titleFontMode === 'custom' &&
      customTitleFontFamily && {
        '--editor-custom-title-font-family': fontListOf(customTitleFontFamily, customFonts),
      }),
  }
  // The cast is needed because `CSSProperties` has no keys for variables such as
  // `--editor-line-height`.
  return { className, style: style as CSSProperties }
}

/** Serializes a style object for a `style` attribute, skipping null and undefined. */
export function toInlineStyleText(style: object | null | undefined): string {
  // `{ fontSize: '18px' }` gives `font-size: 18px`, while a variable in lower case keeps its name.
  // Numbers get no unit, unlike in React's `style`, so lengths must bring their own. A missing
  // style gives an empty string.
  return Object.entries(style ?? {})
    .filter(([, value]) => value !== null && value !== undefined)
    .map(([name, value]) => `${name.replace(/[A-Z]/g, '-$&').toLowerCase()}: ${value}`)
    .join('; ')
}
