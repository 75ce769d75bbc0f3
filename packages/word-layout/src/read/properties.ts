/*
 * Turns the property elements of styles, list levels, paragraphs and runs into plain formats and
 * fonts, and merges them. readLayer gathers what one source sets, and the merge functions lay such
 * layers over one another, with the last one winning. A value that isn't set has to be missing
 * from the object, as Object.assign would copy an undefined one over an inherited value, so both
 * readers pass their result through `defined`. Explicit values such as false have to stay, since
 * they undo what an earlier layer turned on.
 */
import type { LineSpacing, ParagraphFormat, RunFont, TabStop } from '../model'
import {
  child,
  childrenNamed,
  childValue,
  integer,
  type MaybeElement,
  onOff,
  toBoolean,
  toNumber,
  toPoints,
  twips,
} from '../package/xml'
import { defined } from '../utils'
import { borderRoom, isDrawn, readBorder } from './borders'

/** Font names by the values of `w:asciiTheme` and its like: "minorHAnsi". */
export type ThemeFonts = ReadonlyMap<string, string>

/** What one style, list level or paragraph contributes to a paragraph. */
export type Layer = Readonly<{
  paragraph: ParagraphFormat
  run: RunFont
  tabStops: readonly TabStop[]
  numberingId?: string
  numberingLevel?: number
  frame?: MaybeElement
}>

/**
 * Either element may be missing: a style with only run properties gives an empty `paragraph`.
 */
export function readLayer(paragraph: MaybeElement, run: MaybeElement, theme: ThemeFonts): Layer {
  const numbering = child(paragraph, 'w:numPr')
  return {
    paragraph: readParagraphFormat(paragraph),
    run: readRunFont(run, theme),
    tabStops: childrenNamed(child(paragraph, 'w:tabs'), 'w:tab').map(tab => ({
      position: twips(tab, 'w:pos') ?? 0,
      alignment: tab.attributes['w:val'] ?? 'left',
    })),
    numberingId: childValue(numbering, 'w:numId'),
    numberingLevel: toNumber(childValue(numbering, 'w:ilvl')),
    frame: child(paragraph, 'w:framePr'),
  }
}

export const mergeFormats = (layers: readonly Layer[]): ParagraphFormat =>
  Object.assign({}, ...layers.map(layer => layer.paragraph))

export const mergeFonts = (layers: readonly Layer[]): RunFont =>
  Object.assign({}, ...layers.map(layer => layer.run))

/** In order of position. A later stop replaces or clears an earlier one at the same position. */
export function mergeTabStops(layers: readonly Layer[]): TabStop[] {
  // A Map keeps the last value for a key, so a `clear` at 36 points takes the place of a `left`
  // inherited at 36. The filter has to come after that, or the inherited stop would survive.
  const stops = new Map(layers.flatMap(layer => layer.tabStops).map(stop => [stop.position, stop]))
  return [...stops.values()]
    .filter(({ alignment }) => alignment !== 'clear' && alignment !== 'bar')
    .sort((a, b) => a.position - b.position)
}

function readParagraphFormat(properties: MaybeElement): ParagraphFormat {
  if (!properties) return {}
  const border = (side: string) => readBorder(child(child(properties, 'w:pBdr'), side))
  return defined({
    ...readIndents(child(properties, 'w:ind')),
    ...readSpacing(child(properties, 'w:spacing')),
    keepNext: onOff(properties, 'w:keepNext'),
    keepLines: onOff(properties, 'w:keepLines'),
    pageBreakBefore: onOff(properties, 'w:pageBreakBefore'),
    contextualSpacing: onOff(properties, 'w:contextualSpacing'),
    widowControl: onOff(properties, 'w:widowControl'),
    snapToGrid: onOff(properties, 'w:snapToGrid'),
    suppressAutoHyphens: onOff(properties, 'w:suppressAutoHyphens'),
    wordWrap: onOff(properties, 'w:wordWrap'),
    kinsoku: onOff(properties, 'w:kinsoku'),
    alignment: childValue(properties, 'w:jc'),
    rightToLeft: onOff(properties, 'w:bidi'),
    borderTop: border('w:top'),
    borderBottom: border('w:bottom'),
    borderBetween: border('w:between'),
    borderLeft: border('w:left'),
    borderRight: border('w:right'),
    borderBar: border('w:bar'),
  })
}

/**
 * Leaves undefined alone, so that `??` can go on to the next attribute, and keeps 0 from becoming
 * -0.
 */
const negated = (value: number | undefined) => value && -value

/**
 * A hanging indent is a negative first line indent: a `w:hanging` of 360 gives -18 points, and it
 * beats `w:firstLine` even when it is 0. In the same way `w:start` and `w:end` go before `w:left`
 * and `w:right`. Indents in characters are kept beside the lengths, and nothing here chooses
 * between them.
 */
