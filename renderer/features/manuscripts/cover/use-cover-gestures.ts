import { COVER_PLACEMENT_BOUNDS, type CoverPlacement } from '@shared/manuscript/cover'
import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'

const CLICK_SLOP_PX = 3
const ZOOM_PER_WHEEL_PX = 0.002
const WHEEL_REST_MS = 150

type Point = { readonly x: number; readonly y: number }
type Gesture = {
  readonly from: CoverPlacement
  readonly points: readonly Point[]
  /** The latest position. The last step is often not rendered yet when the gesture ends. */
  readonly to?: CoverPlacement
}

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

function bounded(name: keyof CoverPlacement, value: number) {
  const [least, most] = COVER_PLACEMENT_BOUNDS[name]
  return Math.min(most, Math.max(least, value))
}

/** One pointer moves the picture, two zoom it. */
function placementOf(
  { from, points: [start, secondStart] }: Gesture,
  [now, second]: readonly Point[],
  frame: DOMRect,
): CoverPlacement {
  if (!start || !now) return from
  if (secondStart && second) {
    const growth = distance(now, second) / Math.max(1, distance(start, secondStart))
    return { ...from, zoom: bounded('zoom', from.zoom * growth) }
  }
  return {
    zoom: from.zoom,
    focalX: bounded('focalX', from.focalX - (now.x - start.x) / (frame.width * from.zoom)),
    focalY: bounded('focalY', from.focalY - (now.y - start.y) / (frame.height * from.zoom)),
  }
}

type Options = {
  /** Undefined without a picture: then there is only the click. */
  readonly stored: CoverPlacement | undefined
  readonly save: (placement: CoverPlacement) => Promise<unknown>
  readonly onClick: () => void
}

/** The placement to show, and the props of the cover's element. */
export function useCoverGestures({ stored, save, onClick }: Options) {
  const [draft, setDraft] = useState<CoverPlacement>()
  const placement =
    stored && (draft ?? { focalX: stored.focalX, focalY: stored.focalY, zoom: stored.zoom })
  const pointers = useRef(new Map<number, Point>())
  const gesture = useRef<Gesture>(undefined)
  const hasMoved = useRef(false)
  const store = (chosen: CoverPlacement) =>
    void save(chosen).then(() => setDraft(shown => (shown === chosen ? undefined : shown)))
  const ref = useWheelZoom(placement, setDraft, store)

  const note = ({ pointerId, clientX, clientY }: PointerEvent) => [
    ...pointers.current.set(pointerId, { x: clientX, y: clientY }).values(),
  ]
  const onPointerDown = (event: PointerEvent) => {
    hasMoved.current = pointers.current.size > 0
    if (!placement || event.button !== 0) return
    event.currentTarget.setPointerCapture(event.pointerId)
    const { to } = gesture.current ?? {}
    gesture.current = { from: to ?? placement, points: note(event), to }
  }
  const onPointerMove = (event: PointerEvent) => {
    if (!gesture.current || !pointers.current.has(event.pointerId)) return
    const points = note(event)
    hasMoved.current ||= distance(points[0]!, gesture.current.points[0]!) > CLICK_SLOP_PX
    if (!hasMoved.current) return
    const to = placementOf(gesture.current, points, event.currentTarget.getBoundingClientRect())
    gesture.current = { ...gesture.current, to }
    setDraft(to)
  }
  const onLostPointerCapture = ({ pointerId }: PointerEvent) => {
    pointers.current.delete(pointerId)
    if (gesture.current?.to) store(gesture.current.to)
    gesture.current = undefined
  }
  const onCoverClick = ({ detail }: { readonly detail: number }) => {
    const isByKey = detail === 0
    if (isByKey || !hasMoved.current) onClick()
  }
  return {
    placement,
    props: { ref, onPointerDown, onPointerMove, onLostPointerCapture, onClick: onCoverClick },
  }
}

type Place = (placement: CoverPlacement) => void

function useWheelZoom(placement: CoverPlacement | undefined, show: Place, store: Place) {
  const ref = useRef<HTMLDivElement>(null)
  const timer = useRef<number>(undefined)
  const onWheel = useEffectEvent((event: WheelEvent) => {
    // The panel scrolls under a plain wheel; the picture zooms once it has the focus, or with Ctrl held.
    const isMeant = event.ctrlKey || event.metaKey || ref.current?.contains(document.activeElement)
    if (!placement || !isMeant) return
    event.preventDefault()
    const zoomed = {
      ...placement,
      zoom: bounded('zoom', placement.zoom - event.deltaY * ZOOM_PER_WHEEL_PX),
    }
    show(zoomed)
    clearTimeout(timer.current)
    timer.current = window.setTimeout(() => store(zoomed), WHEEL_REST_MS)
  })
  useEffect(() => {
    const over = new AbortController()
    // React's own wheel listeners are passive, and could not keep the panel from scrolling.
    ref.current?.addEventListener('wheel', onWheel, { passive: false, signal: over.signal })
    return () => over.abort()
  }, [])
  return ref
}
