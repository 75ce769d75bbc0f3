import { type CurveTable, curveTable } from '../geometry/curves'
import { type Point, plus, rotated } from '../geometry/points'
import type { MapTextLabel } from '../state/map-state'
import { mapFont } from './fonts'

export type Measurer = { font: string; measureText(text: string): { readonly width: number } }

export type PlacedCharacter = Point & {
  readonly ch: string
  readonly width: number
  readonly angle: number
}

/** By grapheme, so that an accent stays on its letter. */
const graphemes = new Intl.Segmenter()

export const lineHeightOf = ({ fontSize, scale }: MapTextLabel) => 1.14 * fontSize * scale

/** All characters of a label, in its own frame. Leaves `context` set to the label's font. */
export function layoutLabel(context: Measurer, label: MapTextLabel): PlacedCharacter[] {
  context.font = mapFont(label.fontFamily, label.fontSize * label.scale)
  const text = label.textTransform === 'uppercase' ? label.text.toUpperCase() : label.text
  const lines = text.split(/\r?\n/)
  const curve = curveTable(label.curve)
  return lines.flatMap((line, index) => {
    const offset = (index - (lines.length - 1) / 2) * lineHeightOf(label)
    return layoutTextOnCurve(context, line || ' ', label, curve, offset)
  })
}

function layoutTextOnCurve(
  context: Measurer,
  line: string,
  { align, letterSpacing, scale }: MapTextLabel,
  curve: CurveTable,
  offset: number,
): PlacedCharacter[] {
  const spacing = letterSpacing * scale
  const characters = [...graphemes.segment(line)].map(({ segment: ch }) => ({
    ch,
    width: context.measureText(ch).width,
  }))
  const length = characters.reduce((sum, { width }) => sum + width + spacing, -spacing)
  let start = (curve.total - length) * { left: 0, center: 0.5, right: 1 }[align]
  return characters.map(({ ch, width }) => {
    const { angle, ...point } = curve.at(start + width / 2)
    start += width + spacing
    return { ch, width, angle, ...plus(point, rotated({ x: 0, y: offset }, angle)) }
  })
}
