/*
 * Turns paragraphs, headings and code blocks into docx paragraphs. A paragraph becomes a contents
 * entry, a title or body text, depending on its attributes. Where a block has typography of its
 * own, this is spread over the values from the style tokens and so wins. Page breaks and bookmarks
 * that earlier blocks left owed wait in the shared `state`, so blocks have to be mapped in reading
 * order. The options pass through inDirectionOf last, once their alignment is settled, except for
 * code, which skips it.
 */
import {
  HeadingLevel,
  InternalHyperlink,
  LeaderType,
  LineRuleType,
  Paragraph,
  SimpleField,
  Tab,
  TabStopType,
  TextRun,
} from 'docx'
import type { RichContentNode } from '../content/rich-content'
import {
  type BuildState,
  CONTENTS_STYLE,
  CONTENTS_TITLE_STYLE,
  type ListMarker,
  paragraphAfterBreaks,
  takePendingBookmark,
} from './build-state'
import { splitDropCap } from './drop-cap-frame'
import { inlineText, processInlineContent, type RunStyle, textRuns } from './inline-runs'
import type { DocxBlockTypography } from './options'
import { inDirectionOf, isRightToLeft } from './right-to-left'
import { pixelsToTwips, toHalfPoints } from './units'
import {
  attrString,
  CODE_FONT,
  getAlignment,
  isBoldWeight,
  normalizeDocxFontFamily,
  shadingOf,
} from './values'

const HEADING_LEVELS = [
  HeadingLevel.HEADING_1,
  HeadingLevel.HEADING_2,
  HeadingLevel.HEADING_3,
  HeadingLevel.HEADING_4,
  HeadingLevel.HEADING_5,
  HeadingLevel.HEADING_6,
]

/**
 * The order of the tests counts. A contents entry whose target has no bookmark falls through and
 * is treated like any other paragraph, since a link to it would lead nowhere.
 */
export function mapParagraph(
  node: RichContentNode,
  state: BuildState,
  marker?: ListMarker,
): Paragraph[] {
  const attributes = node.attrs ?? {}
  const typography = state.blockTypography?.(node)
  const bookmark =
    attributes.manuscriptEntryKind === 'toc' &&
    state.bookmarkNames.get(attrString(attributes.manuscriptTocTargetEntryId))
  if (bookmark) return [createTocEntryParagraph(node, state, typography, bookmark)]
  if (/^heading-[1-3]$/.test(attrString(attributes.manuscriptBlockRole)))
    return titleParagraph(node, state, typography)
  const gapTwips = pixelsToTwips(Math.max(0, Number(attributes.manuscriptSeparatorGapPx) || 0))
  if (attributes.manuscriptSeparatorPageBreak === true) {
    // A separator without a gap leaves no paragraph, only the debt, which a later block pays. One
    // with a gap goes on to bodyParagraph.
    state.flow.pendingPageBreaks += 1
    if (gapTwips === 0) return []
  }
  // A gap is built without typography, so only the gap and the style tokens shape it.
  return bodyParagraph(node, state, gapTwips > 0 ? undefined : typography, gapTwips, marker)
}

export function mapHeading(node: RichContentNode, state: BuildState): Paragraph[] {
  const typography = state.blockTypography?.(node)
  const options = {
    ...(node.attrs?.isContentsTitle
      ? { style: CONTENTS_TITLE_STYLE.id }
      : { heading: HEADING_LEVELS[Number(node.attrs?.level ?? 1) - 1] }),
    alignment: getAlignment(node.attrs?.textAlign),
    ...paragraphStyleOf(typography),
    children: [
      ...takePendingBookmark(state),
      ...processInlineContent(node.content, runStyleOf(node, typography)),
    ],
  }
  return paragraphAfterBreaks(state, inDirectionOf(node, options))
}

/**
 * The estimate below uses only `before`; the space after a heading comes from its typography.
 */
export const HEADING_SPACING = { before: 360, after: 120 }
/** Of a wide font: rather too much room than a heading that is left alone. */
const LETTER_WIDTH_EM = 0.6

