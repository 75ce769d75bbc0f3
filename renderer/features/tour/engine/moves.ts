import { awaitElement } from './await-element'
import { onPageChange, startTimer } from './document-changes'
import { centreElement, findElement } from './find-element'
import { answerPress, hookContext } from './hooks'
import { end } from './lifecycle'
import { isPointerType, listenForAction } from './listen-for-action'
import { doneText, isGated, readAction, stepOption } from './options'
import { type Direction, isPassedOver, neighbourStep, stepsOf } from './steps'
import type { StepActivation, WaymarkEngine, WaymarkStep } from './types'
import { trackAllowedElements } from './ui/allowed-elements'
import { bindHighlight, highlightStep } from './ui/highlight'
import { announce } from './ui/live-region'
import { popoverHolds, removePopover, renderPopover } from './ui/popover'
import { watchElement } from './watch-element'

/** Steps whose action can't happen, because their element takes no clicks. */
const warned = new WeakSet<WaymarkStep>()

/** After this time the reader sees what the tour waits for. */
const LONG_WAIT_MS = 2000

/** With `isPatient` false, it skips a step whose element doesn't exist yet. */
export function goTo(engine: WaymarkEngine, index: number, isPatient = true): void {
  const { config, state } = engine
  const step = stepsOf(engine)[index]
  const direction = state.activeIndex !== undefined && index < state.activeIndex ? -1 : 1
  const patience = (step && stepOption(config, step, 'waitForElement')) ?? 0
  const isMissing = patience > 0 && step?.element !== undefined && !findElement(step.element)
  state.endReason = undefined
  if (stepsOf(engine).length === 0) console.error('No steps to drive through')
  if (!step) end(engine, 'api')
  // only forwards: going back, a missing element won't appear by waiting
  else if (isMissing && isPatient && direction === 1) {
    const awaited = activate(engine, step, true)
    const { signal } = awaited.controller
    awaitElement(awaited, patience, isFound =>
      isFound ? goTo(engine, index) : goPast(engine, index, direction, false),
    )
    onPageChange(() => leaveGoneElement(engine), signal)
    startTimer(engine.tour.offerToPass, LONG_WAIT_MS, signal)
  } else if (isMissing || isPassedOver(engine, step)) goPast(engine, index, direction, isPatient)
  else {
    state.activeIndex = index
    showStep(engine, step)
  }
}

/** Ends the previous step's highlight and popover if its page is unmounted while the next one opens. */
function leaveGoneElement(engine: WaymarkEngine): void {
  const { activeElement } = engine.state
  if (!activeElement || findElement(activeElement)) return
  removePopover(engine)
  bindHighlight(engine, centreElement())
}

/** Passes over a step that can't be shown. Before the first one, the tour stays where it is. */
export function goPast(
  engine: WaymarkEngine,
  index: number,
  direction: Direction,
  isPatient: boolean,
): void {
  const { activeIndex } = engine.state
  if (stepsOf(engine)[index + direction]) goTo(engine, index + direction, isPatient)
  else if (direction === 1) end(engine, 'done')
  else if (activeIndex !== undefined && activeIndex !== index) goTo(engine, activeIndex)
}

export function moveNext(engine: WaymarkEngine): void {
  const { activeIndex } = engine.state
  if (activeIndex === undefined) return
  if (stepsOf(engine)[activeIndex + 1]) goTo(engine, activeIndex + 1)
  else end(engine, 'done')
}

export function movePrevious(engine: WaymarkEngine): void {
  const { activeIndex } = engine.state
  if (activeIndex === undefined) return
  if (stepsOf(engine)[activeIndex - 1]) goTo(engine, activeIndex - 1)
  else end(engine, 'api')
}

/** What follows a completed action, or a press on Next. */
export function finishStep(engine: WaymarkEngine): void {
  if (neighbourStep(engine, 1) < 0) engine.state.endReason = 'done'
  if (!answerPress(engine, 'onNextClick')) moveNext(engine)
}

export function showStep(engine: WaymarkEngine, step: WaymarkStep): void {
  const { state } = engine
  const focused = document.activeElement
  if (focused !== document.body && !popoverHolds(engine, focused)) state.returnFocus = focused
  const activation = activate(engine, step)
  highlightStep(engine, step)
  if (state.activation === activation) arm(engine, activation)
}

function activate(engine: WaymarkEngine, step: WaymarkStep, isAwaited = false): StepActivation {
  const { state } = engine
  state.activation?.controller.abort()
  const activation: StepActivation = {
    step,
    isAwaited,
    controller: new AbortController(),
    isLatched: false,
    isDone: false,
    isSettling: false,
    mayPass: false,
  }
  state.activation = activation
  // before the popover is shown, which would take the focus from a field that the reader types in
  trackAllowedElements(engine, step, activation.controller.signal)
  return activation
}

function arm(engine: WaymarkEngine, activation: StepActivation): void {
  const { config } = engine
  const { step, controller } = activation
  const { signal } = controller
  watchElement(engine, activation, {
    rebind: element => bindHighlight(engine, element),
    onReplaced: element => {
      const context = hookContext(engine, { signal })
      stepOption(config, step, 'onElementReplaced')?.(element, step, context)
    },
    onRemoved: element => {
      const answer = stepOption(config, step, 'onElementRemoved')
      if (typeof answer !== 'function') return moveNext(engine)
      answer(element, step, hookContext(engine, { cause: 'removed' }))
    },
  })
  const { types } = readAction(config, step)
  if (types.length === 0) return
  warnIfBlocked(engine, step, types)
  listenForAction(engine, activation, () => completeStep(engine, activation))
}

function warnIfBlocked(
  { config, state }: WaymarkEngine,
  step: WaymarkStep,
  types: readonly string[],
): void {
  const isBlocked = stepOption(config, step, 'disableActiveInteraction') === true
  if (!isBlocked || !types.every(isPointerType) || warned.has(step)) return
  warned.add(step)
  const subject =
    state.activeIndex === undefined ? 'The highlight' : `Step ${state.activeIndex + 1}`
  console.warn(
    `[waymark] ${subject} can't complete: disableActiveInteraction blocks its advanceOn events.`,
  )
}

/** The step's action has happened: the tour goes on, at once or after the step's delay. */
export function completeStep(engine: WaymarkEngine, activation: StepActivation) {
  const { state, config } = engine
  if (state.activation !== activation || activation.isLatched) return
  const { step, controller } = activation
  const finish = () => {
    if (state.activation !== activation) return
    finishStep(engine)
    activation.isLatched = false
    if (state.activation === activation) activation.recheckElement?.()
  }
  activation.isLatched = true
  const delay = stepOption(config, step, 'advanceDelay') ?? 0
  if (delay <= 0) return finish()
  activation.isDone = true
  renderPopover(engine)
  if (isGated(step)) announce(engine, doneText(config, step.popover))
  startTimer(finish, delay, controller.signal)
}
