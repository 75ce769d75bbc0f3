import { Document, type IStylesOptions, LineRuleType, Packer, TabStopPosition } from 'docx'
import type { RichContentNode } from '../content/rich-content'
import {
  type BuildState,
  CONTENTS_STYLE,
  CONTENTS_TITLE_STYLE,
  type DocxBlock,
  FURTHER_ITEM_STYLES,
  QUOTE_STYLE,
} from './build-state'
import type { DocxOptions, DocxStyleTokens } from './options'
import { processNode } from './process-node'
import { mapSections } from './sections'
import { settingsPart } from './settings-part'
import { estimateHeadingTwips, HEADING_SPACING } from './text-blocks'
import { attrString, isBoldWeight, normalizeDocxFontFamily } from './values'

/** The text of an A4 page between margins of an inch, which is docx's own page. */
const PLAIN_PAGE_HEIGHT_TWIPS = 13_958

/** A text that is no part of a book gets the space of a word processor's own paragraphs. */
const PLAIN_STYLE: DocxStyleTokens = {
  paragraphs: { firstLineIndentTwips: 360, spacingAfterTwips: 160 },
}

/**
 * A stored document as the bytes of a Word file, in either process. With an estimator and a table of
 * contents the file is packed twice: once to be laid out, once with the page numbers.
 */
export async function buildRichContentDocx(
  document: RichContentNode,
  options: DocxOptions,
): Promise<Uint8Array> {
  const blocks = document.content ?? []
  const bookmarkNames = collectTocBookmarks(blocks)
  const file = await pack(blocks, createState(options, bookmarkNames))
  if (!options.pageNumbers || bookmarkNames.size === 0) return file
  const bookmarkPages = await options.pageNumbers(file).catch(error => {
    // Word fills the numbers in by itself, so the writer still gets the file.
    console.warn('Could not estimate the page numbers of the contents', error)
  })
  return bookmarkPages
    ? pack(blocks, { ...createState(options, bookmarkNames), bookmarkPages })
    : file
}

function createState(options: DocxOptions, bookmarkNames: BuildState['bookmarkNames']): BuildState {
  const page = options.styleTokens?.page
  return {
    ...options,
    styleTokens: options.styleTokens ?? PLAIN_STYLE,
    flow: {
      pendingPageBreaks: 0,
      pendingBookmark: null,
      headingsTwips: 0,
      isAboveText: false,
      lastDrawnId: 0,
      numbering: [],
    },
    contentWidthTwips: page
      ? Math.max(1, page.widthTwips - page.marginLeftTwips - page.marginRightTwips)
      : TabStopPosition.MAX,
    contentHeightTwips: page
      ? Math.max(1, page.heightTwips - page.marginTopTwips - page.marginBottomTwips)
      : PLAIN_PAGE_HEIGHT_TWIPS,
    bookmarkNames,
    listDepth: 0,
    indentTwips: 0,
    isInTable: false,
  }
}

async function pack(blocks: readonly RichContentNode[], state: BuildState): Promise<Uint8Array> {
  const title = attrString(state.title).trim() || 'Untitled Manuscript'
  const tokens = state.styleTokens ?? {}
  const unplaced = new Map(state.bookmarkNames)
  const sections = mapSections(blocks, state, each => mapBlocks(each, state, unplaced))
  const file = new Document({
    title,
    creator: state.author ?? '',
    lastModifiedBy: state.author ?? '',
    styles: stylesOf(tokens, state.language),
    numbering: { config: state.flow.numbering },
    sections,
  })
  const overrides = [settingsPart(state.isHyphenated)]
  return new Uint8Array(await Packer.toArrayBuffer(file, undefined, overrides))
}

function collectTocBookmarks(blocks: readonly RichContentNode[]): ReadonlyMap<string, string> {
  const targets = blocks
    .filter(isContentsLine)
    .map(({ attrs }) => attrString(attrs?.manuscriptTocTargetEntryId))
  return new Map(targets.filter(Boolean).map(id => [id, `_TocEntry${id}`]))
}

const isContentsLine = ({ attrs }: RichContentNode) => attrs?.manuscriptEntryKind === 'toc'

function mapBlocks(
  blocks: readonly RichContentNode[],
  state: BuildState,
  unplaced: Map<string, string>,
): DocxBlock[] {
  return blocks.flatMap((block, index) => {
    state.flow.isAboveText = blocks[index + 1]?.type === 'paragraph'
    const entryId = attrString(block.attrs?.manuscriptEntryId)
    const bookmark = unplaced.get(entryId)
    if (bookmark && !isContentsLine(block)) {
      unplaced.delete(entryId)
      state.flow.pendingBookmark = bookmark
    }
    const built = processNode(block, state)
    state.flow.headingsTwips =
      block.type === 'heading' ? state.flow.headingsTwips + estimateHeadingTwips(block, state) : 0
    return built
  })
}

function stylesOf({ baseStyle }: DocxStyleTokens, language?: string): IStylesOptions {
  const run = {
    language: language
      ? { value: language, eastAsia: language, bidirectional: language }
      : undefined,
    font: normalizeDocxFontFamily(baseStyle?.font),
    size: baseStyle?.sizeHalfPoints ?? 24,
    bold: isBoldWeight(baseStyle?.weight) || undefined,
  }
  const line = baseStyle?.lineSpacing && Math.round(baseStyle.lineSpacing * 240)
  return {
    paragraphStyles: [QUOTE_STYLE, CONTENTS_STYLE, CONTENTS_TITLE_STYLE, ...FURTHER_ITEM_STYLES],
    default: {
      document: {
        run,
        paragraph: line ? { spacing: { line, lineRule: LineRuleType.AUTO } } : undefined,
      },
      heading1: headingStyle(0, 36),
      heading2: headingStyle(1, 30),
      heading3: headingStyle(2, 26),
      heading4: headingStyle(3, 24),
      heading5: headingStyle(4, 24),
      heading6: headingStyle(5, 24),
    },
  }
}

/** docx's own heading styles are blue, and may be left alone at the foot of a page. */
const headingStyle = (outlineLevel: number, size: number) => ({
  run: { size, bold: true },
  paragraph: { outlineLevel, keepNext: true, spacing: HEADING_SPACING },
})