/** Only Word knows how it breaks a heading into lines. */
export function estimateHeadingTwips(node: RichContentNode, state: BuildState): number {
  const type = state.blockTypography?.(node)
  if (!type) return 0
  // For example, 40 letters at 20 px come to 480 px, or 7200 twips. In a width of 6000 twips that
  // makes 2 lines; at 28 px each with 10 px after, the result is 360 + 990 = 1350 twips.
  const letters = (node.content ?? []).map(inlineText).join('').length
  const width = pixelsToTwips(letters * type.fontSizePx * LETTER_WIDTH_EM)
  const lines = Math.ceil(width / state.contentWidthTwips)
  return HEADING_SPACING.before + pixelsToTwips(lines * type.lineHeightPx + type.spacingAfterPx)
}

/**
 * The size is in half-points: 20 is 10 pt.
 */
const CODE_TYPE = { font: CODE_FONT, size: 20 }

/**
 * Each line becomes a paragraph of its own, and only the last has space after it, so that the
 * block holds together. An empty block still gives one empty line.
 */
export function mapCodeBlock({ content = [] }: RichContentNode, state: BuildState): Paragraph[] {
  const lines = content.map(inlineText).join('').split('\n')
  const after = state.styleTokens?.paragraphs?.spacingAfterTwips
  return lines.flatMap((line, index) =>
    paragraphAfterBreaks(state, {
      shading: shadingOf('F5F5F5'),
      spacing: index === lines.length - 1 ? { after } : undefined,
      // the paragraph mark sets the height of an empty line
      run: CODE_TYPE,
      children: textRuns(line, CODE_TYPE),
    }),
  )
}

function bodyParagraph(
  node: RichContentNode,
  state: BuildState,
  typography: DocxBlockTypography | undefined,
  gapTwips: number,
  marker?: ListMarker,
): Paragraph[] {
  const { baseStyle, paragraphs } = state.styleTokens ?? {}
  // Bold is left out where it equals the base weight. With a base of 400, a paragraph of 700 gets
  // `bold: true`; with a base of 700, one of 400 needs an explicit `bold: false`, and one of 700
  // gets nothing.
  const { bold, ...ownStyle } = runStyleOf(node, typography)
  // what the whole text is stands in the styles: of single words, it would be read as emphasis
  const runStyle = bold === isBoldWeight(baseStyle?.weight) ? ownStyle : { ...ownStyle, bold }
  const isItem = Boolean(marker?.bullet || marker?.numbering)
  // A drop cap stands in a frame beside the text, which is tried only for plain paragraphs that
  // run from the left.
  const canHoldFrame = !state.isInTable && !isItem && !runStyle.rightToLeft
  const dropCap = canHoldFrame ? splitDropCap(node, typography, runStyle) : null
  // an item stands where its level does
  const left = (!isItem && state.indentTwips) || undefined
  const { indentFirstLine, firstLineIndent } = node.attrs ?? {}
  // An explicit `indentFirstLine: false` wins over `firstLineIndent: 'indent'`, because `??`
  // passes over only null and undefined.
  const isIndented = indentFirstLine ?? firstLineIndent === 'indent'
  const firstLine = (isIndented && paragraphs?.firstLineIndentTwips) || undefined
  const type = paragraphStyleOf(typography)
  // Later entries win. `...type` brings a spacing that would replace the whole object, so spacing
  // is merged again key by key: the gap before survives, typography sets the space after, and a
  // table cell brings that back to 0.
  const options = {
    alignment: getAlignment(node.attrs?.textAlign ?? baseStyle?.alignment),
    indent: left || firstLine ? { left, firstLine } : undefined,
    ...type,
    spacing: {
      before: gapTwips || undefined,
      after: paragraphs?.spacingAfterTwips ?? 0,
      ...type.spacing,
      ...(state.isInTable && { after: 0 }),
    },
    ...marker,
    children: [
      ...takePendingBookmark(state),
      ...processInlineContent(dropCap?.rest ?? node.content, runStyle),
    ],
  }
  const built = paragraphAfterBreaks(state, inDirectionOf(node, options))
  // The frame goes directly before the paragraph it belongs to, which is the last one built, and
  // so after any paragraph made for breaks.
  return dropCap ? built.toSpliced(-1, 0, dropCap.frame) : built
}

