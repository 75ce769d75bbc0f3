import { type RunFont, sizeOf } from '../model'
import { builtInWidth, fallbackHeight, findFamily, hasBuiltInWidth, heightOf } from './font-metrics'

export type FontChoice = Readonly<{ name: string; size: number; bold: boolean; italic: boolean }>

/** Returns the width of a text on one line, in points. */
export type WidthFunction = (text: string, font: FontChoice) => number

export type TextHeight = { readonly lineHeight: number; readonly descent: number }

export type Measurer = Readonly<{
  measureWidth: (text: string, font: RunFont) => number
  measureLineHeight: (font: RunFont) => number
  measureDescent: (font: RunFont) => number
  /** Returns where a text is drawn in a fallback font of another height. */
  measureTextHeight?: (text: string, font: RunFont) => TextHeight | undefined
  unknownFont: (name: string) => boolean
}>

export const DEFAULT_FONT = 'Times New Roman'
const DEFAULT_TAB_STOP = 36

const choiceOf = (font: RunFont): FontChoice => ({
  name: font.font ?? DEFAULT_FONT,
  size: sizeOf(font),
  bold: font.bold ?? false,
  italic: font.italic ?? false,
})

/**
 * Leaves to `measure` only what the built-in metrics lack. A canvas kerns, which Word does not by
 * default, and it measures a substitute where the font is not installed: over a novel, whole pages.
 */
export const preferBuiltInWidths =
  (measure: WidthFunction): WidthFunction =>
  (text, font) =>
    (hasBuiltInWidth(text, font) ? builtInWidth : measure)(text, font)

/** Heights always come from the built-in metrics; widths do unless the caller can measure them. */
export function createMeasurer(width: WidthFunction = builtInWidth): Measurer {
  const pieceWidth = (piece: string, font: RunFont) => {
    if (piece === '') return 0
    const spacing = font.characterSpacing ? font.characterSpacing * [...piece].length : 0
    return (width(piece, choiceOf(font)) * (font.scale ?? 100)) / 100 + spacing
  }
  const nextStop = (position: number) =>
    (Math.floor(position / DEFAULT_TAB_STOP) + 1) * DEFAULT_TAB_STOP
  const lineSizeOf = (font: RunFont) => font.lineSize ?? sizeOf(font)
  const height = (font: RunFont) => heightOf(font.font ?? DEFAULT_FONT, lineSizeOf(font))
  return {
    measureWidth: (text, font) =>
      text
        .split('\t')
        .reduce(
          (total, piece, index) => (index > 0 ? nextStop(total) : 0) + pieceWidth(piece, font),
          0,
        ),
    measureLineHeight: font => height(font).lineHeight,
    measureDescent: font => height(font).descent,
    measureTextHeight: (text, font) => fallbackHeight(text, height(font), lineSizeOf(font)),
    unknownFont: name => findFamily(name) === undefined,
  }
}
