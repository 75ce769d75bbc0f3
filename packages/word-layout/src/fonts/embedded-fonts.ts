/*
 * Puts a document's embedded fonts in front of another measurer. Each font is opened once into a
 * face with its own width measurer and with heights per unit of size. Queries then pick a face by
 * name and style, and go to the base when there is none.
 */
import { create } from 'fontkit'
import { type RunFont, sizeOf } from '../model'
import type { EmbeddedFont } from '../package/document-parts'
import { sum } from '../utils'
import { createMeasurer, DEFAULT_FONT, type Measurer } from './measurer'

/** A document's own fonts win over what `base` knows. One that cannot be read is passed over, as Word does. */
export function withEmbeddedFonts(base: Measurer, embedded: readonly EmbeddedFont[]): Measurer {
  const faces = embedded.flatMap(openFace)
  if (faces.length === 0) return base
  const faceOf = ({ font = DEFAULT_FONT, bold = false, italic = false }: RunFont) => {
    const family = faces.filter(({ name }) => name === font)
    // A missing style borrows the family's first face before the base is tried.
    return family.find(face => face.bold === bold && face.italic === italic) ?? family[0]
  }
  const lineSizeOf = (font: RunFont) => font.lineSize ?? sizeOf(font)
  return {
    measureWidth: (text, font) => (faceOf(font)?.measurer ?? base).measureWidth(text, font),
    // A height of 0, from a missing face or empty metrics, falls through to the base.
    measureLineHeight: font =>
      (faceOf(font)?.lineHeight ?? 0) * lineSizeOf(font) || base.measureLineHeight(font),
    measureDescent: font =>
      (faceOf(font)?.descent ?? 0) * lineSizeOf(font) || base.measureDescent(font),
    measureTextHeight: (text, font) =>
      faceOf(font) ? undefined : base.measureTextHeight?.(text, font),
    unknownFont: font => !faceOf({ font }) && base.unknownFont(font),
  }
}

function openFace({ bytes, ...face }: EmbeddedFont) {
  try {
    const font = create(bytes)
    // fontkit can also return a font collection, which has no glyph lookup of its own.
    if (!('glyphForCodePoint' in font)) return []
    const advanceOf = (character: string) =>
      font.glyphForCodePoint(character.codePointAt(0)!).advanceWidth
    const measurer = createMeasurer(
      (text, { size }) => (sum([...text].map(advanceOf)) * size) / font.unitsPerEm,
    )
    // The font's descent is negative, so subtracting it adds to the height: 800, -200 and a gap of
    // 100 at 1000 units per em give 1.1.
    const lineHeight = (font.ascent - font.descent + font.lineGap) / font.unitsPerEm
    return [{ ...face, measurer, lineHeight, descent: -font.descent / font.unitsPerEm }]
  } catch {
    return []
  }
}
