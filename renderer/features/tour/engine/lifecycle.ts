import { realElement } from './find-element'
import { hookContext } from './hooks'
import { stepOption } from './options'
import type { EndReason, WaymarkEngine } from './types'
import { mountTour } from './ui/mount'
import { popoverHolds } from './ui/popover'

/** The one tour that runs in the page. */
let running: WaymarkEngine | undefined

export function begin(engine: WaymarkEngine): void {
  if (engine.state.isInitialized) return
  if (running) end(running, 'replaced', false)
  running = engine
  engine.state.isInitialized = true
  engine.state.unmount = mountTour(engine)
}

/** Takes the tour off the page without telling anybody. */
export function tearDown(engine: WaymarkEngine): void {
  if (running === engine) running = undefined
  engine.state.activation?.controller.abort()
  engine.state.unmount?.()
  engine.state = {}
}

/** Ends the tour, unless `onDestroyStarted` is there to decide about it. */
export function end(engine: WaymarkEngine, asked: EndReason, asksFirst = true) {
  const { state, config } = engine
  if (!state.isInitialized) return
  const reason = asked === 'api' ? (state.endReason ?? 'api') : asked
  const { finished, activation, returnFocus } = state
  const awaited = activation?.isAwaited ? activation.step : undefined
  const element = realElement(finished?.element ?? state.activeElement)
  const step = finished?.step ?? awaited ?? state.activeStep ?? activation?.step
  const context = hookContext(engine, { reason })
  if (asksFirst && config.onDestroyStarted && step) {
    state.endReason = reason
    return config.onDestroyStarted(element, awaited ?? step, context)
  }
  const focused = document.activeElement
  const isFocusFree = !focused || focused === document.body || popoverHolds(engine, focused)
  tearDown(engine)
  if (finished) stepOption(config, finished.step, 'onDeselected')?.(element, finished.step, context)
  if (step) config.onDestroyed?.(element, step, context)
  if (isFocusFree && returnFocus instanceof HTMLElement) returnFocus.focus()
}
