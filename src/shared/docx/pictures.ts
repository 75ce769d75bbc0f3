import { AlignmentType, ImageRun, LineRuleType, type Paragraph, TextRun } from 'docx'
import { DIVIDER_PICTURE_NAME, ORNAMENT_PICTURE_NAME, PLAIN_DIVIDER } from '../content/divider'
import type { RichContentNode } from '../content/rich-content'
import { type BuildState, paragraphAfterBreaks } from './build-state'
import type { DocxPicture } from './options'
import { TWIPS_PER_PIXEL } from './units'
import { attrString, getAlignment, parseColor } from './values'

const DIVIDER_MAX_WIDTH_PX = 384
/** In half points. In the size of large text, the dashes would go on in a second line. */
const PLAIN_DIVIDER_SIZE = 16
/** Single line spacing, since a multiple would count the picture's height. */
const PICTURE_SPACING = { before: 180, after: 180, line: 240, lineRule: LineRuleType.AUTO }
/** The spacing, what a line keeps free below its pictures, and a short caption. */
const AROUND_PICTURE_TWIPS = 1200
const NO_ALT_TEXT = { name: '', title: '', description: '' }

export function mapImage({ attrs = {} }: RichContentNode, state: BuildState): Paragraph[] {
  const picture = state.images?.get(String(attrs.src))
  if (!picture) {
    if (state.missingImages === 'omit') return []
    throw new Error('An image required by the Word export could not be loaded.')
  }
  const column = columnOf(state)
  const authored = attrString(attrs.width)
  const wanted = authored.endsWith('%')
    ? (Number.parseFloat(authored) / 100) * column
    : Number.parseFloat(authored)
  const alt = attrString(attrs.alt)
  return pictureParagraph(state, picture, {
    width: Math.min(column, wanted > 0 ? wanted : picture.width),
    aspectRatio: picture.width / picture.height,
    alignment: attrs.alignment,
    flip: { horizontal: attrs.flipX === true, vertical: attrs.flipY === true },
    altText: { name: alt || 'Image', title: attrString(attrs.title), description: alt },
    // in a table it would keep the rows together
    keepNext: state.flow.isAboveText && !state.isInTable,
  })
}

export function mapDecoration({ attrs = {} }: RichContentNode, state: BuildState): Paragraph[] {
  const drawing = state.decoration?.(attrs)
  const picture = drawing && state.images?.get(drawing.url)
  if (!drawing || !picture) return []
  const width = columnOf(state) * Math.min(1, drawing.widthRatio)
  return pictureParagraph(state, picture, {
    width,
    aspectRatio: drawing.aspectRatio,
    alignment: attrs.alignment,
    altText: nameDrawing(`${ORNAMENT_PICTURE_NAME} ${attrs.decorationId}`, state),
  })
}

export function mapDivider({ attrs = {} }: RichContentNode, state: BuildState): Paragraph[] {
  const drawing = state.divider?.(attrs)
  const picture = drawing && state.images?.get(drawing.url)
  if (drawing && picture) {
    const width = Math.min(columnOf(state), DIVIDER_MAX_WIDTH_PX)
    const altText = nameDrawing(DIVIDER_PICTURE_NAME, state)
    return pictureParagraph(state, picture, { width, aspectRatio: drawing.aspectRatio, altText })
  }
  const rule = new TextRun({
    text: PLAIN_DIVIDER,
    size: PLAIN_DIVIDER_SIZE,
    color: parseColor(attrs.dividerColor),
  })
  return paragraphAfterBreaks(state, {
    alignment: AlignmentType.CENTER,
    spacing: PICTURE_SPACING,
    children: [rule],
  })
}

/** LibreOffice renames pictures that have the same name. */
const nameDrawing = (name: string, { flow }: BuildState) => ({
  ...NO_ALT_TEXT,
  name: `${name} ${flow.lastDrawnId + 1}`,
})

/** A PNG begins with 0x89. */
const JPEG_START = 0xff

type Placement = {
  readonly width: number
  readonly aspectRatio: number
  readonly alignment?: unknown
  readonly flip?: { readonly horizontal: boolean; readonly vertical: boolean }
  readonly altText?: typeof NO_ALT_TEXT
  readonly keepNext?: boolean
}

function pictureParagraph(
  state: BuildState,
  { data }: DocxPicture,
  { width: wanted, aspectRatio, alignment, flip, altText = NO_ALT_TEXT, keepNext }: Placement,
) {
  // Word cuts off what is taller than its page, and leaves a heading alone above what doesn't fit below it.
  const { contentHeightTwips, flow } = state
  const headings = Math.min(flow.headingsTwips, contentHeightTwips / 2)
  const tallest =
    Math.max(1, contentHeightTwips - headings - AROUND_PICTURE_TWIPS) / TWIPS_PER_PIXEL
  const width = Math.min(wanted, tallest * aspectRatio)
  const image = new ImageRun({
    type: data[0] === JPEG_START ? 'jpg' : 'png',
    data,
    transformation: { width, height: width / aspectRatio, flip },
    // docx would give every picture the id 1.
    altText: { ...altText, id: String(++state.flow.lastDrawnId) },
  })
  return paragraphAfterBreaks(state, {
    alignment: getAlignment(alignment ?? 'center'),
    spacing: PICTURE_SPACING,
    keepNext,
    children: [image],
  })
}

const columnOf = (state: BuildState) => state.contentWidthTwips / TWIPS_PER_PIXEL
