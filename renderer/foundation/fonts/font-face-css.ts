import type { CustomFont, CustomFontFace } from '@shared/typography/custom-fonts'
import { quoteFontFamily } from '@shared/typography/font-names'

/**
 * CSS has its own names for these two formats; any other is used as it stands.
 */
const FORMAT_NAMES: Readonly<Record<string, string>> = { ttf: 'truetype', otf: 'opentype' }

/** One `@font-face` rule for each face that has a source. */
export function buildFontFaceCss(
  fonts: readonly CustomFont[],
  sourceOf: (face: CustomFontFace) => string | undefined,
): string {
  const rules = fonts.flatMap(({ family, faces }) =>
    faces.flatMap(face => {
      const source = sourceOf(face)
      if (!source) return []
      // A missing maxWeight joins as empty text: 400 alone gives "400", while 100 and 900 give the
      // range "100 900".
      const weight = [face.weight, face.maxWeight].join(' ').trim()
      // JSON.stringify also escapes, so a quotation mark in the source doesn't end the string
      // early.
      const src = `url(${JSON.stringify(source)}) format(${JSON.stringify(FORMAT_NAMES[face.format] ?? face.format)})`
      return `@font-face { font-family: ${quoteFontFamily(family)}; src: ${src}; font-weight: ${weight}; font-style: ${face.style}; font-display: swap; }`
    }),
  )
  return rules.join('\n')
}
