import { isGated, readAction } from '../options'
import type { WaymarkEngine } from '../types'
import { isInReach } from './reach'

const PRESS_STARTS = ['pointerdown', 'mousedown', 'touchstart']
const PRESS_ENDS = ['pointerup', 'mouseup', 'touchend']
const CLICKS = ['click', 'dblclick', 'auxclick', 'contextmenu']

const isOverlay = ({ target }: Event) =>
  target instanceof Element && target.closest('.waymark-overlay') !== null

const stop = (event: Event) => {
  event.preventDefault()
  event.stopImmediatePropagation()
}

/** Keeps presses and clicks away from what the step is not about, until `signal` is aborted. */
export function installPointerGate(engine: WaymarkEngine, signal: AbortSignal): void {
  let beganOnOverlay = false
  let beganInReach = false
  const listen = (types: readonly string[], answer: (event: Event) => void) => {
    for (const type of types) {
      // clicks that the program makes by itself are no reader's
      const answerReader = (event: Event) => event.isTrusted && answer(event)
      window.addEventListener(type, answerReader, { capture: true, passive: false, signal })
    }
  }
  listen(PRESS_STARTS, event => {
    beganOnOverlay = isOverlay(event)
    beganInReach = !beganOnOverlay && isInReach(engine, event)
    if (!beganInReach) stop(event)
  })
  // a text selection may end anywhere, and the field needs that event
  listen(PRESS_ENDS, event => {
    if (!beganInReach) stop(event)
  })
  listen(CLICKS, event => {
    const isOnOverlay = isOverlay(event)
    if (!isOnOverlay && isInReach(engine, event)) return
    stop(event)
    engine.consumed.add(event)
    if (event.type !== 'click') return
    const { activeStep } = engine.state
    const isAsked =
      activeStep && (isGated(activeStep) || readAction(engine.config, activeStep).isStrict)
    if (isAsked) engine.tour.nudge(engine.state.activation?.feedback)
    if (isOnOverlay && beganOnOverlay) engine.tour.clickOverlay()
  })
}
