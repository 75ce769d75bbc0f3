import { quoteFontFamily, splitFontFamilies } from '@shared/typography/font-names'

export type CustomFontFace = {
  readonly id: string
  readonly format: string
  readonly weight: number | string
  readonly style: string
  /** Absent when the font's file could not be read. */
  readonly dataUrl?: string
}

/** A font that the writer has installed in the program. */
export type CustomFont = { readonly family: string; readonly faces: readonly CustomFontFace[] }

const FORMAT_NAMES: Readonly<Record<string, string>> = { ttf: 'truetype', otf: 'opentype' }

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

/** One `@font-face` rule for each face that has a source. */
export function buildFontFaceCss(
  fonts: readonly CustomFont[],
  sourceOf: (face: CustomFontFace) => string | undefined,
): string {
  const rules = fonts.flatMap(({ family, faces }) =>
    faces.flatMap(face => {
      const source = sourceOf(face)
      if (!source) return []
      const src = `url(${JSON.stringify(source)}) format(${JSON.stringify(FORMAT_NAMES[face.format] ?? face.format)})`
      return `@font-face { font-family: ${quoteFontFamily(family)}; src: ${src}; font-weight: ${face.weight}; font-style: ${face.style}; font-display: swap; }`
    }),
  )
  return rules.join('\n')
}
