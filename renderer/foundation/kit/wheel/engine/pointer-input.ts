import type { DetentMotion } from './detent-motion'

const CLICK_SUPPRESSION_MS = 400
/** A release this soon after the last move continues from that move's frame, without a hitch. */
const SEAMLESS_RELEASE_MS = 50

const FIELDS = 'input, textarea, select, [contenteditable]:not([contenteditable="false"])'

export const startsInField = ({ target }: Event) =>
  target instanceof Element && target.closest(FIELDS) !== null

type Press = {
  readonly pointerId: number
  /** The press stopped a moving wheel. */
  readonly isCatch: boolean
  readonly listeners: AbortController
  /** Along the axis: where the press began, then where the pointer was last. */
  coordinate: number
  lastMove: { readonly eventTime: number; readonly frameTime: number } | null
}

/** Drags, catches and taps, one pointer at a time, until `signal` aborts. */
export function listenToPointer(element: HTMLElement, motion: DetentMotion, signal: AbortSignal) {
  let press: Press | null = null
  let suppressClicksUntil = 0

  const along = (event: PointerEvent) =>
    motion.options.isHorizontal ? event.clientX * motion.options.direction : event.clientY
  const track = (event: PointerEvent) =>
    motion.tracker.push(event.timeStamp, -along(event) * motion.options.dragRatio)

  function onPress(event: PointerEvent) {
    const isSideButton = event.pointerType === 'mouse' && event.button !== 0
    if (motion.options.disabled || press || isSideButton || startsInField(event)) return
    const isCatch = motion.stop() || motion.mode === 'wheel'
    const listeners = new AbortController()
    press = {
      pointerId: event.pointerId,
      isCatch,
      listeners,
      coordinate: along(event),
      lastMove: null,
    }
    suppressClicksUntil = 0
    motion.v = 0
    motion.tracker.reset()
    track(event)
    if (isCatch) {
      motion.byHand = true
      motion.sync()
      motion.setMode('drag')
    }
    // In the capture phase: a popup around the wheel may keep pointer events from bubbling.
    const whilePressed = { signal: listeners.signal, capture: true }
    window.addEventListener('pointermove', onMove, whilePressed)
    window.addEventListener('pointerup', onRelease, whilePressed)
    window.addEventListener('pointercancel', onCancel, whilePressed)
    window.addEventListener('blur', onCancel, { signal: listeners.signal })
  }

  function onMove(event: PointerEvent) {
    if (event.pointerId !== press?.pointerId) return
    if (event.pointerType === 'mouse' && event.buttons === 0) return onRelease(event)
    const coalesced = event.getCoalescedEvents?.() ?? []
    for (const sample of coalesced.length > 0 ? coalesced : [event]) track(sample)
    const travel = along(event) - press.coordinate
    if (press.lastMove) motion.position -= travel * motion.options.dragRatio
    else if (Math.abs(travel) >= motion.options.dragThreshold) beginDrag(event)
    else return
    press.coordinate = along(event)
    const frameTime = Number(document.timeline?.currentTime ?? event.timeStamp)
    press.lastMove = { eventTime: event.timeStamp, frameTime }
    motion.v = motion.tracker.get(event.timeStamp)
    motion.sync()
  }

  function beginDrag(event: PointerEvent) {
    try {
      element.setPointerCapture(event.pointerId)
    } catch {
      // The window listeners follow the pointer without a capture.
    }
    element.toggleAttribute('data-dragging', true)
    motion.byHand = true
    motion.setMode('drag')
  }

  function onRelease(event: PointerEvent) {
    if (event.pointerId !== press?.pointerId) return
    const { lastMove, isCatch } = press
    const time = event.timeStamp
    letGo()
    if (lastMove) {
      suppressClicksUntil = time + CLICK_SUPPRESSION_MS
      const isSeamless = time - lastMove.eventTime <= SEAMLESS_RELEASE_MS
      motion.release(motion.tracker.get(time), isSeamless ? lastMove.frameTime : time)
    } else if (isCatch) motion.release(0)
    else onTap(event)
  }

  function onTap(event: PointerEvent) {
    const { loop, min, max, isEnabled, isHorizontal } = motion.options
    const index = nearestRow(element, event, isHorizontal) ?? motion.index
    if (index === motion.index || !(loop || (min <= index && index <= max)) || !isEnabled(index))
      return
    suppressClicksUntil = event.timeStamp + CLICK_SUPPRESSION_MS
    motion.byHand = false
    motion.goTo(index)
  }

  function onCancel() {
    letGo()
    motion.release(0)
  }

  function letGo() {
    press?.listeners.abort()
    press = null
    element.removeAttribute('data-dragging')
  }

  function onClick(event: MouseEvent) {
    if (event.timeStamp >= suppressClicksUntil) return
    event.stopPropagation()
    event.preventDefault()
  }

  element.addEventListener('pointerdown', onPress, { signal })
  // on its way up: a popover around the wheel waits for the click at its target, and else takes a later one for outside
  element.addEventListener('click', onClick, { signal })
  element.addEventListener('dragstart', event => event.preventDefault(), { signal })
  signal.addEventListener('abort', letGo)
}

function nearestRow(element: HTMLElement, event: PointerEvent, isHorizontal: boolean) {
  // those at the back of the drum lie behind the ones that are seen
  const seen = [...element.querySelectorAll<HTMLElement>('[data-detent-index]')].filter(row =>
    row.checkVisibility({ opacityProperty: true }),
  )
  const rows = seen.map(row => {
    const { x, y, width, height } = row.getBoundingClientRect()
    const distance = isHorizontal ? x + width / 2 - event.clientX : y + height / 2 - event.clientY
    return { index: Number(row.dataset.detentIndex), distance: Math.abs(distance) }
  })
  return rows.sort((a, b) => a.distance - b.distance)[0]?.index
}
