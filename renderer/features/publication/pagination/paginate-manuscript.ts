/*
 * Turns an export model into pages. It first waits for fonts, images, drawings and hyphenation,
 * then bundles them with the column size and the measuring functions into a context, and hands
 * that with the document's blocks to the paginator. The count of loaded fonts is kept between
 * calls, because the cache of text widths outlives them too.
 */
import { clearCache } from '@chenglou/pretext'
import { loadHyphenator } from '@pages/foundation/texts/hyphenation'
import { buildPublicationBlocks } from '../blocks/publication-blocks'
import { collectDocumentAssets, fontFamiliesOf } from '../model/document-assets'
import type { ManuscriptExportModel } from '../model/export-model'
import { loadDividerMarks, loadFonts, loadImageSizes } from './load-resources'
import { measureStructure } from './measure-structure'
import { breakLines, descentOf, widthOf } from './measure-text'
import type { PaginationContext } from './page-records'
import { type PaginationResult, type PaginationRun, paginatePublicationBlocks } from './paginate'

let measuredWithFonts = 0

/**
 * The pages of a manuscript, for the reader and the PDF alike. Fonts and images are loaded first.
 * `language` is that of the text.
 */
export async function paginateManuscript(
  model: ManuscriptExportModel,
  language: string,
  run: PaginationRun = {},
): Promise<PaginationResult> {
  const context = await prepareContext(model, language)
  return paginatePublicationBlocks(buildPublicationBlocks(model.document), context, run)
}

async function prepareContext(
  model: ManuscriptExportModel,
  language: string,
): Promise<PaginationContext> {
  const { style } = model.format
  const assets = collectDocumentAssets(model.document)
  // Headers and footers may use characters that the text does not, and their font files are needed
  // as well.
  const runningTexts = model.sections.flatMap(({ header, footer }) => [header, footer])
  const characters = [
    ...assets.characters,
    ...runningTexts.flatMap(text => text?.pieces ?? []),
  ].join('')
  // Only the first two results are used; fonts and drawings are awaited for their effect.
  const [imageSizes, hyphenator] = await Promise.all([
    loadImageSizes(assets.imageSources),
    style.hyphenation ? loadHyphenator(language) : undefined,
    loadFonts(
      fontFamiliesOf(model),
      [400, 700, style.fontWeight, style.titleFontWeight],
      characters,
    ),
    loadDividerMarks(assets),
  ])
  // A column of zero or negative size counts as 1 px. The version is taken last, when the fonts
  // above have settled.
  return {
    contentWidth: Math.max(1, model.column.widthPx),
    contentHeight: Math.max(1, model.column.heightPx),
    style,
    language,
    hyphenator,
    imageSizes,
    sectionStartRules: new Map(model.sections.map(({ id, startRule }) => [id, startRule])),
    measurer: { breakLines, widthOf, descentOf, measureStructure },
    measurerVersion: forgetWidthsAfterFontLoads(),
  }
}

/** Clears cached widths after a font has loaded: they were measured with its fallback. */
function forgetWidthsAfterFontLoads(): number {
  const loaded = [...document.fonts].filter(({ status }) => status === 'loaded').length
  // If the count goes from 4 to 6, the widths are dropped and the returned 6 changes the
  // pagination key, so no earlier run is resumed.
  if (loaded !== measuredWithFonts) clearCache()
  measuredWithFonts = loaded
  return loaded
}
