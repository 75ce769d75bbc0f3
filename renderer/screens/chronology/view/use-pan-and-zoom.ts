/*
 * Turns wheel, pointer and key input on the timeline into view changes. Each one goes through
 * changeView as a function of the scale at that moment, so quick inputs build on each other. The
 * wheel listener is attached to the viewport by an effect, while the caller spreads the returned
 * handlers on the surface.
 */
import { type KeyboardEvent, type PointerEvent, useEffect, useEffectEvent, useState } from 'react'
import type { TimelineScale } from '../layout/timeline-scale'
import type { ChangeView } from './use-timeline-layout'

export const ZOOM_BUTTON_FACTOR = 1.5
/**
 * Share of the visible width per arrow key: at a width of 1000 px one press pans 200 px.
 */
const KEY_PAN_SHARE = 0.2

/** Wheel, drag and keys. Returns the handlers for the timeline's surface. */
export function usePanAndZoom(
  viewport: HTMLElement | null,
  scale: TimelineScale,
  changeView: ChangeView,
) {
  const [dragStart, setDragStart] = useState<{ x: number; offset: number } | null>(null)

  const onWheel = useEffectEvent((event: WheelEvent, element: HTMLElement) => {
    event.preventDefault()
    const { deltaX, deltaY } = event
    if (event.ctrlKey || event.metaKey) {
      const x = event.clientX - element.getBoundingClientRect().left
      return changeView(now => now.zoomed(deltaY > 0 ? 0.85 : 1.18, x))
    }
    // Content taller than the viewport takes deltaY as vertical scroll and leaves deltaX for
    // panning. With Shift, or when all of it fits, both deltas pan.
    const scrolls = element.scrollHeight > element.clientHeight && !event.shiftKey
    if (scrolls) element.scrollTop += deltaY
    changeView(now => now.panned(scrolls ? deltaX : deltaX + deltaY))
  })
  useEffect(() => {
    if (!viewport) return
    const listener = (event: WheelEvent) => onWheel(event, viewport)
    // In a passive listener preventDefault has no effect, and the browser would scroll or zoom the
    // page as well.
    viewport.addEventListener('wheel', listener, { passive: false })
    return () => viewport.removeEventListener('wheel', listener)
  }, [viewport])

  const handlers = {
    onPointerDown(event: PointerEvent<HTMLElement>) {
      if (event.button !== 0 || event.target !== event.currentTarget) return
      event.currentTarget.setPointerCapture(event.pointerId)
      setDragStart({ x: event.clientX, offset: scale.offset })
    },
    // The target is measured from the start of the drag, so steps cannot drift. Pressed at x 300
    // with offset 500 and now at 260, the target is 540; if the view is at 520, it pans by 20.
    onPointerMove({ clientX }: PointerEvent) {
      if (dragStart)
        changeView(now => now.panned(dragStart.offset - (clientX - dragStart.x) - now.offset))
    },
    onLostPointerCapture: () => setDragStart(null),
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      const next = KEY_VIEWS[event.key]
      const hasModifier = event.ctrlKey || event.metaKey || event.altKey
      // React also bubbles key events here from portals, such as an open popup, whose nodes lie
      // outside the surface in the DOM.
      if (!next || hasModifier || !event.currentTarget.contains(event.target as Node)) return
      event.preventDefault()
      changeView(next)
    },
  }
  return { handlers, isDragging: dragStart !== null }
}

const KEY_VIEWS: Readonly<Record<string, Parameters<ChangeView>[0]>> = {
  ArrowLeft: now => now.panned(-now.width * KEY_PAN_SHARE),
  ArrowRight: now => now.panned(now.width * KEY_PAN_SHARE),
  '+': now => now.zoomed(ZOOM_BUTTON_FACTOR),
  '=': now => now.zoomed(ZOOM_BUTTON_FACTOR),
  '-': now => now.zoomed(1 / ZOOM_BUTTON_FACTOR),
}
