/*
 * Routes one element's pointer and wheel events to the map. A press picks a starter by its button,
 * and the gesture that this returns gets the later moves of that pointer and one release, after
 * which the document's gesture is ended. Moves also refresh the hover marks, with or without a
 * gesture. The wheel changes the view directly. Stopping removes the listeners, finishes a gesture
 * that is still running and flushes the autosave.
 */
import { registerEditorSaveFlush } from '@pages/foundation/saves/wait-for-saves'
import { clamp } from '@shared/utils/clamp'
import type { Point } from '../geometry/points'
import { toMap, zoomedAt } from '../geometry/view'
import { regionAtPoint } from '../state/regions'
import { handleLeftPress } from './gestures/left-press'
import { pan } from './gestures/pan'
import { handleRightPress } from './gestures/right-press'
import { type Gesture, isOnMap, type Pointer, type Surface } from './surface'

const MIDDLE_BUTTON = 1
const RIGHT_BUTTON = 2
const ZOOM_PER_WHEEL_PIXEL = 0.0015

/** Turns the element's pointer events into gestures, one at a time. Returns a function that stops it. */
export function listenForPointer(element: HTMLElement, surface: Surface): () => void {
  const { document } = surface
  // While this is set, further presses are ignored, so two fingers cannot run two gestures. `last`
  // is kept for the release.
  let active: { readonly id: number; readonly gesture: Gesture; last: Pointer } | undefined

  const screenOf = ({ clientX, clientY }: MouseEvent) => {
    const { left, top } = element.getBoundingClientRect()
    return { x: clientX - left, y: clientY - top }
  }
  const pointerOf = (event: PointerEvent): Pointer => {
    const screen = screenOf(event)
    // Only a pen that reports a pressure above zero passes it on; a mouse, a finger or a pen at 0
    // counts as 1.
    return {
      client: { x: event.clientX, y: event.clientY },
      screen,
      map: toMap(screen, document.map.view),
      pressure: event.pointerType === 'pen' && event.pressure > 0 ? event.pressure : 1,
    }
  }

  const press = (event: PointerEvent) => {
    if (active || event.button > RIGHT_BUTTON) return
    // A field beside the map stores its value when it is left: by the browser only after this event.
    element.focus({ preventScroll: true, focusVisible: false })
    // Follows the focus change, so that a value stored by the field being left is not joined to
    // the new gesture's edits.
    document.endGesture()
    const pointer = pointerOf(event)
    const gesture = startOf(event)(surface, pointer)
    // Without a gesture there is nothing to track: the pointer is not captured and its moves only
    // hover.
    if (!gesture) return
    active = { id: event.pointerId, gesture, last: pointer }
    element.setPointerCapture(event.pointerId)
  }
  const move = (event: PointerEvent) => {
    const pointer = pointerOf(event)
    hover(surface, pointer.map)
    // With no gesture, or for another pointer, the hover above is all that a move does.
    if (active?.id !== event.pointerId) return
    active.last = pointer
    active.gesture.move?.(pointer)
  }
  // At the last move: a cancelled pointer has no position.
  const finish = () => {
    const ended = active
    // Cleared before the release runs: `pointerup` is followed by `lostpointercapture`, and that
    // second call must find nothing to finish.
    active = undefined
    ended?.gesture.release?.(ended.last)
    if (ended) document.endGesture()
  }
  const release = ({ pointerId }: PointerEvent) => active?.id === pointerId && finish()
  const zoom = (event: WheelEvent) => {
    event.preventDefault()
    // The exponential makes equal turns cancel out: 100 pixels up give a factor of about 1.16, and
    // 100 down its inverse. The clamp limits one event to about 1.35.
    const factor = Math.exp(-clamp(event.deltaY, -200, 200) * ZOOM_PER_WHEEL_PIXEL)
    document.setPreferences({ view: zoomedAt(document.map.view, screenOf(event), factor) })
  }

  const listening = new AbortController()
  const options = { signal: listening.signal, passive: false }
  element.addEventListener('pointerdown', press, options)
  element.addEventListener('pointermove', move, options)
  element.addEventListener('pointerleave', () => hover(surface, null), options)
  for (const name of ['pointerup', 'pointercancel', 'lostpointercapture'] as const) {
    element.addEventListener(name, release, options)
  }
  element.addEventListener('wheel', zoom, options)
  // After "Select all" a press would drag the selection, and end the stroke.
  for (const name of ['contextmenu', 'dragstart'] as const) {
    element.addEventListener(name, event => event.preventDefault(), options)
  }
  // The window may close, or the tab change, while the brush is still down.
  const saveGesture = () => {
    // Has to precede the flush, so that edits made by the release are part of what is saved.
    finish()
    return document.autosave.flush()
  }
  const unregister = registerEditorSaveFlush(document.autosave.key, saveGesture)
  return () => {
    listening.abort()
    unregister()
    void saveGesture()
  }
}

function startOf({ button, altKey }: PointerEvent) {
  if (button === RIGHT_BUTTON) return handleRightPress
  // The right button was ruled out above, so Alt turns a left press into a pan but leaves a right
  // press alone.
  return button === MIDDLE_BUTTON || altKey ? pan : handleLeftPress
}

function hover(surface: Surface, pointer: Point | null): void {
  const { document, tools, marks } = surface
  const point = pointer && isOnMap(surface, pointer) ? pointer : null
  const { selectedTool, roadDraft, regionDraftPoints, isRegionPending } = tools.get()
  const isDrafting = roadDraft || (regionDraftPoints.length > 0 && !isRegionPending)
  const draftPoint = isDrafting && selectedTool !== 'pan' ? point : null
  const hoveredRegionId = (point && regionAtPoint(document.map.layers.regions, point)?.id) ?? null
  const shown = marks.get()
  // Points are compared by identity. While drafting, each move on the map brings a new point and
  // updates the marks; otherwise both are null and only a change of region does.
  if (draftPoint === shown.draftPoint && hoveredRegionId === shown.hoveredRegionId) return
  marks.set({ draftPoint, hoveredRegionId })
}