/** A paragraph that stands for a title; it gets no heading style. */
function titleParagraph(
  node: RichContentNode,
  state: BuildState,
  typography?: DocxBlockTypography,
): Paragraph[] {
  const { manuscriptEntryKind: kind, manuscriptBlockRole: role, textAlign } = node.attrs ?? {}
  const { titleStyle, paragraphs } = state.styleTokens ?? {}
  const isPrimary = kind === 'title' || kind === 'segment-title' || role === 'heading-1'
  const fallback = {
    font: normalizeDocxFontFamily(titleStyle?.font),
    size: titleStyle?.sizeHalfPoints,
    bold: isBoldWeight(titleStyle?.weight),
  }
  // The title style steps in only for a primary title without typography. The direction from
  // runStyleOf stays, as the fallback does not name it.
  const runStyle = {
    ...runStyleOf(node, typography),
    ...(isPrimary && !typography && fallback),
  }
  const options = {
    alignment: getAlignment(
      isPrimary ? (textAlign ?? titleStyle?.alignment ?? 'center') : textAlign,
    ),
    spacing: { after: paragraphs?.titleSpacingAfterTwips ?? 0 },
    ...paragraphStyleOf(typography),
    children: [...takePendingBookmark(state), ...processInlineContent(node.content, runStyle)],
  }
  return paragraphAfterBreaks(state, inDirectionOf(node, options))
}

/** The field shows the estimated page until a word processor updates it. */
function createTocEntryParagraph(
  node: RichContentNode,
  state: BuildState,
  typography: DocxBlockTypography | undefined,
  anchor: string,
): Paragraph {
  // The second argument is the text shown until the field is updated; without an estimate it is
  // empty.
  const page = new SimpleField(`PAGEREF ${anchor} \\h`, state.bookmarkPages?.get(anchor) ?? '')
  const options = {
    style: CONTENTS_STYLE.id,
    // Lines of a fixed height: were they a font's own, the contents could take another page where Word
    // has to substitute the font, and every number in them would be wrong.
    spacing: typography && exactLines(typography),
    // No right indent: LibreOffice would not draw a number beyond it.
    tabStops: [
      { type: TabStopType.RIGHT, position: state.contentWidthTwips, leader: LeaderType.DOT },
    ],
    children: [
      new InternalHyperlink({
        anchor,
        children: processInlineContent(node.content, runStyleOf(node, typography)),
      }),
      new TextRun({ children: [new Tab()] }),
      new InternalHyperlink({ anchor, children: [page] }),
    ],
  }
  return new Paragraph(inDirectionOf(node, options))
}

/**
 * Direction is undefined, not false, for text from the left, so nothing is set for it. Without
 * typography, font, size and weight are left to the styles.
 */
function runStyleOf(node: RichContentNode, typography?: DocxBlockTypography): RunStyle {
  const rightToLeft = isRightToLeft(node) || undefined
  if (!typography) return { rightToLeft }
  return {
    rightToLeft,
    font: normalizeDocxFontFamily(typography.fontFamily),
    size: toHalfPoints(typography.fontSizePx),
    bold: isBoldWeight(typography.fontWeight),
  }
}

/**
 * Without typography the result is empty, so that spreading it leaves the caller's own alignment
 * and spacing in place.
 */
function paragraphStyleOf(typography?: DocxBlockTypography) {
  if (!typography) return {}
  return {
    alignment: getAlignment(typography.textAlign),
    spacing: { ...exactLines(typography), after: pixelsToTwips(typography.spacingAfterPx) },
  }
}

const exactLines = ({ lineHeightPx }: DocxBlockTypography) => ({
  line: pixelsToTwips(lineHeightPx),
  lineRule: LineRuleType.EXACT,
})
