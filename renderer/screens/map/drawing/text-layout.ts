import { type CurveTable, curveTable } from '../geometry/curves'
import { between, type Point, plus, rotated } from '../geometry/points'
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

const RIGHT_TO_LEFT_WORDS =
  /([\p{sc=Arabic}\p{sc=Hebrew}](?:[\p{sc=Arabic}\p{sc=Hebrew}\p{M}\s'’"\u0640\u200c-]*[\p{sc=Arabic}\p{sc=Hebrew}\p{M}])?)/u

/**
 * The pieces that are placed one by one, from left to right. Right-to-left words stay whole, since the canvas joins
 * and orders their letters.
 */
const piecesOf = (line: string) =>
  line
    .split(RIGHT_TO_LEFT_WORDS)
    .flatMap((part, index) =>
      index % 2 === 1
        ? part.split(/(\s+)/).reverse()
        : Array.from(graphemes.segment(part), ({ segment }) => segment),
    )

export const lineHeightOf = ({ fontSize, scale }: MapTextLabel) => 1.14 * fontSize * scale

/** All characters of a label, in its own frame. Leaves `context` set to the label's font. */
export function layoutLabel(context: Measurer, label: MapTextLabel): PlacedCharacter[] {
  const lines = measureLines(context, label)
  const curve = curveTable(label.curve)
  return lines.flatMap((line, index) => {
    const offset = (index - (lines.length - 1) / 2) * lineHeightOf(label)
    return layoutTextOnCurve(line, label, curve, offset)
  })
}

/**
 * Widens the curve if the change has made the text longer than it. Past the ends of its curve a text
 * runs straight on, and would lose its arch.
 */
export function withRoom(context: Measurer, before: MapTextLabel, label: MapTextLabel) {
  const lengthOf = (each: MapTextLabel) =>
    Math.max(...measureLines(context, each).map(({ length }) => length))
  const { total, at } = curveTable(label.curve)
  const length = lengthOf(label)
  if (length <= Math.max(total, lengthOf(before)) || total === 0) return label
  const middle = at(total / 2)
  return { ...label, curve: label.curve.map(node => between(middle, node, length / total)) }
}

type Line = ReturnType<typeof measureLines>[number]

function measureLines(context: Measurer, label: MapTextLabel) {
  context.font = mapFont(label.fontFamily, label.fontSize * label.scale)
  const spacing = label.letterSpacing * label.scale
  const text = label.textTransform === 'uppercase' ? label.text.toUpperCase() : label.text
  return text.split(/\r?\n/).map(line => {
    const characters = piecesOf(line || ' ').map(ch => ({
      ch,
      width: context.measureText(ch).width,
    }))
    const length = characters.reduce((sum, { width }) => sum + width + spacing, -spacing)
    return { characters, length, spacing }
  })
}

function layoutTextOnCurve(
  { characters, length, spacing }: Line,
  { align }: MapTextLabel,
  curve: CurveTable,
  offset: number,
): PlacedCharacter[] {
  let start = (curve.total - length) * { left: 0, center: 0.5, right: 1 }[align]
  return characters.map(({ ch, width }) => {
    const { angle, ...point } = curve.at(start + width / 2)
    start += width + spacing
    return { ch, width, angle, ...plus(point, rotated({ x: 0, y: offset }, angle)) }
  })
}
