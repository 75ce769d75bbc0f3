/*
 * Strokes the links of a scene as straight lines, with optional arrowheads, in graph coordinates.
 * Links out of view are dropped first, then the rest go through one stroking loop, or two when a
 * node has the focus. The loop touches the canvas's style only where a link differs from the one
 * before, so it relies on the order in which the scene sorted them.
 */
import { type Box, boxBetween, type Point, touches } from '../../graphs/box'
import type { PlacedLink, PlacedNode } from '../layout/story-layout'
import type { Scene, SceneLink } from './scene'

type Canvas = CanvasRenderingContext2D

const MENTION_DASH = [4, 4]
const ARROW = { length: 8, width: 10, gap: 3 }

/** Those that touch the focus are drawn last and stronger; the others fade with `emphasis`. */
export function drawLinks(
  canvas: Canvas,
  { links, settings }: Scene,
  visible: Box,
  focus: PlacedNode | undefined,
  emphasis: number,
): void {
  // Compares node objects, not keys, so the focus has to come from the same layout as the links.
  const isFocused = ({ link }: SceneLink) => link.source === focus || link.target === focus
  const shown = links.filter(({ link }) => touches(boxBetween(link.source, link.target), visible))
  // With the focus fully faded in, the other links drop from 0.55 to 0.1 while its own rise to
  // 0.95.
  canvas.globalAlpha = 0.55 - 0.45 * emphasis
  strokeAll(canvas, focus ? shown.filter(each => !isFocused(each)) : shown, 1, settings.showArrows)
  canvas.globalAlpha = 0.55 + 0.4 * emphasis
  if (focus) strokeAll(canvas, shown.filter(isFocused), 1 + 0.6 * emphasis, settings.showArrows)
  // The nodes are stroked next on the same canvas and would get dashed outlines otherwise.
  canvas.setLineDash([])
}

function strokeAll(canvas: Canvas, links: readonly SceneLink[], scale: number, hasArrows: boolean) {
  // Starts empty in each call, so the first link sets dash, width and colour whatever the canvas
  // held before.
  let last: SceneLink | undefined
  for (const each of links) {
    const { link, colors, width } = each
    if (link.kind !== last?.link.kind)
      canvas.setLineDash(link.kind === 'mention' ? MENTION_DASH : [])
    if (width !== last?.width) canvas.lineWidth = width * scale
    const [from, to] = endsOf(link)
    // A gradient is tied to the ends of its line, so it can't be carried over even when the next
    // link has the same colours.
    if (colors.length > 1) canvas.strokeStyle = gradientOf(canvas, from, to, colors)
    else if (last?.colors.length !== 1 || last.colors[0] !== colors[0])
      canvas.strokeStyle = colors[0]!
    canvas.beginPath()
    canvas.moveTo(from.x, from.y)
    canvas.lineTo(to.x, to.y)
    canvas.stroke()
    if (hasArrows) drawArrowhead(canvas, from, to, link.target.radius)
    last = each
  }
}

/** Two links in opposite directions run side by side. */
function endsOf({ source, target, bidirectional }: PlacedLink): readonly [Point, Point] {
  if (!bidirectional) return [source, target]
  // The shift is 2.5 units at a right angle to the line. From (0, 0) to (100, 0) it is (0, 2.5);
  // the link back gets (0, -2.5), so the two run 5 apart. The `|| 1` avoids a division by zero
  // when both nodes share a spot.
  const shift = 2.5 / (Math.hypot(target.x - source.x, target.y - source.y) || 1)
  const [x, y] = [(source.y - target.y) * shift, (target.x - source.x) * shift]
  return [
    { x: source.x + x, y: source.y + y },
    { x: target.x + x, y: target.y + y },
  ]
}

function gradientOf(canvas: Canvas, from: Point, to: Point, colors: readonly string[]) {
  const gradient = canvas.createLinearGradient(from.x, from.y, to.x, to.y)
  colors.forEach((color, index) => {
    gradient.addColorStop(index / (colors.length - 1), color)
  })
  return gradient
}

function drawArrowhead(canvas: Canvas, from: Point, to: Point, targetRadius: number): void {
  const length = Math.hypot(to.x - from.x, to.y - from.y) || 1
  const [x, y] = [(to.x - from.x) / length, (to.y - from.y) / length]
  // Measured back from the target's centre: with a radius of 5 the tip lies 8 units away and the
  // base 16, so the arrow stays clear of the node.
  const tip = targetRadius + ARROW.gap
  const base = tip + ARROW.length
  const side = ARROW.width / 2
  // Takes over the line's colour or gradient, so the head matches the end of its line.
  canvas.fillStyle = canvas.strokeStyle
  canvas.beginPath()
  canvas.moveTo(to.x - x * tip, to.y - y * tip)
  canvas.lineTo(to.x - x * base - y * side, to.y - y * base + x * side)
  canvas.lineTo(to.x - x * base + y * side, to.y - y * base - x * side)
  canvas.fill()
}
