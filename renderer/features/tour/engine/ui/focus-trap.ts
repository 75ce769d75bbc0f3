/*
 * Keeps Tab among the popover, the highlighted element and the allowed elements, unless the step
 * leaves the whole page usable. The candidates are collected anew at each press, so changes in the
 * page count at once.
 */
import { stepOption } from '../options'
import type { WaymarkEngine } from '../types'

const FOCUSABLE = [
  'a[href]',
  'area[href]',
  'button:not([disabled])',
  'input:not([disabled]):not([type="hidden"])',
  'select:not([disabled])',
  'textarea:not([disabled])',
  'summary',
  'audio[controls]',
  'video[controls]',
  '[contenteditable]:not([contenteditable="false"])',
  '[tabindex]:not([tabindex="-1"]):not([disabled])',
].join()

const isUsable = (element: Element): element is HTMLElement =>
  element instanceof HTMLElement &&
  element.matches(FOCUSABLE) &&
  element.getClientRects().length > 0 &&
  getComputedStyle(element).pointerEvents !== 'none'

/** The element itself, if it takes the focus, and all in it that does. */
export const focusableIn = (element: Element) =>
  [element, ...element.querySelectorAll(FOCUSABLE)].filter(isUsable)

/** Tab goes around through the popover and what the step leaves usable. */
export function trapTabFocus({ config, state }: WaymarkEngine, event: KeyboardEvent): void {
  const { popover, activeStep, activeElement, allowedElements = [] } = state
  if (event.key !== 'Tab' || !popover || !activeStep) return
  if (stepOption(config, activeStep, 'allowPageInteraction')) return
  const places = [popover.wrapper, activeElement, ...allowedElements].filter(place => !!place)
  // Allowed elements may overlap the highlighted one. The set keeps the first of each duplicate,
  // so the popover's controls come first.
  const candidates = [...new Set(places.flatMap(focusableIn))]
  const at = candidates.indexOf(document.activeElement as HTMLElement)
  // With three candidates, Tab on the last gives 3 % 3 = 0, and Shift+Tab on the first gives -1,
  // which `at()` reads as the last.
  const beyond = event.shiftKey ? (at < 0 ? -1 : at - 1) : at + 1
  event.preventDefault()
  candidates.at(beyond % candidates.length)?.focus()
}
