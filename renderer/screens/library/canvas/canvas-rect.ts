import { clamp } from '@shared/utils/clamp'

/** In pixels from the canvas's top left corner. The canvas has no lower edge. */
export type CanvasRect = {
  readonly left: number
  readonly top: number
  readonly width: number
  readonly height: number
}

export type Delta = { readonly x: number; readonly y: number }

/** What every picture keeps from the others. */
export const PICTURE_GAP = 16
const SNAP_DISTANCE = 12

export const rightOf = ({ left, width }: CanvasRect) => left + width
export const bottomOf = ({ top, height }: CanvasRect) => top + height

/** With a gap of 0: whether they overlap. */
export const isCloserThan = (gap: number, a: CanvasRect, b: CanvasRect) =>
  a.left < rightOf(b) + gap &&
  b.left < rightOf(a) + gap &&
  a.top < bottomOf(b) + gap &&
  b.top < bottomOf(a) + gap

/** A picture that is wider than the canvas stands at its left edge. */
export const clampRectToCanvas = (rect: CanvasRect, canvasWidth: number): CanvasRect => ({
  ...rect,
  left: clamp(rect.left, 0, Math.max(0, canvasWidth - rect.width)),
  top: Math.max(0, rect.top),
})

export const moveCanvasRect = (start: CanvasRect, { x, y }: Delta, canvasWidth: number) =>
  clampRectToCanvas({ ...start, left: start.left + x, top: start.top + y }, canvasWidth)

export function isCanvasRectFree(
  rect: CanvasRect,
  others: readonly CanvasRect[],
  canvasWidth: number,
) {
  const { left, top } = clampRectToCanvas(rect, canvasWidth)
  return (
    left === rect.left &&
    top === rect.top &&
    !others.some(other => isCloserThan(PICTURE_GAP, rect, other))
  )
}

/** Where a picture lands: snapped where it is, else at the nearest free place, else below all others. */
export function placeCanvasRect(
  wanted: CanvasRect,
  others: readonly CanvasRect[],
  canvasWidth: number,
): CanvasRect {
  const rect = clampRectToCanvas(wanted, canvasWidth)
  if (isCanvasRectFree(rect, others, canvasWidth)) return snapCanvasRect(rect, others, canvasWidth)
  const free = canvasRectCandidates(rect, others).filter(each =>
    isCanvasRectFree(each, others, canvasWidth),
  )
  const nearest = nearestOf(free, ({ left, top }) => Math.hypot(left - rect.left, top - rect.top))
  return (
    nearest ?? { ...rect, top: Math.max(0, ...others.map(other => bottomOf(other) + PICTURE_GAP)) }
  )
}

function snapCanvasRect(rect: CanvasRect, others: readonly CanvasRect[], canvasWidth: number) {
  const snap = (value: number, candidates: readonly number[]) => {
    const distance = (candidate: number) => Math.abs(candidate - value)
    return (
      nearestOf(
        candidates.filter(each => distance(each) <= SNAP_DISTANCE),
        distance,
      ) ?? value
    )
  }
  const places = others.map(other => placesAround(other, rect))
  const left = snap(rect.left, [
    0,
    canvasWidth - rect.width,
    ...places.flatMap(({ x }) => [...x.aligned, ...x.beside]),
  ])
  const top = snap(
    rect.top,
    places.flatMap(({ y }) => [...y.aligned, ...y.beside]),
  )
  const tries = [
    { ...rect, left, top },
    { ...rect, left },
    { ...rect, top },
  ]
  return tries.find(each => isCanvasRectFree(each, others, canvasWidth)) ?? rect
}

function canvasRectCandidates(rect: CanvasRect, others: readonly CanvasRect[]): CanvasRect[] {
  return others.flatMap(other => {
    const { x, y } = placesAround(other, rect)
    return [
      ...[rect.top, ...y.aligned].flatMap(top => x.beside.map(left => ({ ...rect, left, top }))),
      ...[rect.left, ...x.aligned].flatMap(left => y.beside.map(top => ({ ...rect, left, top }))),
    ]
  })
}

/** On each axis, the positions at which `rect` lines up with `other`, and those one gap away from it. */
function placesAround(other: CanvasRect, rect: CanvasRect) {
  const along = (start: number, end: number, size: number) => ({
    aligned: [start, end - size],
    beside: [end + PICTURE_GAP, start - PICTURE_GAP - size],
  })
  return {
    x: along(other.left, rightOf(other), rect.width),
    y: along(other.top, bottomOf(other), rect.height),
  }
}

/** Of equally near ones, the earlier. */
const nearestOf = <Item>(items: readonly Item[], distance: (item: Item) => number) =>
  items.reduce<Item | undefined>(
    (best, item) => (best === undefined || distance(item) < distance(best) ? item : best),
    undefined,
  )
