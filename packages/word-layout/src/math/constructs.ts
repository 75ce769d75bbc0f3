/*
 * Works out the sizes of fractions, scripts, limits, roots, fences, accents and matrices from the
 * boxes of their parts. Each part is raised or lowered from the shared baseline by the larger of
 * the font's usual shift and what keeps the parts apart. `overlaid` then joins parts that stand
 * above each other, and `sideBySide` those in a row. The style passed in is that of the whole
 * construct, while the parts have been measured in their own.
 */
import { largest, sum } from '../utils'
import {
  centredOnAxis,
  constant,
  EMPTY_BOX,
  em,
  type MathBox,
  type MathStyle,
  overlaid,
  raised,
  scaled,
  sideBySide,
  tallGlyph,
  totalHeight,
  wideGlyph,
} from './boxes'

/** The arrangements of math typesetting, over boxes that are measured already. */

export function fraction(
  top: MathBox,
  bottom: MathBox,
  hasBar: boolean,
  style: MathStyle,
): MathBox {
  const isDisplay = style.level === 0
  const axis = constant('axisHeight', style)
  const halfBar = hasBar ? constant('fractionRuleThickness', style) / 2 : 0
  // The gap counts from the middle of the bar, which lies on the axis, hence the half thickness.
  const gap =
    halfBar +
    constant(isDisplay ? 'fractionNumDisplayStyleGapMin' : 'fractionNumeratorGapMin', style)
  const up = constant(
    isDisplay ? 'fractionNumeratorDisplayStyleShiftUp' : 'fractionNumeratorShiftUp',
    style,
  )
  const down = constant(
    isDisplay ? 'fractionDenominatorDisplayStyleShiftDown' : 'fractionDenominatorShiftDown',
    style,
  )
  // Each part moves further than the usual shift if it would come too near the bar. With the axis
  // at 3, a gap of 1 and a numerator 2 deep, the shift is at least 6.
  return overlaid(
    raised(top, Math.max(up, axis + gap + top.depth)),
    raised(bottom, -Math.max(down, bottom.height + gap - axis)),
  )
}

export function withScripts(
  base: MathBox,
  sub: MathBox | undefined,
  sup: MathBox | undefined,
  style: MathStyle,
): MathBox {
  // scripts of a letter stand at fixed heights; those of anything taller hang from its edges
  const isLetter = base.glyph !== undefined && !style.font.extendedShapes.includes(base.glyph)
  const up = Math.max(
    constant(style.cramped ? 'superscriptShiftUpCramped' : 'superscriptShiftUp', style),
    isLetter ? 0 : base.height - constant('superscriptBaselineDropMax', style),
    (sup?.depth ?? 0) + constant('superscriptBottomMin', style),
  )
  // With both scripts, the subscript alone gives way. If `up` is 4, the superscript 1 deep, the
  // subscript 5 high and the gap 2, `down` is at least 5 + 2 - 3 = 4.
  const down = Math.max(
    constant('subscriptShiftDown', style),
    isLetter ? 0 : base.depth + constant('subscriptBaselineDropMin', style),
    (sub?.height ?? 0) - constant('subscriptTopMax', style),
    sub && sup ? sub.height + constant('subSuperscriptGapMin', style) - (up - sup.depth) : 0,
  )
  // The superscript starts after the slant of the base and the subscript does not, so only the
  // superscript is widened by `italic`.
  const scripts = overlaid(
    sub ? raised(sub, -down) : EMPTY_BOX,
    sup ? raised({ ...sup, width: sup.width + (base.italic ?? 0) }, up) : EMPTY_BOX,
  )
  return sideBySide(base, scripts, { ...EMPTY_BOX, width: constant('spaceAfterScript', style) })
}

export function withLimits(
  base: MathBox,
  below: MathBox | undefined,
  above: MathBox | undefined,
  style: MathStyle,
): MathBox {
  const rise = (limit: MathBox) =>
    Math.max(
      constant('upperLimitBaselineRiseMin', style),
      constant('upperLimitGapMin', style) + limit.depth,
    )
  const drop = (limit: MathBox) =>
    Math.max(
      constant('lowerLimitBaselineDropMin', style),
      constant('lowerLimitGapMin', style) + limit.height,
    )
  // The base stands in for a missing limit, as overlaying it twice changes nothing.
  return overlaid(
    base,
    above ? raised(above, base.height + rise(above)) : base,
    below ? raised(below, -base.depth - drop(below)) : base,
  )
}

