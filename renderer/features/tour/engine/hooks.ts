import { realElement } from './find-element'
import { stepOption } from './options'
import type { HookContext, WaymarkEngine, WaymarkStep } from './types'

export const hookContext = (
  { config, state, waymark }: WaymarkEngine,
  more: Partial<HookContext> = {},
): HookContext => ({ config, state, waymark, index: state.activeIndex, ...more })

/** False if a hook has changed the step, so that this highlight is cancelled. */
export function beginHighlight(engine: WaymarkEngine, step: WaymarkStep, element: Element) {
  const { state, config } = engine
  const { activation, finished } = state
  if (finished && finished.step !== step) {
    const onDeselected = stepOption(config, finished.step, 'onDeselected')
    onDeselected?.(realElement(finished.element), finished.step, hookContext(engine))
    if (state.activation !== activation) return false
  }
  const context = hookContext(engine, { signal: activation?.controller.signal })
  stepOption(config, step, 'onHighlightStarted')?.(realElement(element), step, context)
  if (state.activation !== activation) return false
  state.previousStep = finished?.step
  state.previousElement = finished?.element ?? element
  state.activeStep = step
  state.activeElement = element
  return true
}

export function endHighlight(engine: WaymarkEngine, step: WaymarkStep) {
  const { state, config } = engine
  const element = state.activeElement
  if (!element) return
  state.finished = { step, element }
  const context = hookContext(engine, { signal: state.activation?.controller.signal })
  stepOption(config, step, 'onHighlighted')?.(realElement(element), step, context)
}

/** Calls the hook that replaces a button's default action. Returns false if there is none. */
export function answerPress(
  engine: WaymarkEngine,
  name: 'onNextClick' | 'onPrevClick' | 'onCloseClick',
): boolean {
  const { activeStep: step, activeElement } = engine.state
  const hook = step?.popover?.[name] ?? engine.config[name]
  if (!hook || !step) return false
  hook(realElement(activeElement), step, hookContext(engine))
  return true
}
