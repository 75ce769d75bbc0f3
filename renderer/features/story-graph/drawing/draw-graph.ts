import { clamp } from '@shared/utils/clamp'
import { shortenName } from '@shared/utils/cut-text'
import type { ZoomTransform } from 'd3-zoom'
import { type Box, boxAround, boxBetween, grow, type Size, touches } from '../../graphs/box'
import type { PlacedNode } from '../layout/story-layout'
import { drawLinks } from './draw-links'
import type { Scene, SceneNode } from './scene'

type Canvas = CanvasRenderingContext2D

export type Frame = {
  readonly scene: Scene
  readonly view: Size
  readonly transform: ZoomTransform
  /** The selected node, else the hovered one. */
  readonly focus?: PlacedNode
  /** How far the focus has faded in, from 0 to 1. */
  readonly emphasis: number
  readonly fontFamily: string
  /** Returns nothing until the picture has loaded. */
  readonly pictureOf: (url: string) => HTMLImageElement | undefined
}

const LABEL_SIZE = 12
/** In characters; the caption of the graph has the whole name. */
const LONGEST_LABEL = 24
/** Wide enough for the label of a node that is just out of view. */
const CULLING_MARGIN = 100

/** One frame of the graph, at `pixelRatio` canvas pixels for each pixel of the view. */
export function drawGraphCanvas(canvas: Canvas, frame: Frame, pixelRatio: number): void {
  const { scene, view, transform } = frame
  const { x, y, k } = transform
  const corner = { x: transform.invertX(view.width), y: transform.invertY(view.height) }
  const visible = grow(boxBetween({ x: -x / k, y: -y / k }, corner), CULLING_MARGIN / k)
  const nodes = scene.nodes.filter(({ node }) =>
    touches(boxAround(node, { width: 2 * node.radius, height: 2 * node.radius }), visible),
  )
  canvas.save()
  canvas.scale(pixelRatio, pixelRatio)
  canvas.save()
  canvas.transform(k, 0, 0, k, x, y)
  drawLinks(canvas, scene, visible, frame.focus, frame.emphasis)
  for (const node of nodes) drawNode(canvas, node, frame)
  canvas.restore()
  drawLabels(canvas, nodes, frame)
  canvas.restore()
}

const isNear = ({ key }: PlacedNode, focus: PlacedNode | undefined) =>
  focus !== undefined && (focus.key === key || focus.neighbours.has(key))

function drawNode(canvas: Canvas, { node, fill, stroke }: SceneNode, frame: Frame): void {
  const { focus, emphasis, scene } = frame
  const { x, y, radius } = node
  const isLit = isNear(node, focus)
  canvas.globalAlpha = isLit ? 1 : 1 - 0.8 * emphasis
  canvas.beginPath()
  if (node.entityType === 'concept') canvas.arc(x, y, radius, 0, 2 * Math.PI)
  else {
    const corner = radius * 0.6 * clamp(scene.settings.nodeBorderRadius, 0, 1)
    canvas.roundRect(x - radius, y - radius, 2 * radius, 2 * radius, corner)
  }
  canvas.fillStyle = isLit
    ? scene.colors.tint(scene.colors.active, node === focus ? 0.52 : 0.34)
    : fill
  canvas.fill()
  const picture = scene.settings.showImages && node.imageUrl && frame.pictureOf(node.imageUrl)
  if (picture) drawNodeImage(canvas, node, picture)
  canvas.strokeStyle = isLit ? scene.colors.active : stroke
  canvas.lineWidth = node === focus ? 2 : isLit ? 1.5 : 1.1
  canvas.stroke()
}

/** A square cut around the focal point, clipped to the current path. */
function drawNodeImage(canvas: Canvas, node: PlacedNode, picture: HTMLImageElement): void {
  const { x, y, radius, imageFocus: [across, down] = [0.5, 0.5] } = node
  const { naturalWidth, naturalHeight } = picture
  const side = Math.min(naturalWidth, naturalHeight)
  const left = (naturalWidth - side) * clamp(across, 0, 1)
  const top = (naturalHeight - side) * clamp(down, 0, 1)
  canvas.save()
  canvas.clip()
  canvas.drawImage(picture, left, top, side, side, x - radius, y - radius, 2 * radius, 2 * radius)
  canvas.restore()
}

/**
 * Labels keep their size at every zoom. Those of the focus come first, then those of the largest nodes; one
 * that would cover another has to wait until the writer zooms in or points at its node.
 */
function drawLabels(canvas: Canvas, nodes: readonly SceneNode[], frame: Frame): void {
  const { transform, focus, emphasis, scene } = frame
  const restingOpacity = scene.settings.showAllLabels ? 1 : 0
  canvas.font = `600 ${LABEL_SIZE}px ${frame.fontFamily}`
  canvas.textAlign = 'center'
  canvas.textBaseline = 'top'
  canvas.lineJoin = 'round'
  canvas.lineWidth = 3
  canvas.strokeStyle = scene.colors.background
  canvas.fillStyle = scene.colors.text
  const rankOf = (node: PlacedNode) =>
    node === focus ? Number.POSITIVE_INFINITY : node.radius + (isNear(node, focus) ? 1e6 : 0)
  const taken: Box[] = []
  for (const { node } of nodes.toSorted((a, b) => rankOf(b.node) - rankOf(a.node))) {
    const opacity = isNear(node, focus) ? Math.max(restingOpacity, emphasis) : restingOpacity
    if (opacity === 0) break
    const label = shortenName(node.name, LONGEST_LABEL)
    const x = transform.applyX(node.x)
    const y = transform.applyY(node.y + node.radius) + 4
    const size = { width: canvas.measureText(label).width, height: LABEL_SIZE }
    const box = boxAround({ x, y: y + LABEL_SIZE / 2 }, size)
    if (taken.some(other => touches(other, box))) continue
    taken.push(box)
    canvas.globalAlpha = opacity
    canvas.strokeText(label, x, y)
    canvas.fillText(label, x, y)
  }
}
