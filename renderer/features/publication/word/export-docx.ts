/*
 * Exports a single document or a whole manuscript as a Word file. Both entry points first ask
 * about the custom fonts that the content uses, and a refusal ends the export with null before any
 * picture is prepared. After that they share one routine, which prepares the pictures, builds the
 * file and hands it over for saving. The manuscript path adds what a single document goes without:
 * style tokens, sections, hyphenation, page numbers and a typography for its text blocks.
 */
import { askToConfirm } from '@pages/foundation/kit/popups/confirm'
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
import type { Writer } from '../model/writer'
import { prepareDocxImages, resolveDocxDecoration, resolveDocxDivider } from './pictures'
import { toDocxStyleTokens } from './style-tokens'

type WordOptions = Writer & { readonly customFonts: readonly CustomFont[] }

/** One segment or concept, on Word's plain page. */
export async function exportDocumentDocx(
  title: string,
  content: RichContentNode,
  { customFonts, ...writer }: WordOptions,
) {
  if (!(await acceptsSubstitutes(customFonts, collectDocumentAssets(content).fontFamilies)))
    return null
  return exportDocx(content, { title, ...writer })
}

export async function exportManuscriptDocx(
  model: ManuscriptExportModel,
  { customFonts, ...writer }: WordOptions,
) {
  if (!(await acceptsSubstitutes(customFonts, fontFamiliesOf(model)))) return null
  const { content = [] } = model.document
  // Keyed by node identity, so a lookup succeeds only with the very node objects of
  // `model.document`, not with copies. The last node has nothing below it, and nested nodes are
  // not in the map; both get a space of 0 from the next block.
  const below = new Map(content.map((node, index) => [node, content[index + 1]]))
  const typographyOf = (node?: RichContentNode) => {
    const block = node && toPublicationBlock(node)
    if (!block || !isTextBlock(block)) return undefined
    const { style } = model.format
    const type = resolveBlockStyle(block, style)
    // All lines of a paragraph have one height in this file.
    return { ...type, lineHeightPx: lineHeightFor(block.runs, type.fontSizePx, block, style) }
  }
  return exportDocx(model.document, {
    title: model.title,
    ...writer,
    isHyphenated: model.format.style.hyphenation,
    styleTokens: toDocxStyleTokens(model),
    sections: model.sections,
    // The estimator is imported when page numbers are first asked for, so an export that never
    // asks doesn't load it.
    pageNumbers: async file => {
      const { estimatePageNumbers } = await import('./estimate-page-numbers')
      return estimatePageNumbers(file, writer.language)
    },
    blockTypography: node => {
      const type = typographyOf(node)
      // Word processors disagree on whether the space above a paragraph adds to that below the last one.
      const spaceAboveNext = typographyOf(below.get(node))?.spacingAfterPx ?? 0
      // The larger of the two spaces wins instead of their sum: 6 px here and 10 px on the next
      // block give 10 px, not 16. Nodes that are no text blocks yield undefined.
      return type && { ...type, spacingAfterPx: Math.max(type.spacingAfterPx, spaceAboveNext) }
    },
  })
}

async function exportDocx(content: RichContentNode, options: DocxOptions) {
  // The pictures come before the build because the builder receives them as a finished map. The
  // two resolvers passed along with it return the same URLs that serve as keys there.
  const images = await prepareDocxImages(content)
  const contents = await buildRichContentDocx(content, {
    ...options,
    images,
    decoration: resolveDocxDecoration,
    divider: resolveDocxDivider,
  })
  return window.api.saveExportFile({ kind: 'docx', fileName: options.title, contents })
}

/**
 * Resolves to true without a dialog when none of the custom fonts is in use; otherwise the user's
 * answer decides.
 */
const acceptsSubstitutes = async (
  customFonts: readonly CustomFont[],
  fontLists: readonly string[],
) =>
  selectUsedCustomFonts(customFonts, fontLists).length === 0 ||
  askToConfirm({
    title: translate('manuscript.export.customFontsTitle'),
    description: translate('manuscript.export.customFontsInWord'),
    confirmText: translate('manuscript.export.confirm'),
    confirmVariant: 'default',
  })
