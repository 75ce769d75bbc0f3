import { type PointerEvent, type RefObject, useEffect, useRef, useState } from 'react'
import { type CanvasRect, moveCanvasRect, placeCanvasRect } from './canvas-rect'
import { type Corner, limitCanvasResize, resizeCanvasRect } from './resize-rect'

const DRAG_THRESHOLD = 3

export type PictureSpace = {
  readonly rect: CanvasRect
  readonly others: readonly CanvasRect[]
  readonly canvasWidth: number
  readonly onCommit: (rect: CanvasRect) => void
}

type Gesture = {
  /** Null moves the picture. */
  readonly corner: Corner | null
  readonly pointerId: number
  readonly from: { readonly x: number; readonly y: number }
  readonly start: CanvasRect
  /** Null until the pointer has passed the threshold. */
  latest: PointerEvent | null
  frame: number
}

export const styleOfRect = ({ left, top, width, height }: CanvasRect) => ({
  transform: `translate(${left}px, ${top}px)`,
  width: `${width}px`,
  height: `${height}px`,
})

function draw(element: HTMLElement | null, rect: CanvasRect) {
  if (element) Object.assign(element.style, styleOfRect(rect))
}

/** Moves or resizes a picture by the pointer. It writes styles once a frame and renders only at its ends. */
export function useCanvasImageGesture(picture: RefObject<HTMLElement | null>, space: PictureSpace) {
  const outline = useRef<HTMLDivElement>(null)
  const gesture = useRef<Gesture>(null)
  const hasJustMoved = useRef(false)
  const [dragging, setDragging] = useState<'move' | 'resize' | null>(null)
  useEffect(() => () => cancelAnimationFrame(gesture.current?.frame ?? 0), [])

  const finish = ({ pointerId }: PointerEvent, isCancelled: boolean) => {
    const ended = gesture.current
    if (ended?.pointerId !== pointerId) return
    gesture.current = null
    cancelAnimationFrame(ended.frame)
    setDragging(null)
    hasJustMoved.current = ended.latest !== null && ended.corner === null
    if (!ended.latest) return
    const landing = isCancelled ? ended.start : rectsOf(ended, ended.latest, space).landing
    picture.current?.toggleAttribute('data-settling', ended.corner === null)
    draw(picture.current, landing)
    if (!isCancelled) space.onCommit(landing)
  }
  const onPointerMove = (event: PointerEvent) => {
    const running = gesture.current
    if (running?.pointerId !== event.pointerId) return
    if (!running.latest) {
      if (
        Math.hypot(event.clientX - running.from.x, event.clientY - running.from.y) < DRAG_THRESHOLD
      )
        return
      setDragging(running.corner ? 'resize' : 'move')
    }
    running.latest = event
    running.frame ||= requestAnimationFrame(() => {
      running.frame = 0
      const { current, landing } = rectsOf(running, running.latest ?? event, space)
      draw(picture.current, current)
      draw(outline.current, landing)
    })
  }
  const handlersFor = (corner: Corner | null) => ({
    onPointerDown: ({ button, pointerId, clientX: x, clientY: y, currentTarget }: PointerEvent) => {
      if (button !== 0 || gesture.current) return
      currentTarget.setPointerCapture(pointerId)
      picture.current?.removeAttribute('data-settling')
      gesture.current = {
        corner,
        pointerId,
        from: { x, y },
        start: space.rect,
        latest: null,
        frame: 0,
      }
    },
    onPointerMove,
    onPointerUp: (event: PointerEvent) => finish(event, false),
    onLostPointerCapture: (event: PointerEvent) => finish(event, false),
    onPointerCancel: (event: PointerEvent) => finish(event, true),
  })
  /** Whether the click that is being handled only ends a drag. */
  const consumeClick = () => {
    const isEndOfDrag = hasJustMoved.current
    hasJustMoved.current = false
    return isEndOfDrag
  }
  return { dragging, outline, handlersFor, consumeClick }
}

function rectsOf(
  { corner, from, start }: Gesture,
  pointer: PointerEvent,
  { others, canvasWidth }: PictureSpace,
) {
  const delta = { x: pointer.clientX - from.x, y: pointer.clientY - from.y }
  if (!corner) {
    const current = moveCanvasRect(start, delta, canvasWidth)
    return { current, landing: placeCanvasRect(current, others, canvasWidth) }
  }
  const how = { corner, keepsProportions: pointer.shiftKey }
  const current = limitCanvasResize(
    start,
    resizeCanvasRect(start, delta, canvasWidth, how),
    others,
    how,
  )
  return { current, landing: current }
}
