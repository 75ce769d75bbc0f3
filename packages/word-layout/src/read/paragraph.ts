/*
 * Builds a layout paragraph from a `w:p` and any elements joined to it. The properties are
 * gathered as layers from the document's defaults to the paragraph's own, and the list number is
 * counted on the way. Then the content is read, and division margins and character indents are
 * worked into the format. Whatever can't be followed is collected at the end, where the first
 * reason found marks the paragraph as unsupported.
 */
import { marker } from '../markers'
import {
  JOINED_SPACING,
  type LayoutItem,
  type LayoutParagraph,
  type ParagraphFormat,
  type Reason,
  type TabStop,
} from '../model'
import { child, type XmlElement } from '../package/xml'
import { defined, isReason } from '../utils'
import { summarizeParagraphBorders } from './borders'
import { hasCharacterIndent, resolveCharacterIndents } from './character-indents'
import type { Items, ReadContext } from './context'
import { applyDivision } from './division'
import { readTextFrameProperties } from './frames'
import { numberParagraph } from './list-number'
import type { PreparedBlock } from './prepare-blocks'
import { mergeFonts, mergeFormats, mergeTabStops, readLayer } from './properties'
import { readRuns, resolveFont } from './runs'
import {
  arabicJoiningReason,
  eastAsianReason,
  kashidaReason,
  verticalTextReason,
} from './script-checks'
import { paragraphStyleOf, styleChain } from './styles'

type Part = ReturnType<typeof readPart>

/** The properties of one `w:p`. Reading them counts the paragraph in its list. */
function readPart(paragraph: XmlElement, context: ReadContext) {
  const properties = child(paragraph, 'w:pPr')
  const style = paragraphStyleOf(properties, context.styles)
  const chain = styleChain(context.styles, style)
  // Later layers win, so this order sets precedence: defaults, table style, then the chain of
  // paragraph styles.
  const inherited = [context.styles.defaults, ...context.layers, ...chain]
  const own = readLayer(properties, undefined, context.styles.themeFonts)
  // The list level and the paragraph mark play no part in this font, so neither changes how the
  // text's runs look.
  const font = mergeFonts(inherited)
  const markFont = resolveFont(child(properties, 'w:rPr'), font, context)
  // This moves the shared counters on, so a part must not be read twice.
  const number = numberParagraph(own, chain, markFont, context)
  // The level goes after the styles and before the paragraph's own properties, so it overrides the
  // former and yields to the latter.
  const layers = [...inherited, ...(number?.level ? [number.level] : []), own]
  return { properties, style, font, markFont, number, layers, format: mergeFormats(layers) }
}

/**
 * Items, number, style, list fields, heading, frame and tab stops come from the first part, the
 * mark's font from the last.
 */
export function readParagraph(block: PreparedBlock, context: ReadContext): LayoutParagraph {
  const first = readPart(block.element, context)
  const { content, format: joinedFormat, markFont } = readContent(block, first, context)
  const items = [
    ...(first.number?.items ?? []),
    ...content.filter((item): item is LayoutItem => !isReason(item)),
  ]
  // Division margins go in first because resolving character indents takes the format that already
  // includes them.
  const division = applyDivision(joinedFormat, first.properties, context.parts.webSettings)
  // The cell grid stands in only when there is no section grid. The line pitch below is taken from
  // the section grid alone, so a paragraph on a cell grid gets none.
  const grid = context.grid ?? context.cellGrid
  const resolved = resolveCharacterIndents(
    division.format,
    { items, markFont, styleFont: first.font },
    grid,
  )
  // If the character indents can't be resolved, the format is kept without them and the reason is
  // reported below.
  const format = isReason(resolved) ? division.format : resolved
  const borders = summarizeParagraphBorders(format)
  const tabStops = mergeTabStops(first.layers)
  const framing = first.layers.findLast(layer => layer.frame)?.frame
  const frame = framing && readTextFrameProperties(framing)
  // The order decides which reason is shown when there are several. A paragraph left out is hidden
  // only if none is found, so an unsupported one still shows up.
  const unsupported = [
    block.reason,
    content.find(isReason),
    first.number?.unsupported,
    unevenGridReason(format, context),
    eastAsianReason(items, format),
    arabicJoiningReason(items),
    context.down && verticalTextReason(items, tabStops),
    frame,
    decimalTabReason(tabStops, context),
    division.unsupported,
    kashidaReason(items, format),
    resolved,
    borders,
  ].find(isReason)
  return defined<LayoutParagraph>({
    type: 'paragraph',
    items,
    format,
    tabStops,
    markFont,
    style: first.style,
    hidden: block.leftOut && !unsupported,
    ...listFieldsOf(first),
    heading: headingOf(first, context),
    borders: isReason(borders) ? undefined : borders,
    frame: isReason(frame) ? undefined : frame,
    grid: grid && {
      ...grid,
      linePitch: format.snapToGrid === false ? undefined : context.grid?.linePitch,
    },
    unsupported,
  })
}

