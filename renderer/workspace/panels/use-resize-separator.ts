/*
 * Turns pointer and key input on a separator into new sizes for its owner, who keeps the size
 * itself. A press starts one drag that listens on the whole document, previews sizes once a frame
 * and reports the last one on release; keys report at once. Both read the newest settings through
 * a shared ref, so a drag goes on undisturbed while its owner renders again. A second ref holds
 * the function that ends the running drag.
 */
import { clamp } from '@shared/utils/clamp'
import {
  type KeyboardEvent,
  type PointerEvent as ReactPointerEvent,
  useCallback,
  useEffect,
  useRef,
  useState,
} from 'react'

/**
 * A function is called anew at each key and each move, so a limit may change during a drag. Only
 * plain numbers reach the aria attributes.
 */
type Bound = number | (() => number)

export type ResizeSettings = {
  readonly label: string
  /** "horizontal" is a change of width, "vertical" one of height. */
  readonly axis: 'horizontal' | 'vertical'
  readonly size: number
  readonly minSize: Bound
  readonly maxSize: Bound
  /** -1 where a movement to the right or down makes the thing smaller. */
  readonly direction?: 1 | -1
  readonly keyboardStep?: number
  /** How far the pointer travels before it counts as dragging. */
  readonly movementThreshold?: number
  /** Lower than `minSize` where a thing may be dragged shut. */
  readonly previewMinSize?: Bound
  /**
   * Turns the pointer's travel in pixels into the unit of the size, before the direction is
   * applied. Without it one pixel is one unit.
   */
  readonly coordinateDeltaToSize?: (delta: number) => number
  /** Told once, at the end, and for every key. */
  readonly onSizeChange: (size: number) => void
  /** Told while dragging, at most once a frame. Without it `onSizeChange` is. */
  readonly onSizePreview?: (size: number) => void
  /**
   * Told true at the press itself, before any threshold is passed, so a mere click also gives true
   * and then false.
   */
  readonly onResizeStateChange?: (isResizing: boolean) => void
}

const boundOf = (bound: Bound) => (typeof bound === 'function' ? bound() : bound)
const ARROWS = {
  horizontal: { ArrowLeft: -1, ArrowRight: 1 },
  vertical: { ArrowUp: -1, ArrowDown: 1 },
} as const satisfies Record<string, Record<string, number>>

const MAIN_BUTTON = 0

/** Makes an element the line that is dragged, or moved with the arrow keys, to resize something. */
export function useResizeSeparator(settings: ResizeSettings) {
  const { label, axis, size, minSize, maxSize } = settings
  const [isResizing, setIsResizing] = useState(false)
  // The handlers and the listeners of a drag are made once and outlive many renders. Through this
  // ref they reach the callbacks and limits of the latest one.
  const latest = useRef(settings)
  useEffect(() => {
    latest.current = settings
  })
  // Set only while a drag runs. It makes a second pointer's press do nothing, and lets an unmount
  // end the drag, which restores the page's cursor and reports no size.
  const stop = useRef<(() => void) | null>(null)
  useEffect(() => () => stop.current?.(), [])

  const onPointerDown = useCallback((event: ReactPointerEvent<HTMLElement>) => {
    if (event.button !== MAIN_BUTTON || stop.current) return
    event.preventDefault()
    setIsResizing(true)
    stop.current = followPointer(event.currentTarget, event.nativeEvent, latest, () => {
      stop.current = null
      setIsResizing(false)
    })
  }, [])

  const onKeyDown = useCallback((event: KeyboardEvent) => {
    const next = sizeAfterKey(event.key, latest.current)
    // Keys that mean nothing here keep their usual effect, so Tab still leaves the handle.
    if (next === null) return
    event.preventDefault()
    latest.current.onSizeChange(next)
  }, [])

  return {
    isResizing,
    handleProps: {
      role: 'separator',
      tabIndex: 0,
      'aria-label': label,
      'aria-orientation': axis === 'horizontal' ? 'vertical' : 'horizontal',
      'aria-valuemin': typeof minSize === 'number' ? minSize : undefined,
      'aria-valuemax': typeof maxSize === 'number' ? maxSize : undefined,
      'aria-valuenow': size,
      onPointerDown,
      onKeyDown,
    } as const,
  }
}