export function radical(body: MathBox, degree: MathBox | undefined, style: MathStyle): MathBox {
  const gap = constant(
    style.level === 0 ? 'radicalDisplayStyleVerticalGap' : 'radicalVerticalGap',
    style,
  )
  const needed = totalHeight(body) + gap + constant('radicalRuleThickness', style)
  const sign = tallGlyph('√', needed, style)
  // What the sign has beyond the needed height is shared equally above and below. If 11.5 is
  // needed and the sign is 13.5 tall, a body 2 deep gives a depth of 3.
  const depth = body.depth + Math.max(0, totalHeight(sign) - needed) / 2
  const height =
    Math.max(needed, totalHeight(sign)) - depth + constant('radicalExtraAscender', style)
  const root = { width: sign.width + body.width, height, depth }
  if (!degree) return root
  const kern =
    constant('radicalKernBeforeDegree', style) + constant('radicalKernAfterDegree', style)
  // The percentage counts from the bottom of the sign, so the depth is taken off to get a rise
  // from the baseline.
  const rise =
    (totalHeight(sign) * style.font.constants.radicalDegreeBottomRaisePercent) / 100 - depth
  return sideBySide(raised({ ...degree, width: Math.max(0, degree.width + kern) }, rise), root)
}

export function delimited(
  contents: readonly MathBox[],
  [open, between, close]: readonly string[],
  style: MathStyle,
): MathBox {
  // The empty box keeps the maximum finite when there are no contents.
  const inner = sideBySide(EMPTY_BOX, ...contents)
  const axis = constant('axisHeight', style)
  // Twice the larger reach from the axis would cover the contents fully; 1.8 covers nine tenths. A
  // height of 9, a depth of 3 and the axis at 3 need 10.8.
  const needed = 1.8 * Math.max(inner.height - axis, inner.depth + axis)
  const fence = (character?: string) =>
    character ? centredOnAxis(tallGlyph(character, needed, style), style) : EMPTY_BOX
  // There is one separator fewer than there are contents. They may all follow the contents here,
  // because only the total size counts.
  return sideBySide(
    fence(open),
    inner,
    ...contents.slice(1).map(() => fence(between)),
    fence(close),
  )
}

export function accented(base: MathBox, character: string, style: MathStyle): MathBox {
  // A single glyph takes the smallest accent; a wider base asks for one that spans it.
  const accent = wideGlyph(character, base.glyph === undefined ? base.width : 0, style)
  const lift = Math.max(0, base.height - constant('accentBaseHeight', style))
  const attachment = style.font.topAccentAttachments[base.glyph ?? -1]
  const centre = attachment === undefined ? base.width / 2 : scaled(attachment, style)
  const overhang = centre + accent.width / 2 - base.width
  // An accent that sticks out on the right adds to `italic` and not to the width. Without its
  // `glyph` the result is no longer a letter, so scripts hang from its edges.
  return {
    ...base,
    glyph: undefined,
    height: Math.max(base.height, accent.height + lift),
    italic: Math.max(base.italic ?? 0, overhang),
  }
}

/** A bar, a brace or the like that takes `room` above or below. */
export const extended = (base: MathBox, room: number, isAbove: boolean): MathBox => ({
  width: base.width,
  height: base.height + (isAbove ? room : 0),
  depth: base.depth + (isAbove ? 0 : room),
})

export function matrix(rows: readonly (readonly MathBox[])[], style: MathStyle): MathBox {
  const columns = Array.from({ length: largest(rows.map(row => row.length)) }, (_, column) =>
    largest(rows.map(row => row[column]?.width ?? 0)),
  )
  // The strut makes each row at least 1.15 em tall, even with empty cells: two low rows at size 10
  // take 23 points. Columns stand one em apart.
  const strut = { width: 0, height: 0.8 * em(style), depth: 0.35 * em(style) }
  const height = sum(rows.map(row => totalHeight(overlaid(strut, ...row))))
  return centredOnAxis(
    { width: sum(columns) + Math.max(0, columns.length - 1) * em(style), height, depth: 0 },
    style,
  )
}
