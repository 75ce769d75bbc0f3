import type { ParagraphIndentRule } from '../typography/paragraph-indent-types'
import { clamp } from '../utils/clamp'
import {
  type CompleteFormatConfig,
  DEFAULT_CONFIG,
  GUARDRAILS,
  LENGTH_KEYS,
  type ManuscriptFormatConfig,
  normalizeFormatConfig,
} from './format-config'

export const CSS_PIXELS_PER_INCH = 96
export const MILLIMETERS_PER_INCH = 25.4
export const A4_PAGE_DIMENSIONS_MM = { width: 210, height: 297 } as const

export type PublicationDocumentStyle = {
  readonly fontFamily: string
  readonly fontSizePx: number
  readonly fontWeight: number
  /** A multiple of the font size. */
  readonly lineHeight: number
  readonly textAlign: 'left' | 'center' | 'right' | 'justify'
  readonly paragraphSpacingPx: number
  readonly paragraphIndent: ParagraphIndentRule
  readonly firstLineIndentEm: number
  readonly hyphenation: boolean
  readonly titleFontFamily: string
  readonly titleFontSizePx: number
  readonly titleFontWeight: number
  readonly titleTextAlign: 'left' | 'center' | 'right'
  readonly titleSpacingPx: number
}

export const APPLICATION_DOCUMENT_STYLE: PublicationDocumentStyle = {
  fontFamily: '"Nunito", sans-serif',
  fontSizePx: 16,
  fontWeight: 400,
  lineHeight: 1.6,
  textAlign: 'left',
  paragraphSpacingPx: 18,
  paragraphIndent: 'none',
  firstLineIndentEm: 1.5,
  hyphenation: false,
  titleFontFamily: '"Gelasio", sans-serif',
  titleFontSizePx: 36,
  titleFontWeight: 600,
  titleTextAlign: 'left',
  titleSpacingPx: 18,
}

/** CSS pixels from the page's top left corner. */
export type PublicationRect = {
  readonly xPx: number
  readonly yPx: number
  readonly widthPx: number
  readonly heightPx: number
}

type Band = { readonly rect: PublicationRect; readonly bodyGapPx: number }

export type ResolvedPublicationLayout = {
  readonly config: CompleteFormatConfig
  readonly style: PublicationDocumentStyle
  readonly computed: { readonly fontSizePx: number; readonly lineHeightPx: number }
  readonly publicationLayout: {
    readonly page: PublicationRect
    readonly header: Band
    readonly footer: Band
    readonly body: PublicationRect
  }
}

export type ManuscriptFormat = {
  readonly config: ManuscriptFormatConfig
  readonly resolved: ResolvedPublicationLayout
}

/** The one source of page geometry for the reader and every export. */
export function resolvePublicationLayout(
  patch: unknown,
  style = APPLICATION_DOCUMENT_STYLE,
): ResolvedPublicationLayout {
  const config = withinGuardrails({ ...DEFAULT_CONFIG, ...normalizeFormatConfig(patch) })
  const computed = {
    fontSizePx: style.fontSizePx,
    lineHeightPx: style.fontSizePx * style.lineHeight,
  }
  return { config, style, computed, publicationLayout: resolveRects(config) }
}

function withinGuardrails(config: CompleteFormatConfig): CompleteFormatConfig {
  const lengths = LENGTH_KEYS.map(key => [
    key,
    clamp(config[key], GUARDRAILS[key][0], GUARDRAILS[key][1]),
  ])
  return { ...config, ...Object.fromEntries(lengths) }
}

function resolveRects(config: CompleteFormatConfig) {
  const { pageWidthPx, pageHeightPx, marginTopPx: top, marginBottomPx: bottom } = config
  const widthPx = Math.max(0, pageWidthPx - config.marginLeftPx - config.marginRightPx)
  const strip = (yPx: number, heightPx: number) => ({
    xPx: config.marginLeftPx,
    yPx: Math.max(0, yPx),
    widthPx,
    heightPx: Math.max(0, heightPx),
  })
  const headerGap = top > 0 ? config.headerBodyGapPx : 0
  const footerGap = bottom > 0 ? config.footerBodyGapPx : 0
  return {
    page: { xPx: 0, yPx: 0, widthPx: pageWidthPx, heightPx: pageHeightPx },
    header: { rect: strip(0, top), bodyGapPx: headerGap },
    footer: { rect: strip(pageHeightPx - bottom, bottom), bodyGapPx: footerGap },
    body: strip(top + headerGap, pageHeightPx - top - headerGap - bottom - footerGap),
  }
}

/** A text column centred in the rectangle, and never wider than it. */
export function resolvePublicationContentRect(
  rect: PublicationRect,
  widthPx: number,
): PublicationRect {
  const width = clamp(widthPx, 0, rect.widthPx)
  return { ...rect, xPx: rect.xPx + (rect.widthPx - width) / 2, widthPx: width }
}

/** In millimetres. A4 is laid out in whole pixels, which would come to 210.08 × 297.13. */
export function resolvePhysicalPageSize(widthPx: number, heightPx: number) {
  if (widthPx === DEFAULT_CONFIG.pageWidthPx && heightPx === DEFAULT_CONFIG.pageHeightPx) {
    return A4_PAGE_DIMENSIONS_MM
  }
  const toMillimetres = (px: number) => (px / CSS_PIXELS_PER_INCH) * MILLIMETERS_PER_INCH
  return { width: toMillimetres(widthPx), height: toMillimetres(heightPx) }
}
