/*
 * Connects a running tour to the page and returns its teardown. Resizing, scrolling, closing
 * dialogs, changed `open` attributes and a position check on each frame all lead to
 * `refreshHighlight`. The listeners share one abort signal, which the teardown fires before it
 * removes the tour's elements.
 */
import { centreElement } from '../find-element'
import type { WaymarkEngine } from '../types'
import { refreshHighlight } from './highlight'
import { listenToKeys } from './keys'
import { removePart } from './layer-host'
import { addLiveRegion } from './live-region'
import { installPointerGate } from './pointer-gate'
import { removePopover } from './popover'
import { listenToPopover } from './popover-presses'
import './waymark.css'

/** Installs what a running tour needs of the page. Returns a function that takes it all away. */
export function mountTour(engine: WaymarkEngine): () => void {
  const { state } = engine
  const controller = new AbortController()
  const { signal } = controller
  const refresh = () => refreshHighlight(engine)
  const region = addLiveRegion()

  installPointerGate(engine, signal)
  listenToPopover(engine, signal)
  listenToKeys(engine, signal)
  window.addEventListener('resize', refresh, { signal })
  // Scrolling in an inner container does not bubble, so it is caught in the capture phase.
  // Scrolling inside the popover does not move the highlighted element and is passed over.
  window.addEventListener(
    'scroll',
    ({ target }) => state.popover?.wrapper.contains(target as Node) || refresh(),
    { capture: true, passive: true, signal },
  )
  document.addEventListener('close', refresh, { capture: true, signal })
  const openings = new MutationObserver(refresh)
  openings.observe(document, { subtree: true, attributeFilter: ['open'] })
  const stopFollowing = followElement(engine, refresh)

  return () => {
    controller.abort()
    openings.disconnect()
    stopFollowing()
    removePopover(engine)
    removePart(state.overlay?.ownerSVGElement ?? undefined)
    region.remove()
    centreElement().remove()
  }
}

/** Keeps the highlight on its element while the layout changes, without a timer. */
function followElement({ state }: WaymarkEngine, refresh: () => void): () => void {
  let seen = ''
  let frame = requestAnimationFrame(function look() {
    const { x, y, width, height } = state.activeElement?.getBoundingClientRect() ?? new DOMRect()
    const place = [x, y, width, height].join()
    // A transition measures the element on its own frames, so a refresh would only mark it as
    // stale.
    if (place !== seen && !state.transition) refresh()
    seen = place
    // Each frame has a new id, and the returned function must cancel the latest.
    frame = requestAnimationFrame(look)
  })
  return () => cancelAnimationFrame(frame)
}
