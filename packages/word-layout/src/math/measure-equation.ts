/*
 * Measures an Office Math equation by walking its XML, and returns either its size or the reason
 * why it cannot be measured. `atomsOf` and `construct` call each other down the tree: runs become
 * atoms, structures become single boxes, and `boxOf` sets each list of atoms in a row. The style
 * goes down with them, getting smaller for scripts and fractions. Anything not followed throws
 * `UnsupportedMath` from whatever depth, and `measureEquation` turns that into a reason.
 */
import type { Reason } from '../model'
import {
  child,
  childrenNamed,
  childValue,
  descendants,
  type MaybeElement,
  onOff,
  type XmlElement,
} from '../package/xml'
import {
  centredOnAxis,
  constant,
  cramped,
  EMPTY_BOX,
  glyphBox,
  glyphOf,
  layOutAtoms,
  type MathAtom,
  type MathBox,
  type MathStyle,
  scaled,
  scriptStyle,
  sideBySide,
  tallGlyph,
  totalHeight,
  UnsupportedMath,
  wideGlyph,
} from './boxes'
import {
  accented,
  delimited,
  extended,
  fraction,
  matrix,
  radical,
  withLimits,
  withScripts,
} from './constructs'
import type { MathFont } from './math-font'
import { readMathRun, runSize } from './math-run'

export type EquationSize = Readonly<{ width: number; ascent: number; descent: number }>

export function measureEquation(
  equations: readonly XmlElement[],
  defaultSize: number,
  display: boolean,
  font: MathFont,
): EquationSize | Reason {
  // A size that all runs share becomes the size of the equation, which lets scripts in that size
  // pass the check in `readMathRun`. A run without a size counts as a different one: 14 and unset
  // fall back to the default.
  const [shared, ...others] = new Set(
    equations.flatMap(each => descendants(each, 'm:r')).map(runSize),
  )
  const size = (others.length === 0 && shared) || defaultSize
  const style = { font, level: display ? 0 : 1, cramped: false, size }
  try {
    const atoms = equations.flatMap(each => atomsOf(each, style))
    if (atoms.length === 0)
      return display
        ? 'an empty equation on a line of its own'
        : { width: 0, ascent: 0, descent: 0 }
    const box = layOutAtoms(atoms, style)
    // The slant of the last atom counts here, as nothing follows that could take it up. Even a low
    // equation gets the font's least ascent and descent.
    return {
      width: box.width + (box.italic ?? 0),
      ascent: Math.max(
        scaled(font.leastAscent, style),
        box.height + constant('mathLeading', style),
      ),
      descent: Math.max(scaled(font.leastDescent, style), box.depth),
    }
  } catch (error) {
    // Only the expected error becomes a reason; any other is a real failure and goes on to the
    // caller.
    if (error instanceof UnsupportedMath) return error.message
    throw error
  }
}

function atomsOf(list: MaybeElement, style: MathStyle): MathAtom[] {
  return (list?.children ?? []).flatMap((element): MathAtom[] => {
    if (element.name === 'm:r') return readMathRun(element, style)
    // These wrappers add no box of their own. Their atoms join the row around them, so that
    // spacing works across the edges.
    if (element.name === 'w:ins' || element.name === 'm:box')
      return atomsOf(child(element, 'm:e') ?? element, style)
    if (element.name.endsWith('Pr') || !element.name.startsWith('m:')) return []
    const properties = child(element, `${element.name}Pr`)
    if (element.name !== 'm:nary' && element.name !== 'm:func')
      return [{ box: construct(element, properties, style), kind: 'ordinary' }]
    const operator =
      element.name === 'm:func'
        ? boxOf(child(element, 'm:fName'), style)
        : largeOperator(element, properties, style)
    // The body is spread into the outer row and not boxed, so that its first atom gets the space
    // due after an operator.
    return [{ box: operator, kind: 'operator' }, ...atomsOf(child(element, 'm:e'), style)]
  })
}

const boxOf = (list: MaybeElement, style: MathStyle) => layOutAtoms(atomsOf(list, style), style)

/** Nothing for an empty script, limit or degree. */
function scriptOf(element: XmlElement, name: string, style: MathStyle): MathBox | undefined {
  // A subscript is set cramped, which lowers any superscript inside it.
  const smaller = scriptStyle(name === 'm:sub' ? cramped(style) : style)
  const atoms = atomsOf(child(element, name), smaller)
  return atoms.length > 0 ? layOutAtoms(atoms, smaller) : undefined
}

