import { awaitElement } from './await-element'
import { startTimer } from './document-changes'
import { findElement, realElement } from './find-element'
import { hookContext } from './hooks'
import { isPointerType, listenForAction } from './listen-for-action'
import { applyConfig, doneText, isGated, readAction, stepOption } from './options'
import type {
  EndReason,
  Hook,
  HookContext,
  StepActivation,
  StepPopover,
  TourControls,
  Waymark,
  WaymarkConfig,
  WaymarkEngine,
  WaymarkStep,
} from './types'
import { trackAllowedElements } from './ui/allowed-elements'
import { bindHighlight, highlightStep, refreshHighlight } from './ui/highlight'
import { announce } from './ui/live-region'
import { mountTour } from './ui/mount'
import { drawAttention, popoverHolds, renderPopover } from './ui/popover'
import { watchElement } from './watch-element'

type Direction = 1 | -1

/** The one tour that runs in the page, and how to end it. */
let running: { readonly engine: WaymarkEngine; readonly end: () => void } | undefined

/** Steps whose action can't happen, because the element takes no clicks. */
const warned = new WeakSet<WaymarkStep>()

/** A guided tour: shows one element after the other, and what to do with it. */
export function waymark(options: WaymarkConfig = {}): Waymark {
  let unmount = () => {}

  const contextOf = (more?: Partial<HookContext>) => hookContext(engine, more)
  const isCurrent = (activation: StepActivation) => engine.state.activation === activation
  const steps = () => engine.config.steps ?? []
  const isPassedOver = (step: WaymarkStep) =>
    Boolean(engine.config.skipMissingElement && step.element) &&
    !stepOption(engine.config, step, 'waitForElement') &&
    !findElement(step.element)

  /** The index of the first step that would be shown from there on; -1 without one. */
  const findStep = (from: number, direction: Direction) => {
    for (let index = from; steps()[index]; index += direction) {
      if (!isPassedOver(steps()[index]!)) return index
    }
    return -1
  }
  const neighbour = (direction: Direction) => {
    const { activeIndex } = engine.state
    return activeIndex === undefined ? -1 : findStep(activeIndex + direction, direction)
  }

  // ---------- moving ----------

  function initialize() {
    if (engine.state.isInitialized) return
    if (running && running.engine !== engine) running.end()
    running = { engine, end: () => end('replaced', false) }
    engine.state.isInitialized = true
    unmount = mountTour(engine)
  }

  function activate(step: WaymarkStep, isAwaited = false): StepActivation {
    engine.state.activation?.controller.abort()
    const activation: StepActivation = {
      step,
      isAwaited,
      controller: new AbortController(),
      isLatched: false,
      isDone: false,
      isSettling: false,
      mayPass: false,
    }
    engine.state.activation = activation
    return activation
  }

  /** Without patience it passes over a step whose element is not there yet. */
  function goTo(index: number, isPatient = true) {
    const { config, state } = engine
    state.endReason = undefined
    if (steps().length === 0) {
      console.error('No steps to drive through')
      return end('api')
    }
    const step = steps()[index]
    if (!step) return end('api')
    const direction = state.activeIndex !== undefined && index < state.activeIndex ? -1 : 1
    const patience = stepOption(config, step, 'waitForElement') ?? 0
    const isAwaited = patience > 0 && step.element !== undefined && !findElement(step.element)
    if (isAwaited && isPatient) {
      const wait = activate(step, true)
      return awaitElement(wait, patience, isFound =>
        isFound ? goTo(index) : goOn(index, direction, false),
      )
    }
    if (isAwaited || isPassedOver(step)) return goOn(index, direction, isPatient)
    state.activeIndex = index
    show(step)
  }

  /** Passes over a step that can't be shown. Before the first one, the tour stays where it is. */
  function goOn(from: number, direction: Direction, isPatient: boolean) {
    const { activeIndex } = engine.state
    if (steps()[from + direction]) goTo(from + direction, isPatient)
    else if (direction === 1) end('done')
    else if (activeIndex !== undefined && activeIndex !== from) goTo(activeIndex)
  }

  function show(step: WaymarkStep) {
    const focused = document.activeElement
    if (focused !== document.body && !popoverHolds(engine, focused)) {
      engine.state.returnFocus = focused
    }
    const activation = activate(step)
    highlightStep(engine, step)
    if (isCurrent(activation)) arm(activation)
  }

  function arm(activation: StepActivation) {
    const { step, controller: abort } = activation
    trackAllowedElements(engine, step, abort.signal)
    watchElement(engine, activation, {
      rebind: element => bindHighlight(engine, element),
      onReplaced: element =>
        stepOption(engine.config, step, 'onElementReplaced')?.(
          element,
          step,
          contextOf({ signal: abort.signal }),
        ),
      onRemoved: element => {
        const answer = stepOption(engine.config, step, 'onElementRemoved')
        if (typeof answer === 'function') answer(element, step, contextOf({ cause: 'removed' }))
        else moveNext()
      },
    })
    const { types } = readAction(engine.config, step)
    if (types.length === 0) return
    warnIfBlocked(step, types)
    listenForAction(engine, activation, () => complete(activation))
  }

  function warnIfBlocked(step: WaymarkStep, types: readonly string[]) {
    const isBlocked = stepOption(engine.config, step, 'disableActiveInteraction') === true
    if (!isBlocked || !types.every(isPointerType) || warned.has(step)) return
    warned.add(step)
    const { activeIndex } = engine.state
    const subject = activeIndex === undefined ? 'The highlight' : `Step ${activeIndex + 1}`
    console.warn(
      `[waymark] ${subject} can't complete: disableActiveInteraction blocks its advanceOn events.`,
    )
  }

  function complete(activation: StepActivation) {
    if (!isCurrent(activation) || activation.isLatched) return
    const { step, controller: abort } = activation
    const finish = () => {
      if (!isCurrent(activation)) return
      next()
      activation.isLatched = false
      if (isCurrent(activation)) activation.recheckElement?.()
    }
    activation.isLatched = true
    const delay = stepOption(engine.config, step, 'advanceDelay') ?? 0
    if (delay <= 0) return finish()
    activation.isDone = true
    renderPopover(engine)
    if (isGated(step)) announce(engine, doneText(engine.config, step.popover))
    startTimer(finish, delay, abort.signal)
  }

  function moveNext() {
    const { activeIndex } = engine.state
    if (activeIndex === undefined) return
    if (steps()[activeIndex + 1]) goTo(activeIndex + 1)
    else end('done')
  }
  function movePrevious() {
    const { activeIndex } = engine.state
    if (activeIndex === undefined) return
    if (steps()[activeIndex - 1]) goTo(activeIndex - 1)
    else end('api')
  }

  // ---------- what the reader presses ----------

  /** Calls a hook that takes the place of a move. False without one. */
  function answerPress(name: 'onNextClick' | 'onPrevClick' | 'onCloseClick') {
    const { activeStep, activeElement, activation } = engine.state
    const step = activeStep ?? activation?.step
    const hook: Hook | undefined = step?.popover?.[name] ?? engine.config[name]
    if (!hook || !step) return false
    hook(realElement(activeElement), step, contextOf())
    return true
  }
  function next() {
    if (neighbour(1) < 0) engine.state.endReason = 'done'
    if (!answerPress('onNextClick')) moveNext()
  }
  /** A step that waits for an action can be left without it, but not by mistake. */
  function pressNext() {
    const { activation, activeStep, activeIndex } = engine.state
    if (!activation || !activeStep) return
    if (activation.isAwaited) return goOn(steps().indexOf(activation.step), 1, false)
    if (isGated(activeStep) && !activation.isDone && !activation.mayPass) {
      activation.mayPass = true
      const { skipHint = 'Press Next again to skip this step.' } = engine.config
      return nudge(activeStep.popover?.skipHint ?? skipHint)
    }
    // what an action left out would have made is nothing to wait for
    if (isGated(activeStep) && activation.mayPass && activeIndex !== undefined) {
      return goOn(activeIndex, 1, false)
    }
    next()
  }
  function pressClose() {
    engine.state.endReason = 'close'
    if (!answerPress('onCloseClick')) end('close')
  }
  function clickOverlay() {
    const { overlayClickBehavior: behavior, allowClose } = engine.config
    const { finished, activeStep, activation, transition } = engine.state
    if (typeof behavior === 'function') {
      const step = activation?.step ?? finished?.step ?? activeStep
      engine.state.endReason = 'overlay'
      if (step) behavior(finished?.element, step, contextOf())
      return
    }
    if (transition) return
    if (behavior === 'close' && allowClose) end('overlay')
    if (behavior === 'nextStep') pressNext()
  }
  function nudge(message?: string | StepPopover) {
    const { activation } = engine.state
    if (!activation) return
    const feedback = typeof message === 'string' ? message : undefined
    const isNew = feedback !== activation.feedback
    activation.feedback = feedback
    if (typeof message === 'object') activation.popoverPatch = message
    if (isNew || typeof message === 'object') renderPopover(engine)
    if (isNew && feedback) announce(engine, feedback)
    drawAttention(engine)
  }

  // ---------- the end ----------

  function end(asked: EndReason, asksFirst = true) {
    const { state, config } = engine
    if (!state.isInitialized) return
    const reason = asked === 'api' ? (state.endReason ?? 'api') : asked
    const { finished, activeStep, activeElement, activation, returnFocus } = state
    const awaited = activation?.isAwaited ? activation.step : undefined
    const element = realElement(finished?.element ?? activeElement)
    const step = finished?.step ?? awaited ?? activeStep ?? activation?.step
    if (asksFirst && config.onDestroyStarted && step) {
      state.endReason = reason
      return config.onDestroyStarted(element, awaited ?? step, contextOf({ reason }))
    }
    const focused = document.activeElement
    const isFocusFree = !focused || focused === document.body || popoverHolds(engine, focused)
    const context = contextOf({ reason })
    if (running?.engine === engine) running = undefined
    activation?.controller.abort()
    unmount()
    engine.state = {}
    if (step) {
      if (finished) stepOption(config, finished.step, 'onDeselected')?.(element, step, context)
      config.onDestroyed?.(element, step, context)
    }
    if (isFocusFree && returnFocus instanceof HTMLElement) returnFocus.focus()
  }

  const tour: TourControls = {
    next,
    pressNext,
    pressPrevious: () => void (answerPress('onPrevClick') || movePrevious()),
    pressClose,
    clickOverlay,
    nudge,
  }
  const controller: Waymark = {
    isActive: () => Boolean(engine.state.isInitialized),
    refresh: () => refreshHighlight(engine),
    drive: (index = 0) => {
      initialize()
      goTo(index)
    },
    moveNext,
    movePrevious,
    moveTo: index => {
      if (!steps()[index]) return end('api')
      initialize()
      goTo(index)
    },
    highlight: step => {
      initialize()
      engine.state.endReason = undefined
      engine.state.activeIndex = undefined
      show(step)
    },
    setConfig: changed => {
      engine.config = applyConfig(changed)
    },
    setSteps: changed => {
      if (engine.state.isInitialized) {
        engine.state.activation?.controller.abort()
        if (running?.engine === engine) running = undefined
        unmount()
      }
      engine.state = {}
      engine.config = applyConfig({ ...engine.config, steps: changed })
    },
    getConfig: () => engine.config,
    getState: () => engine.state,
    getActiveIndex: () => engine.state.activeIndex,
    getActiveStep: () => engine.state.activeStep,
    getActiveElement: () => engine.state.activeElement,
    getPreviousStep: () => engine.state.previousStep,
    getPreviousElement: () => engine.state.previousElement,
    isFirstStep: () => neighbour(-1) < 0,
    isLastStep: () => neighbour(1) < 0,
    hasNextStep: () => neighbour(1) >= 0,
    hasPreviousStep: () => neighbour(-1) >= 0,
    getNextStep: () => steps()[neighbour(1)],
    updatePopover: patch => {
      const { activation } = engine.state
      if (!activation) return
      activation.popoverPatch = patch && { ...activation.popoverPatch, ...patch }
      renderPopover(engine)
    },
    advance: () => {
      const { activation } = engine.state
      if (activation && !activation.isAwaited) complete(activation)
    },
    nudge,
    destroy: () => end('api', false),
  }
  const engine: WaymarkEngine = {
    config: applyConfig(options),
    state: {},
    waymark: controller,
    tour,
    consumed: new WeakSet(),
  }
  return controller
}
