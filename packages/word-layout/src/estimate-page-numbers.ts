import { withEmbeddedFonts } from './fonts/embedded-fonts'
import { createMeasurer, type WidthFunction } from './fonts/measurer'
import type { Hyphenation } from './lines/measuring'
import { DEFAULT_MATH_FONT, type MathFont } from './math/math-font'
import { type DocumentInput, gatherDocumentParts } from './package/document-parts'
import { layOutPages } from './pages/lay-out-pages'
import { readDocument } from './read/read-document'
import type { LayoutResult } from './result'
import { relayOutUntilSettled } from './settle'

export type EstimatorOptions = Readonly<{
  /** Without it, widths come from the built-in metrics. */
  measureWidth?: WidthFunction
  /** On: a feature that is not followed is noted on its page. Off: the layout stops there. */
  guess: boolean
  /** For documents that ask for automatic hyphenation. */
  hyphenation?: Hyphenation
  mathFont?: MathFont
}>

/** Throws for a package that is no readable Word document. */
export type PageNumberEstimator = (input: DocumentInput) => LayoutResult

export function estimatePageNumbersWith({
  measureWidth,
  guess,
  hyphenation,
  mathFont = DEFAULT_MATH_FONT,
}: EstimatorOptions): PageNumberEstimator {
  return input => {
    const parts = gatherDocumentParts(input)
    const document = readDocument(parts, mathFont)
    const measurer = withEmbeddedFonts(createMeasurer(measureWidth), parts.fonts)
    const options = { measurer, hyphenation, guess, lineCache: new WeakMap() }
    return relayOutUntilSettled(before => layOutPages(document, { ...options, before }), guess)
  }
}
