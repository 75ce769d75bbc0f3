/*
 * Brings the bundled fonts and the writer's own into one shape with a ready CSS value, and lists
 * them together by name. The bundled ones are prepared once, when the module loads, while
 * fontCatalogue builds a new array at each call, so components should memoize it. To find the
 * value for a family, fontListOf searches that list, and makes one with a serif fallback if the
 * family isn't there.
 */
import type { CustomFont, FontCategory } from '@shared/typography/custom-fonts'
import { quoteFontFamily } from '@shared/typography/font-names'
import { byName } from '@shared/utils/by-name'

export type CatalogFont = {
  readonly id: string
  readonly name: string
  /** The CSS value: the family and its fallbacks. */
  readonly variable: string
  readonly category: FontCategory
  /**
   * Tells apart two entries of the same name, one bundled and one custom.
   */
  readonly source: 'bundled' | 'custom'
}

/**
 * Takes the category first, so that the function it returns can be given to map: under 'serif',
 * ['lora', 'Lora'] gets the value "Lora", serif.
 */
const bundled =
  (category: CatalogFont['category']) =>
  ([id, name]: readonly [string, string]): CatalogFont => ({
    id,
    name,
    variable: `"${name}", ${category}`,
    category,
    source: 'bundled',
  })

const sansSerif = [
  ['nunito', 'Nunito'],
  ['inter', 'Inter'],
  ['roboto', 'Roboto'],
  ['open-sans', 'Open Sans'],
  ['source-sans', 'Source Sans Pro'],
  ['lato', 'Lato'],
  ['poppins', 'Poppins'],
  ['work-sans', 'Work Sans'],
  ['montserrat', 'Montserrat'],
  ['raleway', 'Raleway'],
  ['ubuntu', 'Ubuntu'],
  ['noto-sans', 'Noto Sans'],
] as const

const serif = [
  ['gelasio', 'Gelasio'],
  ['merriweather', 'Merriweather'],
  ['playfair-display', 'Playfair Display'],
  ['source-serif', 'Source Serif Pro'],
  ['crimson-text', 'Crimson Text'],
  ['libre-baskerville', 'Libre Baskerville'],
  ['pt-serif', 'PT Serif'],
  ['lora', 'Lora'],
] as const

/** The fonts that come with the program, by name. */
export const BUILT_IN_FONTS: readonly CatalogFont[] = [
  ...sansSerif.map(bundled('sans-serif')),
  ...serif.map(bundled('serif')),
].sort(byName)

/**
 * A custom family's name isn't known beforehand, so quoteFontFamily does the quoting, where the
 * fixed bundled names just stand between quotes.
 */
export const customFontEntry = ({ id, family, category }: CustomFont): CatalogFont => ({
  id,
  name: family,
  variable: `${quoteFontFamily(family)}, ${category}`,
  category,
  source: 'custom',
})

/** The CSS value of a family that a text names. */
export const fontListOf = (family: string, customFonts: readonly CustomFont[] = []) =>
  fontCatalogue(customFonts).find(({ name }) => name === family)?.variable ??
  `${quoteFontFamily(family)}, serif`

/** A custom font with a built-in family's name stands beside it. */
export const fontCatalogue = (customFonts: readonly CustomFont[]) =>
  [...BUILT_IN_FONTS, ...customFonts.map(customFontEntry)].sort(byName)