/** A joined paragraph starts as its first part and ends as its last. */
function readContent({ element, joined = [] }: PreparedBlock, first: Part, context: ReadContext) {
  const content: Items[] = [readRuns(element.children, first.font, context)]
  const lineSpacingFrom: NonNullable<ParagraphFormat['lineSpacingFrom']>[number][] = []
  // Tracks the part read most recently, whose font serves loose elements between paragraphs and
  // whose line spacing the next part is compared with.
  let last = first
  let position = 0
  for (const each of joined) {
    if (each.name !== 'w:p') {
      content.push(readRuns([each], last.font, context))
      continue
    }
    const part = readPart(each, context)
    const { lineSpacing } = part.format
    // Counts every joined paragraph, also one whose spacing doesn't change. If the first has equal
    // spacing and the second differs, the marker's name ends in 2.
    position++
    // The spacing is compared as JSON because it is compared by content, not by identity.
    if (JSON.stringify(lineSpacing) !== JSON.stringify(last.format.lineSpacing)) {
      const name = position === 1 ? JOINED_SPACING : `${JOINED_SPACING} ${position}`
      lineSpacingFrom.push({ marker: name, lineSpacing })
      content.push([marker(name)])
    }
    content.push(readRuns(each.children, part.font, context))
    last = part
  }
  // Space after belongs to the end of the joined paragraph, so the last part's values replace the
  // first's, even when they are undefined.
  const { spaceAfter, spaceAfterLines, autoSpaceAfter } = last.format
  const format = defined({
    ...first.format,
    spaceAfter,
    spaceAfterLines,
    autoSpaceAfter,
    lineSpacingFrom,
  })
  return { content: content.flat(), format, markFont: last.markFont }
}

/**
 * Without a level this is undefined, and spreading it adds no fields.
 */
const listFieldsOf = ({ number }: Part) =>
  number?.level && {
    list: number.id,
    listNumber: { text: number.text },
    numberAlignment: number.level.alignment,
    numberLegacy: number.level.legacy,
  }

function headingOf({ style, number }: Part, { styles }: ReadContext): LayoutParagraph['heading'] {
  // The name of the style decides, not its id, and only the paragraph's own style is looked at,
  // not those it is based on. `Heading 2` gives level 2.
  const [, level] = /^heading ([1-9])$/i.exec(styles.byId.get(style ?? '')?.name ?? '') ?? []
  if (!level) return undefined
  // The number serves as the chapter only if the list comes from the style and not from the
  // paragraph itself.
  return defined({ level: Number(level), chapter: number?.isFromStyle ? number.text : undefined })
}

function unevenGridReason(
  format: ParagraphFormat,
  { grid, cellGrid, inNote }: ReadContext,
): Reason | undefined {
  // `characterRoom` is set only for columns of different widths. Body text without character
  // indents passes; a cell grid, a note or such an indent gives the reason.
  if (!(grid ?? cellGrid)?.characterRoom || (grid && !inNote && !hasCharacterIndent(format)))
    return undefined
  return 'a table, note or indent in characters on a grid that snaps to characters in columns of different widths'
}

function decimalTabReason(
  tabStops: readonly TabStop[],
  { settings }: ReadContext,
): Reason | undefined {
  // A missing setting counts as a full stop.
  if (
    (settings.decimalSymbol ?? '.') === '.' ||
    !tabStops.some(stop => stop.alignment === 'decimal')
  )
    return undefined
  return "a decimal tab stop in a document whose decimal symbol isn't a full stop"
}