function construct(element: XmlElement, properties: MaybeElement, style: MathStyle): MathBox {
  const base = (inStyle = style) => boxOf(child(element, 'm:e'), inStyle)
  const cells = (row: XmlElement) => childrenNamed(row, 'm:e').map(cell => boxOf(cell, style))
  const script = (name: string) => scriptOf(element, name, style)
  const value = (name: string) => childValue(properties, name)
  const barRoom =
    constant('overbarVerticalGap', style) + 2 * constant('overbarRuleThickness', style)
  switch (element.name) {
    case 'm:f':
      return readFraction(element, value('m:type'), style)
    case 'm:sSub':
    case 'm:sSup':
    case 'm:sSubSup':
    case 'm:sPre':
      // The four kinds share one arrangement, as a script that the element lacks is undefined.
      // Scripts before the base take the same room as scripts after it.
      return withScripts(base(), script('m:sub'), script('m:sup'), style)
    case 'm:rad':
      return radical(
        base(cramped(style)),
        onOff(properties, 'm:degHide') ? undefined : scriptOf(element, 'm:deg', scriptStyle(style)),
        style,
      )
    case 'm:d':
      // The defaults replace only an absent character; `delimited` leaves out a fence whose
      // character is an empty string.
      return delimited(
        cells(element),
        [value('m:begChr') ?? '(', value('m:sepChr') ?? '|', value('m:endChr') ?? ')'],
        style,
      )
    case 'm:limLow':
      return withLimits(base(), script('m:lim'), undefined, style)
    case 'm:limUpp':
      return withLimits(base(), undefined, script('m:lim'), style)
    case 'm:acc':
      return accented(base(cramped(style)), value('m:chr') ?? '\u0302', style)
    case 'm:bar':
      return extended(base(), barRoom, value('m:pos') === 'top')
    case 'm:groupChr': {
      const grouped = base()
      const room =
        totalHeight(wideGlyph(value('m:chr') ?? '⏟', grouped.width, style)) +
        constant('overbarVerticalGap', style)
      return extended(grouped, room, value('m:pos') === 'top')
    }
    case 'm:borderBox':
      // The frame takes the room of a bar on all four sides: above, below, and twice in the width.
      return sideBySide(extended(extended(base(), barRoom, true), barRoom, false), {
        ...EMPTY_BOX,
        width: 2 * barRoom,
      })
    case 'm:eqArr':
      // Each equation of the array is a row with a single cell.
      return matrix(
        cells(element).map(cell => [cell]),
        style,
      )
    case 'm:m':
      return matrix(childrenNamed(element, 'm:mr').map(cells), style)
    default:
      throw new UnsupportedMath('an equation with a construct not yet followed')
  }
}

function readFraction(element: XmlElement, type: string | undefined, style: MathStyle): MathBox {
  const isOnLine = type === 'lin' || type === 'skw'
  // A stacked fraction sets its parts one level smaller, from display to text and from text to
  // script, but never beyond 3. One written on a line with a slash keeps the level.
  const inner = isOnLine ? style : { ...style, level: Math.min(3, style.level + 1) }
  const [top, bottom] = [
    boxOf(child(element, 'm:num'), inner),
    boxOf(child(element, 'm:den'), cramped(inner)),
  ]
  return isOnLine
    ? sideBySide(top, glyphBox(glyphOf('/', style), style), bottom)
    : fraction(top, bottom, type !== 'noBar', style)
}

/** On a line of its own a sum has its limits under and over it; integrals keep theirs at the side. */
function largeOperator(element: XmlElement, properties: MaybeElement, style: MathStyle): MathBox {
  const character = childValue(properties, 'm:chr') ?? '∫'
  const isDisplay = style.level === 0
  // On a line of its own the sign must reach the font's minimum height for display; elsewhere the
  // 0 picks the smallest variant.
  const sign = centredOnAxis(
    tallGlyph(character, isDisplay ? constant('displayOperatorMinHeight', style) : 0, style),
    style,
  )
  // A location set in the document wins over the defaults. The range in the pattern covers the
  // integral signs, from the single to the contour ones.
  const location =
    childValue(properties, 'm:limLoc') ??
    (isDisplay && !/[∫-∳]/.test(character) ? 'undOvr' : 'subSup')
  const limit = (name: string) =>
    onOff(properties, `${name}Hide`) ? undefined : scriptOf(element, name, style)
  const arrange = location === 'undOvr' ? withLimits : withScripts
  // Dropping the glyph makes `withScripts` hang the scripts from the edges of the sign, not at the
  // fixed heights used for letters.
  return arrange({ ...sign, glyph: undefined }, limit('m:sub'), limit('m:sup'), style)
}
