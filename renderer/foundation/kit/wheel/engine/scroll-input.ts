/*
 * Turns wheel events into one of three movements: whole steps, a fling that glides, or free
 * scrolling that follows the deltas. The first event of a gesture decides between stepping and
 * free scrolling, and the choice holds until a pause ends the gesture. Steps and flings plan their
 * own way to a detent, while free scrolling writes the position itself and relies on a timer to
 * release the wheel.
 */
import { clamp } from '@shared/utils/clamp'
import type { DetentMotion } from './detent-motion'

/** A longer pause starts a new gesture, and lets a freely scrolled wheel settle. */
const GESTURE_GAP_MS = 120
const FLING_GAIN = 0.008
const FLING_DECAY = 0.992

type Gesture = { readonly isStepping: boolean; readonly isAccepted: boolean; rate: number }

/** Mouse wheel and touchpad, until `signal` aborts. */
export function listenToScroll(element: HTMLElement, motion: DetentMotion, signal: AbortSignal) {
  let gesture: Gesture | null = null
  let lastTime = 0
  let timer = 0

  function onWheel(event: WheelEvent) {
    const { disabled, wheelMode, wheelStep, visibleCount, isHorizontal, direction } = motion.options
    const isSideways = Math.abs(event.deltaX) > Math.abs(event.deltaY)
    const delta = isSideways ? event.deltaX * direction : event.deltaY
    if (disabled || delta === 0) return
    const isNotched = isNotchedWheel(event, isSideways)
    const pause = event.timeStamp - lastTime
    lastTime = event.timeStamp
    if (!gesture || pause > GESTURE_GAP_MS) {
      const isStepping =
        wheelMode === 'step' || (wheelMode === 'auto' && (isNotched || Math.abs(delta) >= 10))
      // A free gesture across the wheel's axis is declined as a whole and keeps its default, so
      // the page can still scroll.
      gesture = { isStepping, isAccepted: isStepping || isSideways === isHorizontal, rate: 0 }
    }
    if (!gesture.isAccepted) return
    event.preventDefault()
    motion.byHand = true

    if (!gesture.isStepping) return scrollFreely(event)
    if (!isNotched && wheelMode !== 'step' && Math.abs(delta) >= 50)
      return fling(gesture, delta, pause)
    const step = event.deltaMode === WheelEvent.DOM_DELTA_PAGE ? visibleCount - 1 : wheelStep
    motion.step(Math.sign(delta) * step)
  }

  function fling(current: Gesture, delta: number, pause: number) {
    // The limits keep a tiny pause from inflating the rate and the long one before a gesture from
    // flattening it.
    const rate = Math.abs(delta) / clamp(pause, 8, 100)
    current.rate = current.rate === 0 ? rate : (current.rate + rate) / 2
    const { maxVelocity, itemSize } = motion.options
    // For example, a delta of 100 after 20 ms is a rate of 5, which with 36 px items gives 1.44
    // px/ms.
    const velocity = Math.sign(delta) * Math.min(maxVelocity, FLING_GAIN * current.rate * itemSize)
    // Stopping first brings `motion.v` up to the present moment, which the blend below reads.
    motion.stop()
    const isSameWay = Math.sign(motion.v) === Math.sign(velocity)
    motion.release(isSameWay ? (motion.v + velocity) / 2 : velocity, undefined, FLING_DECAY)
  }

  function scrollFreely(event: WheelEvent) {
    const { isHorizontal, direction, loop, min, max, itemSize, visibleCount } = motion.options
    if (motion.mode !== 'wheel') {
      motion.stop()
      motion.tracker.reset()
      motion.setMode('wheel')
    }
    const moved = motion.position + (isHorizontal ? event.deltaX * direction : event.deltaY)
    // The raw position may pass an end by `visibleCount` items at most, so that scrolling back
    // responds soon.
    motion.position = loop
      ? moved
      : clamp(moved, (min - visibleCount) * itemSize, (max + visibleCount) * itemSize)
    motion.tracker.push(event.timeStamp, motion.position)
    motion.v = motion.tracker.get(event.timeStamp)
    motion.sync()
    clearTimeout(timer)
    timer = window.setTimeout(() => {
      // Velocity is read at the last event's time, because after the pause the tracker would see a
      // rest. Another mode means that something else has taken over the wheel.
      if (motion.mode === 'wheel') motion.release(motion.tracker.get(lastTime))
    }, GESTURE_GAP_MS)
  }

  // A passive listener could not cancel the page's own scrolling.
  element.addEventListener('wheel', onWheel, { signal, passive: false })
  signal.addEventListener('abort', () => clearTimeout(timer))
}

/** Notches come as multiples of 120 in the legacy delta; a touchpad's is always -3 × its delta. */
function isNotchedWheel(event: WheelEvent, isSideways: boolean): boolean {
  if (event.deltaMode) return true
  const { wheelDeltaX, wheelDeltaY } = event as { wheelDeltaX?: number; wheelDeltaY?: number }
  const [legacy = 0, delta] = isSideways ? [wheelDeltaX, event.deltaX] : [wheelDeltaY, event.deltaY]
  // A legacy delta of -120 with a delta of 100 is a notch; with a delta of 40 it is exactly -3
  // times that, so a touchpad.
  return legacy !== 0 && legacy % 120 === 0 && legacy !== -3 * delta
}