/**
 * Home and End go to the bounds whatever the direction. An arrow moves by one step: at size 400
 * with direction -1, ArrowRight gives 400 + 1 * 16 * -1 = 384. Arrows of the other axis give null,
 * like any unknown key.
 */
function sizeAfterKey(key: string, settings: ResizeSettings): number | null {
  const min = boundOf(settings.minSize)
  const max = boundOf(settings.maxSize)
  if (key === 'Home') return min
  if (key === 'End') return max
  const sign = (ARROWS[settings.axis] as Readonly<Record<string, number>>)[key]
  if (sign === undefined) return null
  const step = sign * (settings.keyboardStep ?? 16) * (settings.direction ?? 1)
  return clamp(settings.size + step, min, max)
}

/** Follows one pointer until it is released. Returns a function that ends this early and changes nothing. */
function followPointer(
  handle: HTMLElement,
  start: PointerEvent,
  latest: { readonly current: ResizeSettings },
  onEnd: () => void,
) {
  // The size is taken once, at the press. Each move adds its whole travel to it, so a size read
  // anew during the drag would count the same travel twice.
  const { axis, size, minSize, maxSize, movementThreshold = 0 } = latest.current
  const page = handle.ownerDocument
  const along = (event: PointerEvent) => (axis === 'horizontal' ? event.clientX : event.clientY)
  const startSize = clamp(size, boundOf(minSize), boundOf(maxSize))
  const over = new AbortController()
  let frame = 0
  let pending: number | null = null
  let reached: number | null = null

  // The inline values are kept so that the end can put them back.
  const { cursor, userSelect } = page.body.style
  page.body.style.cursor = axis === 'horizontal' ? 'col-resize' : 'row-resize'
  page.body.style.userSelect = 'none'
  handle.setPointerCapture(start.pointerId)
  latest.current.onResizeStateChange?.(true)

  // Runs from a frame or from the release, whichever comes first. With nothing pending it does no
  // more than clear the frame.
  const applyPending = () => {
    frame = 0
    if (pending === null) return
    const { onSizePreview, onSizeChange } = latest.current
    reached = pending
    ;(onSizePreview ?? onSizeChange)(pending)
    pending = null
  }
  const onMove = (event: PointerEvent) => {
    if (event.pointerId !== start.pointerId) return
    const travel = along(event) - along(start)
    // The threshold counts only until the first size is set. After that the pointer may come back
    // to its start and the size with it.
    const hasStarted = reached !== null || pending !== null
    if (!hasStarted && Math.abs(travel) < movementThreshold) return
    const { coordinateDeltaToSize = same, direction = 1, previewMinSize } = latest.current
    const next = startSize + coordinateDeltaToSize(travel) * direction
    const least = boundOf(previewMinSize ?? latest.current.minSize)
    pending = clamp(next, least, boundOf(latest.current.maxSize))
    // Further moves before the frame only replace the pending size, so the last one wins.
    frame ||= requestAnimationFrame(applyPending)
  }
  // Also the way out for an unmount. The abort removes all three page listeners together, and the
  // capture is checked first because releasing one that is not held throws an error.
  const end = () => {
    over.abort()
    cancelAnimationFrame(frame)
    if (handle.hasPointerCapture(start.pointerId)) handle.releasePointerCapture(start.pointerId)
    Object.assign(page.body.style, { cursor, userSelect })
    latest.current.onResizeStateChange?.(false)
    onEnd()
  }
  const onRelease = (event: PointerEvent) => {
    if (event.pointerId !== start.pointerId) return
    // The last move may still wait for its frame. It is applied first, so that the final size is
    // where the pointer was let go. A press that never passed the threshold has reached nothing
    // and reports no size.
    applyPending()
    if (reached !== null) latest.current.onSizeChange(reached)
    end()
  }
  const { signal } = over
  page.addEventListener('pointermove', onMove, { signal })
  page.addEventListener('pointerup', onRelease, { signal })
  page.addEventListener('pointercancel', onRelease, { signal })
  return end
}

const same = (delta: number) => delta
