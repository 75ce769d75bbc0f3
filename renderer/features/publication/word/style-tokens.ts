/*
 * Translates a manuscript's resolved format into the units of a Word file: half-points for font
 * sizes, twips for distances. Text styles and paragraph spacing are converted value by value,
 * while the page margins are derived from where the body, header and footer lie on the page.
 */
import type { DocxPage, DocxStyleTokens } from '@shared/docx/options'
import { millimetresToTwips, pixelsToTwips, toHalfPoints } from '@shared/docx/units'
import {
  type ResolvedPublicationLayout,
  resolvePhysicalPageSize,
} from '@shared/manuscript/publication-layout'
import type { ManuscriptExportModel } from '../model/export-model'

export function toDocxStyleTokens({ format }: ManuscriptExportModel): DocxStyleTokens {
  const { style } = format
  // The indent is given in ems of the body font and becomes pixels first: 1.5 em at 16 px is 24
  // px.
  return {
    baseStyle: {
      font: style.fontFamily,
      sizeHalfPoints: toHalfPoints(style.fontSizePx),
      weight: style.fontWeight,
      lineSpacing: style.lineHeight,
      alignment: style.textAlign,
    },
    titleStyle: {
      font: style.titleFontFamily,
      sizeHalfPoints: toHalfPoints(style.titleFontSizePx),
      weight: style.titleFontWeight,
      alignment: style.titleTextAlign,
    },
    paragraphs: {
      firstLineIndentTwips: pixelsToTwips(style.firstLineIndentEm * style.fontSizePx),
      spacingAfterTwips: pixelsToTwips(style.paragraphSpacingPx),
      titleSpacingAfterTwips: pixelsToTwips(style.titleSpacingPx),
    },
    page: toDocxPage(format),
  }
}

/** Word's text fills the whole body; the reader's narrower column is not applied. */
function toDocxPage({
  publicationLayout: { page, body, header, footer },
}: ResolvedPublicationLayout): DocxPage {
  const paper = resolvePhysicalPageSize(page.widthPx, page.heightPx)
  // Right and bottom margins are what the body leaves over: a page 800 px wide with a 550 px body
  // at x = 100 has 150 px on the right. A body that reaches past the right edge gives 0, not a
  // negative margin.
  return {
    widthTwips: millimetresToTwips(paper.width),
    heightTwips: millimetresToTwips(paper.height),
    marginTopTwips: pixelsToTwips(body.yPx),
    marginRightTwips: pixelsToTwips(Math.max(0, page.widthPx - body.xPx - body.widthPx)),
    marginBottomTwips: pixelsToTwips(page.heightPx - body.yPx - body.heightPx),
    marginLeftTwips: pixelsToTwips(body.xPx),
    headerTwips: pixelsToTwips(header.rect.yPx),
    footerTwips: pixelsToTwips(Math.max(0, page.heightPx - footer.rect.yPx - footer.rect.heightPx)),
  }
}
