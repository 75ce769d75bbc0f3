import { answerPress, hookContext } from './hooks'
import { end } from './lifecycle'
import { finishStep, goPast, movePrevious } from './moves'
import { isGated } from './options'
import { stepsOf } from './steps'
import type { StepPopover, TourControls, WaymarkEngine } from './types'
import { announce } from './ui/live-region'
import { drawAttention, renderPopover } from './ui/popover'

const HINTS = {
  skipHint: 'Press Next again to skip this step.',
  waitHint: 'The next step is not there yet. Press Next to go on without it.',
}

/** What the popover's buttons, the keys and the overlay do. */
export const makeControls = (engine: WaymarkEngine): TourControls => ({
  pressNext: () => pressNext(engine),
  pressPrevious: () => {
    if (!answerPress(engine, 'onPrevClick')) movePrevious(engine)
  },
  pressClose: () => {
    engine.state.endReason = 'close'
    if (!answerPress(engine, 'onCloseClick')) end(engine, 'close')
  },
  clickOverlay: () => clickOverlay(engine),
  nudge: message => nudge(engine, message),
  offerToPass: () => offerToPass(engine),
})

/** A step that waits for an action or an element can be skipped, but only by a second press. */
function pressNext(engine: WaymarkEngine) {
  const { activation, activeStep, activeIndex } = engine.state
  if (!activation || !activeStep) return
  const { isAwaited, isDone, mayPass, step } = activation
  const index = isAwaited ? stepsOf(engine).indexOf(step) : activeIndex
  const isWaiting = isAwaited || (isGated(activeStep) && !isDone)
  if (!isWaiting || index === undefined) finishStep(engine)
  else if (!mayPass) offerToPass(engine)
  // no waiting: the next step's element may only exist after the skipped action
  else goPast(engine, index, 1, false)
}

function offerToPass(engine: WaymarkEngine) {
  const { activation, activeStep } = engine.state
  if (!activation || !activeStep || activation.mayPass) return
  activation.mayPass = true
  const hint = activation.isAwaited ? 'waitHint' : 'skipHint'
  nudge(engine, activeStep.popover?.[hint] ?? engine.config[hint] ?? HINTS[hint])
}

function clickOverlay(engine: WaymarkEngine): void {
  const { config, state } = engine
  const { overlayClickBehavior: behavior, allowClose } = config
  const { finished, activeStep, activation } = state
  if (typeof behavior === 'function') {
    const step = activation?.isAwaited ? activation.step : (finished?.step ?? activeStep)
    state.endReason = 'overlay'
    if (step) behavior(finished?.element, step, hookContext(engine))
    return
  }
  if (state.transition) return
  if (behavior === 'close' && allowClose) end(engine, 'overlay')
  if (behavior === 'nextStep') pressNext(engine)
}

function nudge(engine: WaymarkEngine, message?: string | StepPopover): void {
  const { activation } = engine.state
  if (!activation) return
  const feedback = typeof message === 'string' ? message : undefined
  const isNew = feedback !== activation.feedback
  activation.feedback = feedback
  if (typeof message === 'object') {
    activation.popoverPatch = { ...activation.popoverPatch, ...message }
  }
  if (isNew || typeof message === 'object') renderPopover(engine)
  if (isNew && feedback) announce(engine, feedback)
  drawAttention(engine)
}
