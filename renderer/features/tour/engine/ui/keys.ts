import type { StepActivation, WaymarkEngine } from '../types'
import { trapTabFocus } from './focus-trap'
import { focusPopover, popoverHolds } from './popover'
import { isInReach } from './reach'

/** The keys of the popover: arrows turn the steps, Escape closes a tour that may be closed. */
export function listenToKeys(engine: WaymarkEngine, signal: AbortSignal): void {
  const { state, config, tour } = engine
  const pressedIn = new Map<string, StepActivation | undefined>()
  const actions: Readonly<Record<string, () => void>> = {
    ArrowRight: tour.pressNext,
    ArrowLeft: () => state.popover?.previousButton.disabled || tour.pressPrevious(),
    Escape: () => config.allowClose && tour.pressClose(),
  }
  const listen = (type: 'keydown' | 'keypress' | 'keyup', answer: (event: KeyboardEvent) => void) =>
    window.addEventListener(type, answer, { capture: true, signal })
  const take = (event: KeyboardEvent) => {
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  /** A key that went down in the step before must not press a button of this one. */
  const takeIfOld = (event: KeyboardEvent) => {
    const isOld = pressedIn.has(event.key) && pressedIn.get(event.key) !== state.activation
    if (isOld && popoverHolds(engine, document.activeElement)) take(event)
    return isOld
  }

  listen('keydown', event => {
    const { key, repeat, ctrlKey, metaKey, altKey } = event
    if (!repeat) pressedIn.set(key, state.activation)
    if (takeIfOld(event)) return
    const hasModifier = ctrlKey || metaKey || altKey
    const isForPopover = !hasModifier && popoverHolds(engine, document.activeElement)
    const action = isForPopover ? actions[key] : undefined
    if (!action) return trapTabFocus(engine, event)
    take(event)
    if (!repeat) action()
  })
  listen('keypress', takeIfOld)
  listen('keyup', event => {
    takeIfOld(event)
    pressedIn.delete(event.key)
  })
  // a page that has just opened takes the focus, and would get keys meant for the tour
  const keepFocus = (event: FocusEvent) => {
    // the next step may be about the field that takes the focus
    if (state.activation?.isAwaited) return
    state.syncAllowedElements?.()
    if (isInReach(engine, event)) return
    state.returnFocus = event.target as Element
    if (state.popover) focusPopover(state.popover)
  }
  window.addEventListener('focusin', keepFocus, { signal })
  window.addEventListener('blur', () => pressedIn.clear(), { signal })
}
