import { translate } from '@pages/foundation/texts/translate'
import type { RichContentNode } from '@shared/content/rich-content'
import type { DocxOptions } from '@shared/docx/options'
import { buildRichContentDocx } from '@shared/docx/rich-content-docx'
import type { CustomFont } from '@shared/typography/custom-fonts'
import { selectUsedCustomFonts } from '../assets/custom-fonts'
import { lineHeightFor, resolveBlockStyle } from '../blocks/block-style'
import { isTextBlock, toPublicationBlock } from '../blocks/publication-blocks'
import { collectDocumentAssets, fontFamiliesOf } from '../model/document-assets'
import type { ManuscriptExportModel } from '../model/export-model'
import { prepareDocxImages, resolveDocxDecoration, resolveDocxDivider } from './pictures'
import { withSectionPageBreaks } from './section-breaks'
import { toDocxStyleTokens } from './style-tokens'

/** One segment or concept, on Word's plain page. */
export async function exportDocumentDocx(
  title: string,
  content: RichContentNode,
  customFonts: readonly CustomFont[],
) {
  if (!acceptsSubstitutes(customFonts, collectDocumentAssets(content).fontFamilies)) return null
  return exportDocx(content, { title })
}

export async function exportManuscriptDocx(
  model: ManuscriptExportModel,
  customFonts: readonly CustomFont[],
) {
  if (!acceptsSubstitutes(customFonts, fontFamiliesOf(model))) return null
  return exportDocx(withSectionPageBreaks(model), {
    title: model.title,
    styleTokens: toDocxStyleTokens(model),
    pageNumbers: async file => (await import('./estimate-page-numbers')).estimatePageNumbers(file),
    blockTypography: node => {
      const block = toPublicationBlock(node)
      if (!block || !isTextBlock(block)) return undefined
      const { style } = model.format
      const type = resolveBlockStyle(block, style)
      // All lines of a paragraph have one height in this file.
      return { ...type, lineHeightPx: lineHeightFor(block.runs, type.fontSizePx, block, style) }
    },
  })
}

async function exportDocx(content: RichContentNode, options: DocxOptions) {
  const images = await prepareDocxImages(content)
  const contents = await buildRichContentDocx(content, {
    ...options,
    images,
    decoration: resolveDocxDecoration,
    divider: resolveDocxDivider,
  })
  return window.api.saveExportFile({ kind: 'docx', fileName: options.title, contents })
}

const acceptsSubstitutes = (customFonts: readonly CustomFont[], fontLists: readonly string[]) =>
  selectUsedCustomFonts(customFonts, fontLists).length === 0 ||
  window.confirm(translate('manuscript.export.customFontsInWord'))
