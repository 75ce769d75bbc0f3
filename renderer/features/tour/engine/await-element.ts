import { onPageChange, startTimer } from './document-changes'
import { findElement } from './find-element'
import type { StepActivation } from './types'

/** Tells once whether the step's element has appeared within `timeout` milliseconds. */
export function awaitElement(
  { step, controller: { signal } }: StepActivation,
  timeout: number,
  settle: (isFound: boolean) => void,
): void {
  const wait = new AbortController()
  signal.addEventListener('abort', () => wait.abort())
  const end = (isFound: boolean) => {
    wait.abort()
    settle(isFound)
  }
  onPageChange(() => findElement(step.element) && end(true), wait.signal)
  startTimer(() => end(findElement(step.element) !== null), timeout, wait.signal)
}
