/*
 * Moves the highlight from one element to the next. `highlightStep` starts a frame loop that
 * blends the overlay's opening between the two places, and shows the popover at once if nothing
 * moves, otherwise after half the time. `state.transition` holds the loop in charge, so an older
 * loop stops at its next frame once another has taken over. A refresh during a transition is only
 * noted in `state.isStale` and made up for at the end.
 */
import { prefersReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { centreElement, findElement } from '../find-element'
import { beginHighlight, endHighlight } from '../hooks'
import { stepOption } from '../options'
import type { StageRect, WaymarkEngine, WaymarkStep } from '../types'
import { announce } from './live-region'
import { markElement } from './mark-elements'
import { drawOverlay, stageOf } from './overlay'
import { placePopover, removePopover, renderPopover } from './popover'
import { bringIntoView } from './visible-rect'

const DEFAULT_DURATION_MS = 400

/** Animates the highlight from the previous element to that of `step`, and then shows its popover. */
export function highlightStep(engine: WaymarkEngine, step: WaymarkStep): void {
  const { state, config } = engine
  const element = findElement(step.element) ?? centreElement()
  announce(engine, '')
  if (!beginHighlight(engine, step, element)) return
  const from = state.previousElement ?? element
  // Read before the first frame, because each drawing overwrites `state.stage`.
  const { stage } = state
  /** The page of the step before may be gone, and its element with it. */
  const stageBefore = () => (stage && !findElement(from) ? stage : stageOf(engine, from))
  const duration =
    config.animate && !prefersReducedMotion() ? config.duration || DEFAULT_DURATION_MS : 0
  // Without a previous element `from` is the element itself, so the first highlight does not move
  // and its popover need not wait.
  const isMoving = duration > 0 && from !== element
  removePopover(engine)
  const start = performance.now()
  const drawFrame = () => {
    if (state.transition !== drawFrame) return
    const elapsed = performance.now() - start
    // `bindHighlight` may exchange the element halfway, and the loop then heads for the new one.
    const target = state.activeElement ?? element
    if (isMoving && elapsed > duration / 2 && !state.popover) renderPopover(engine)
    if (elapsed < duration) {
      drawOverlay(engine, between(stageBefore(), stageOf(engine, target), elapsed / duration))
      requestAnimationFrame(drawFrame)
      return
    }
    drawOverlay(engine, stageOf(engine, target))
    endHighlight(engine, step)
    // If another highlight has begun during `endHighlight`, its transition must not be cleared
    // here.
    if (state.transition !== drawFrame) return
    state.transition = undefined
    // A slow frame can skip the whole second half, in which case the popover has not been rendered
    // yet.
    if (isMoving && !state.popover) renderPopover(engine)
    if (state.isStale) refreshHighlight(engine)
  }
  state.transition = drawFrame
  requestAnimationFrame(drawFrame)

  const scrolling = stepOption(config, step, 'scrollIntoView')
  if (scrolling !== false) bringIntoView(element, config.smoothScroll, scrolling)
  if (!isMoving) renderPopover(engine)
  const signal = state.activation?.controller.signal
  if (signal) markElement(engine, step, element, signal)
}

/** Slow at both ends. */
const ease = (time: number) => (time < 0.5 ? 2 * time ** 2 : 1 - 2 * (1 - time) ** 2)

function between(from: StageRect, to: StageRect, time: number): StageRect {
  // At a quarter of the time the part is 2 * 0.25 ** 2 = 0.125, so an x going from 100 to 300
  // stands at 125.
  const part = ease(time)
  const mix = (key: keyof StageRect) => from[key] + (to[key] - from[key]) * part
  return { x: mix('x'), y: mix('y'), width: mix('width'), height: mix('height') }
}

/** Call when the page has replaced the highlighted element. */
export function bindHighlight(engine: WaymarkEngine, element: Element): void {
  const { state } = engine
  const signal = state.activation?.controller.signal
  if (element !== state.activeElement && state.activeStep && signal) {
    markElement(engine, state.activeStep, element, signal)
  }
  state.activeElement = element
  refreshHighlight(engine)
}

/** Measures the page again and draws everything where it now belongs. */
export function refreshHighlight(engine: WaymarkEngine): void {
  const { state } = engine
  state.isStale = state.transition !== undefined
  // A detached element measures as all zeros, so the last drawing stays until a connected one is
  // bound.
  if (state.isStale || !state.activeElement?.isConnected) return
  drawOverlay(engine, stageOf(engine, state.activeElement))
  placePopover(engine)
}