const readIndents = (indent: MaybeElement): ParagraphFormat => ({
  indentLeft: twips(indent, 'w:start') ?? twips(indent, 'w:left'),
  indentRight: twips(indent, 'w:end') ?? twips(indent, 'w:right'),
  firstLineIndent: negated(twips(indent, 'w:hanging')) ?? twips(indent, 'w:firstLine'),
  indentLeftChars: integer(indent, 'w:startChars') ?? integer(indent, 'w:leftChars'),
  indentRightChars: integer(indent, 'w:endChars') ?? integer(indent, 'w:rightChars'),
  firstLineChars: negated(integer(indent, 'w:hangingChars')) ?? integer(indent, 'w:firstLineChars'),
})

const readSpacing = (spacing: MaybeElement): ParagraphFormat => ({
  spaceBefore: twips(spacing, 'w:before'),
  spaceAfter: twips(spacing, 'w:after'),
  spaceBeforeLines: integer(spacing, 'w:beforeLines'),
  spaceAfterLines: integer(spacing, 'w:afterLines'),
  autoSpaceBefore: toBoolean(spacing?.attributes['w:beforeAutospacing']),
  autoSpaceAfter: toBoolean(spacing?.attributes['w:afterAutospacing']),
  lineSpacing: readLineSpacing(spacing),
})

function readLineSpacing(spacing: MaybeElement): LineSpacing | undefined {
  // In points, so the 240 twips of single spacing are 12, and 480 twips end up below as 24 / 12 =
  // 2 lines.
  const line = twips(spacing, 'w:line')
  if (line === undefined) return undefined
  const rule = spacing?.attributes['w:lineRule']
  if (rule === 'atLeast') return { rule, height: line }
  // Zero means single spacing even under an exact rule, which would otherwise give lines without
  // height. Only `atLeast`, tested before this, keeps a zero.
  if (line === 0) return { rule: 'multiple', multiple: 1 }
  // A negative value is an exact height even without a rule that says so: -240 twips gives 12
  // points.
  if (rule === 'exact' || rule === 'exactly' || line < 0)
    return { rule: 'exact', height: Math.abs(line) }
  return { rule: 'multiple', multiple: line / 12 }
}

export function readRunFont(properties: MaybeElement, theme: ThemeFonts): RunFont {
  if (!properties) return {}
  const fonts = child(properties, 'w:rFonts')?.attributes ?? {}
  // A theme font goes before the plain name. If the theme doesn't know the font, the plain name is
  // used.
  const slot = (name: string, themed: string) => theme.get(fonts[themed] ?? '') ?? fonts[name]
  const value = (name: string) => childValue(properties, name)
  const languages = child(properties, 'w:lang')?.attributes
  const script = value('w:vertAlign')
  // Font sizes and `w:position` are in half-points, so a `w:sz` of 24 gives 12, while character
  // spacing is in twentieths of a point. Without `w:vertAlign`, `isScript` stays undefined and is
  // inherited, but an explicit `baseline` makes it false and cancels what a style set.
  return defined({
    font: slot('w:ascii', 'w:asciiTheme') ?? slot('w:hAnsi', 'w:hAnsiTheme'),
    eastAsianFont: slot('w:eastAsia', 'w:eastAsiaTheme'),
    complexFont: slot('w:cs', 'w:cstheme'),
    hint: fonts['w:hint'],
    size: toPoints(value('w:sz'), 2),
    complexSize: toPoints(value('w:szCs'), 2),
    bold: onOff(properties, 'w:b'),
    complexBold: onOff(properties, 'w:bCs'),
    italic: onOff(properties, 'w:i'),
    complexItalic: onOff(properties, 'w:iCs'),
    allCaps: onOff(properties, 'w:caps'),
    smallCaps: onOff(properties, 'w:smallCaps'),
    hidden: onOff(properties, 'w:vanish'),
    characterSpacing: toPoints(value('w:spacing'), 20),
    scale: toNumber(value('w:w')?.replace('%', '')),
    raise: toPoints(value('w:position'), 2),
    isScript: script === undefined ? undefined : script !== 'baseline',
    border: readRunBorder(child(properties, 'w:bdr')),
    emphasisMark: value('w:em'),
    language: languages?.['w:val'],
    eastAsianLanguage: languages?.['w:eastAsia'],
    ...readOpenTypeFeatures(properties),
  })
}

function readRunBorder(element: MaybeElement): RunFont['border'] {
  const border = readBorder(element)
  if (!border) return undefined
  // Borders that aren't drawn all get the empty key, whatever their settings, but their room is
  // still worked out.
  return { style: border.style, key: isDrawn(border) ? border.key : '', room: borderRoom(border) }
}

function readOpenTypeFeatures(properties: MaybeElement): RunFont {
  const chosen = (name: string) => {
    const value = child(properties, name)?.attributes['w14:val']
    // A value of `default` counts as not set, so the choice of an earlier layer shows through.
    return value === 'default' ? undefined : value
  }
  // If the element is there but empty, `stylisticSets` is false and turns inherited sets off. If
  // it is absent, the value is undefined and they stay.
  const sets = child(properties, 'w14:stylisticSets')
  return {
    numberForm: chosen('w14:numForm'),
    numberSpacing: chosen('w14:numSpacing'),
    stylisticSets: sets && sets.children.length > 0,
    contextualAlternates:
      child(properties, 'w14:cntxtAlts') && (toBoolean(chosen('w14:cntxtAlts')) ?? true),
  }
}
