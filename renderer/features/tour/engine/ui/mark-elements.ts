/*
 * Puts marker classes on the highlighted element, on its parent and, if the step leaves the page
 * usable, on the body. A mutation observer holds each set of classes in place until the caller's
 * signal is aborted, which also removes them.
 */
import { isCentreElement } from '../find-element'
import { stepOption } from '../options'
import type { WaymarkEngine, WaymarkStep } from '../types'

/** Keeps classes on an element, also when the page renders its list of classes anew. */
export function keepClasses(element: Element, names: readonly string[], signal: AbortSignal): void {
  const add = () => {
    // Adding classes triggers the observer again, even if the list stays the same. Without this
    // check it would never come to rest.
    if (!names.every(name => element.classList.contains(name))) element.classList.add(...names)
  }
  const observer = new MutationObserver(add)
  add()
  observer.observe(element, { attributeFilter: ['class'] })
  signal.addEventListener('abort', () => {
    // Disconnected first, or the observer would put the classes straight back.
    observer.disconnect()
    element.classList.remove(...names)
  })
}

const scrolls = (element: Element) => {
  const { overflowX, overflowY } = getComputedStyle(element)
  return [overflowX, overflowY].some(overflow => overflow === 'auto' || overflow === 'scroll')
}

/** Tells the style sheets which element the step is about, until `signal` is aborted. */
export function markElement(
  { config }: WaymarkEngine,
  step: WaymarkStep,
  element: Element,
  signal: AbortSignal,
): void {
  if (stepOption(config, step, 'allowPageInteraction')) {
    keepClasses(document.body, ['waymark-page-interactive'], signal)
  }
  // The body's class is set before this return, as steps at the centre element need it too.
  if (isCentreElement(element)) return
  const isBlocked = stepOption(config, step, 'disableActiveInteraction') === true
  const blocked = isBlocked ? ['waymark-no-interaction'] : []
  keepClasses(element, ['waymark-active-element', ...blocked], signal)
  const parent = element.parentElement
  if (!parent || parent === document.body) return
  const still = scrolls(parent) ? ['waymark-active-element-parent-no-scroll'] : []
  keepClasses(parent, ['waymark-active-element-parent', ...still], signal)
}
