import type { AddImageTarget } from './add-image-target'
import { type CanvasRect, clampRectToCanvas, placeCanvasRect } from './canvas-rect'

/** The canvas's width, and how far below its top each `data-canvas-anchor` lies, in document order. */
export type CanvasMeasure = {
  readonly width: number
  readonly anchors: ReadonlyMap<string, number>
}

/** As stored: `x` from the canvas's centre line, `y` from the anchor, so that a picture follows its shelf. */
export type CanvasPlacement = {
  readonly anchor: 'top' | 'shelf'
  readonly anchorShelfId: number | null
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
}

export type CanvasDrop = Omit<CanvasPlacement, 'height'>

const NEW_WIDTH = 240
const NEW_PROPORTIONS = 3 / 2
const NEW_STEP = 24
const BELOW_SHELF_TOP = 48

/** A picture whose shelf is gone hangs from the top. One from a wider window stands at the edge of this one. */
export function toCanvasRect(
  { anchor, anchorShelfId, x, y, width, height }: CanvasPlacement,
  measure: CanvasMeasure,
): CanvasRect {
  const offset = measure.anchors.get(
    anchor === 'top' ? 'top' : `shelf:${anchorShelfId ?? 'stories'}`,
  )
  const rect = {
    left: measure.width / 2 + x,
    top: (offset ?? measure.anchors.get('top') ?? 0) + y,
    width,
    height,
  }
  return clampRectToCanvas(rect, measure.width)
}

/** Hangs the rect from the last anchor above it. */
export function toCanvasPlacement(
  { left, top, width, height }: CanvasRect,
  measure: CanvasMeasure,
): CanvasPlacement {
  const [name, offset] = [...measure.anchors].findLast(([, anchorTop]) => anchorTop <= top) ?? [
    'top',
    measure.anchors.get('top') ?? 0,
  ]
  return {
    anchor: name === 'top' ? 'top' : 'shelf',
    anchorShelfId: Number(name.slice('shelf:'.length)) || null,
    x: left - measure.width / 2,
    y: top - offset,
    width,
    height,
  }
}

/** Where the picture with this index of one add starts. `visibleMiddle` is in canvas coordinates. */
export function getCanvasDrop(
  index: number,
  target: AddImageTarget,
  measure: CanvasMeasure,
  visibleMiddle: number,
): CanvasDrop {
  const width = Math.min(NEW_WIDTH, measure.width || NEW_WIDTH)
  const step = index * NEW_STEP
  if (target.kind === 'shelf') {
    return {
      anchor: 'shelf',
      anchorShelfId: target.shelfId,
      x: Math.round(step - width / 2),
      y: BELOW_SHELF_TOP + step,
      width,
    }
  }
  const height = width / NEW_PROPORTIONS
  const rect = {
    left: (measure.width - width) / 2 + step,
    top: Math.max(0, visibleMiddle - height / 2) + step,
    width,
    height,
  }
  const { height: _, ...drop } = toCanvasPlacement(rect, measure)
  return drop
}

/** Gives each new picture a free place, one after another, beside the page's `contents`, too. */
export function arrangeAddedImages<Image extends CanvasPlacement>(
  added: readonly Image[],
  shown: readonly Image[],
  measure: CanvasMeasure,
  contents: readonly CanvasRect[] = [],
): readonly Image[] {
  if (measure.width === 0) return added
  const rects = [...shown.map(image => toCanvasRect(image, measure)), ...contents]
  return added.map(image => {
    const rect = placeCanvasRect(toCanvasRect(image, measure), rects, measure.width)
    rects.push(rect)
    return { ...image, ...toCanvasPlacement(rect, measure) }
  })
}
