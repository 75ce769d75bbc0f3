import generated from '../fonts/generated/math-font.json'

type ByGlyph<Value> = Readonly<Partial<Record<number, Value>>>

/** What equations need of a font with an OpenType MATH table. Lengths are in font units. */
export type MathFont = Readonly<{
  unitsPerEm: number
  leastAscent: number
  leastDescent: number
  constants: Readonly<Record<keyof typeof generated.constants, number>>
  /** Glyph ids by code point. */
  characters: Readonly<Partial<Record<number, number>>>
  /** Advance, height and depth. */
  glyphs: ByGlyph<readonly number[]>
  italicCorrections: ByGlyph<number>
  topAccentAttachments: ByGlyph<number>
  extendedShapes: readonly number[]
  /** The script variant, then the script-script variant. */
  scriptVariants: ByGlyph<readonly number[]>
  /** From the smallest to the largest. */
  verticalVariants: ByGlyph<readonly number[]>
  horizontalVariants: ByGlyph<readonly number[]>
  /** The glyphs from which one of any width is put together. */
  horizontalAssemblies: ByGlyph<readonly number[]>
}>

/** STIX Math. Word's own math font is not free, so equations are measured in this one unless another is given. */
export const DEFAULT_MATH_FONT: MathFont = generated
