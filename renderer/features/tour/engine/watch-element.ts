/*
 * Checks after each change of the page whether the highlighted element is still there. A new
 * element that matches the step takes over at once; if there is none, a timer gives the page time
 * before the removal is reported. `stopTimer` and `isGone` keep one absence from starting several
 * timers or being reported repeatedly, and a return of the element resets both.
 */
import { onPageChange, startTimer } from './document-changes'
import { findElement, isCentreElement } from './find-element'
import { stepOption } from './options'
import type { StepActivation, WaymarkEngine } from './types'

type Answers = {
  /** Moves the highlight to an element that the page has put in the place of the old one. */
  readonly rebind: (element: Element) => void
  readonly onReplaced: (element: Element) => void
  readonly onRemoved: (element: Element) => void
}

/** Follows the highlighted element while pages render anew, until the step is left. */
export function watchElement(
  { config, state }: WaymarkEngine,
  activation: StepActivation,
  { rebind, onReplaced, onRemoved }: Answers,
): void {
  const { step, controller } = activation
  const { signal } = controller
  const patience =
    stepOption(config, step, 'waitForRemovedElement') ??
    stepOption(config, step, 'waitForElement') ??
    0
  let stopTimer: (() => void) | undefined
  let isGone = false

  const keep = (element: Element) => {
    stopTimer?.()
    stopTimer = undefined
    isGone = false
    rebind(element)
  }
  const giveUp = (element: Element) => {
    // The page or the step may have changed while the timer ran, so the conditions are checked
    // again before the removal is reported.
    if (activation.isSettling || activation.isLatched || findElement(step.element)) return
    isGone = true
    onRemoved(element)
  }
  const look = () => {
    const element = state.activeElement
    if (signal.aborted || !element || isCentreElement(element)) return
    if (element.isConnected) {
      // The same element was taken out and put back. It is bound again, but `onReplaced` is kept
      // for a different element.
      if (isGone || stopTimer) keep(element)
      return
    }
    if (activation.isSettling || activation.isLatched) return
    const replacement = findElement(step.element)
    if (replacement) {
      keep(replacement)
      onReplaced(replacement)
    } else if (!isGone && !stopTimer && stepOption(config, step, 'onElementRemoved') !== 'stay') {
      if (patience > 0) stopTimer = startTimer(() => giveUp(element), patience, signal)
      else giveUp(element)
    }
  }
  // Lets other code ask for a check without waiting for the next change of the page.
  activation.recheckElement = look
  onPageChange(look, signal, { childList: true, subtree: true })
}
