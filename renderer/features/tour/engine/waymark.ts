/*
 * Builds a tour around one shared `engine`, which holds the config and the state, and returns
 * controls that all work on it. Starting calls such as `drive` run `begin` before they choose a
 * step. Getters read the engine when they are called, so their answers follow the tour as it
 * moves.
 */
import { begin, end, tearDown } from './lifecycle'
import { completeStep, goTo, moveNext, movePrevious, showStep } from './moves'
import { applyConfig } from './options'
import { makeControls } from './presses'
import { neighbourStep, stepsOf } from './steps'
import type { Waymark, WaymarkConfig, WaymarkEngine } from './types'
import { refreshHighlight } from './ui/highlight'
import { renderPopover } from './ui/popover'

/** A guided tour: shows one element after the other, and what to do with it. */
export function waymark(options: WaymarkConfig = {}): Waymark {
  const engine: WaymarkEngine = {
    config: applyConfig(options),
    state: {},
    consumed: new WeakSet(),
    // both need the engine itself
    tour: undefined as never,
    waymark: undefined as never,
  }
  // `Object.assign` fills in the same object that both makers were given, so their functions find
  // `tour` and `waymark` once they are called. Neither maker may use these fields while it is
  // still building.
  return Object.assign(engine, { tour: makeControls(engine), waymark: makeWaymark(engine) }).waymark
}

const makeWaymark = (engine: WaymarkEngine): Waymark => ({
  isActive: () => Boolean(engine.state.isInitialized),
  refresh: () => refreshHighlight(engine),
  drive: (index = 0) => {
    begin(engine)
    goTo(engine, index)
  },
  moveNext: () => moveNext(engine),
  movePrevious: () => movePrevious(engine),
  moveTo: index => {
    // An index without a step, such as -1 or one past the end, ends the tour instead of starting
    // it.
    if (!stepsOf(engine)[index]) return end(engine, 'api')
    begin(engine)
    goTo(engine, index)
  },
  highlight: step => {
    begin(engine)
    engine.state.endReason = undefined
    // A single highlighted step has no place among the configured ones, so an index left from an
    // earlier step must go.
    engine.state.activeIndex = undefined
    showStep(engine, step)
  },
  setConfig: options => {
    engine.config = applyConfig(options)
  },
  setSteps: steps => {
    // The running tour is taken down while the old steps are still in the config.
    tearDown(engine)
    engine.config = applyConfig({ ...engine.config, steps })
  },
  getConfig: () => engine.config,
  getState: () => engine.state,
  getActiveIndex: () => engine.state.activeIndex,
  getActiveStep: () => engine.state.activeStep,
  getActiveElement: () => engine.state.activeElement,
  getPreviousStep: () => engine.state.previousStep,
  getPreviousElement: () => engine.state.previousElement,
  isFirstStep: () => neighbourStep(engine, -1) < 0,
  isLastStep: () => neighbourStep(engine, 1) < 0,
  hasNextStep: () => neighbourStep(engine, 1) >= 0,
  hasPreviousStep: () => neighbourStep(engine, -1) >= 0,
  // Without a next step the index is negative, and the lookup gives undefined.
  getNextStep: () => stepsOf(engine)[neighbourStep(engine, 1)],
  updatePopover: patch => {
    const { activation } = engine.state
    if (!activation) return
    // Patches add up: `title` and then `description` leaves both in force. A missing patch drops
    // all earlier ones.
    activation.popoverPatch = patch && { ...activation.popoverPatch, ...patch }
    renderPopover(engine)
  },
  advance: () => {
    const { activation } = engine.state
    if (activation && !activation.isAwaited) completeStep(engine, activation)
  },
  nudge: message => engine.tour.nudge(message),
  destroy: () => end(engine, 'api', false),
})
