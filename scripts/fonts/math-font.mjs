/*
 * Turns a math font file into one plain object of constants, glyph sizes and glyph lists. fontkit
 * supplies the character map, boxes and substitutions, while the MATH table is read straight from
 * the bytes, each subtable through a reader bound to its own start. Glyph ids tie the results
 * together: characters maps code points to them, and sizes and variants are looked up by them.
 */
import { readFileSync } from 'node:fs'
import { create } from 'fontkit'

/** The value records of the MATH table's constants, in the table's order. */
const VALUE_NAMES = `mathLeading axisHeight accentBaseHeight flattenedAccentBaseHeight
  subscriptShiftDown subscriptTopMax subscriptBaselineDropMin superscriptShiftUp
  superscriptShiftUpCramped superscriptBottomMin superscriptBaselineDropMax subSuperscriptGapMin
  superscriptBottomMaxWithSubscript spaceAfterScript upperLimitGapMin upperLimitBaselineRiseMin
  lowerLimitGapMin lowerLimitBaselineDropMin stackTopShiftUp stackTopDisplayStyleShiftUp
  stackBottomShiftDown stackBottomDisplayStyleShiftDown stackGapMin stackDisplayStyleGapMin
  stretchStackTopShiftUp stretchStackBottomShiftDown stretchStackGapAboveMin stretchStackGapBelowMin
  fractionNumeratorShiftUp fractionNumeratorDisplayStyleShiftUp fractionDenominatorShiftDown
  fractionDenominatorDisplayStyleShiftDown fractionNumeratorGapMin fractionNumDisplayStyleGapMin
  fractionRuleThickness fractionDenominatorGapMin fractionDenomDisplayStyleGapMin
  skewedFractionHorizontalGap skewedFractionVerticalGap overbarVerticalGap overbarRuleThickness
  overbarExtraAscender underbarVerticalGap underbarRuleThickness underbarExtraDescender
  radicalVerticalGap radicalDisplayStyleVerticalGap radicalRuleThickness radicalExtraAscender
  radicalKernBeforeDegree radicalKernAfterDegree`.split(/\s+/)

const times = (count, make) => Array.from({ length: count }, (_, index) => make(index))

/** A place in a font file. `sub` follows the offset that stands at a position. */
const tableAt = (file, start) => ({
  int: at => file.readInt16BE(start + at),
  uint: at => file.readUInt16BE(start + at),
  sub: at => tableAt(file, start + file.readUInt16BE(start + at)),
})

/** fontkit does not read the MATH table, so this does. */
export function readMathFont(path) {
  const file = readFileSync(path)
  const font = create(file)
  const math = tableAt(file, findTable(file, 'MATH'))
  const info = math.sub(6)
  const characters = Object.fromEntries(
    font.characterSet.map(code => [code, font.glyphForCodePoint(code).id]),
  )
  const variants = readVariants(math.sub(8))
  const scriptVariants = readScriptVariants(font, characters)
  // Variants and assembly parts may have no code point of their own, so their ids join the mapped
  // ones here; otherwise glyphs would lack their sizes.
  const lists = [scriptVariants, ...Object.values(variants)].flatMap(table => Object.values(table))
  const used = new Set([...Object.values(characters), ...lists.flat()])
  // An offset of 0 means that there is no list of extended shapes; following it would read the
  // info table itself as a coverage table.
  return {
    unitsPerEm: font.unitsPerEm,
    leastAscent: font['OS/2'].typoAscender,
    leastDescent: -font['OS/2'].typoDescender,
    constants: readConstants(math.sub(4)),
    characters,
    glyphs: Object.fromEntries([...used].map(id => [id, sizeOf(font.getGlyph(id))])),
    italicCorrections: readGlyphValues(info.sub(0)),
    topAccentAttachments: readGlyphValues(info.sub(2)),
    extendedShapes: info.uint(4) ? readCoverage(info.sub(4)) : [],
    scriptVariants,
    ...variants,
  }
}

function findTable(file, tag) {
  // The table directory starts at byte 12 with 16 bytes a record: the tag first, the table's
  // offset 8 bytes in.
  const records = times(file.readUInt16BE(4), index => 12 + 16 * index)
  return file.readUInt32BE(records.find(at => file.toString('latin1', at, at + 4) === tag) + 8)
}

function sizeOf({ advanceWidth, bbox }) {
  // A glyph without outlines, such as a space, has an infinite box and gets 0 twice. Depth counts
  // downwards as positive: a minY of -200 gives 200.
  const isBlank = !Number.isFinite(bbox.maxY)
  return [advanceWidth, isBlank ? 0 : Math.round(bbox.maxY), isBlank ? 0 : Math.round(-bbox.minY)]
}

/**
 * Value records take 4 bytes, of which the first 2 are the value: axisHeight, at index 1, is read
 * at 8 + 4 = 12.
 */
const readConstants = table => ({
  scriptPercentScaleDown: table.int(0),
  scriptScriptPercentScaleDown: table.int(2),
  displayOperatorMinHeight: table.uint(6),
  ...Object.fromEntries(VALUE_NAMES.map((name, index) => [name, table.int(8 + 4 * index)])),
  radicalDegreeBottomRaisePercent: table.int(8 + 4 * VALUE_NAMES.length),
})

/**
 * Order matters, since callers pair the nth glyph with the nth record. Format 1 lists glyphs;
 * otherwise ranges are spelt out, so 10 to 12 gives 10, 11, 12.
 */
function readCoverage(table) {
  if (table.uint(0) === 1) return times(table.uint(2), index => table.uint(4 + 2 * index))
  return times(table.uint(2), range => {
    const [first, last] = [table.uint(4 + 6 * range), table.uint(6 + 6 * range)]
    return times(last - first + 1, index => first + index)
  }).flat()
}

const readGlyphValues = table =>
  Object.fromEntries(
    readCoverage(table.sub(0)).map((glyph, index) => [glyph, table.int(4 + 4 * index)]),
  )

function readVariants(table) {
  const constructions = (coverageAt, first) =>
    readCoverage(table.sub(coverageAt)).map((glyph, index) => [
      glyph,
      table.sub(10 + 2 * (first + index)),
    ])
  // Both directions share one array of offsets, the vertical ones first: after 30 of them the
  // horizontal ones start at 10 + 2 × 30 = 70.
  const [vertical, horizontal] = [constructions(2, 0), constructions(4, table.uint(6))]
  const listed = (entries, read) =>
    Object.fromEntries(
      entries.map(([glyph, each]) => [glyph, read(each)]).filter(([, list]) => list.length > 0),
    )
  const variantsOf = each => times(each.uint(2), index => each.uint(4 + 4 * index))
  // An offset of 0 means no assembly; listed then drops the glyph because its list is empty.
  const partsOf = each =>
    each.uint(0) ? times(each.sub(0).uint(4), index => each.sub(0).uint(6 + 10 * index)) : []
  return {
    verticalVariants: listed(vertical, variantsOf),
    horizontalVariants: listed(horizontal, variantsOf),
    horizontalAssemblies: listed(horizontal, partsOf),
  }
}

/** The glyphs that the feature `ssty` puts in place of a character's own. */
function readScriptVariants(font, characters) {
  const entries = Object.entries(characters).flatMap(([code, glyph]) => {
    const [variant] = font.layout(String.fromCodePoint(Number(code)), ['ssty'], 'math').glyphs
    return variant && variant.id !== glyph ? [[glyph, [variant.id]]] : []
  })
  return Object.fromEntries(entries)
}
