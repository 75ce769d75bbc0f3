/*
 * Turns key presses on the element into moves of the wheel. The keydown handler looks up an action
 * first and cancels the browser's default only when there is one, so other keys keep their effect.
 * Arrows pass through the acceleration for held keys, pages step directly, and Home, End and typed
 * text scroll to an index. The held key and the typed text are kept per call, and both are judged
 * by event timestamps.
 */
import { modulo } from '@shared/utils/modulo'
import type { DetentMotion } from './detent-motion'
import type { KeySchedule } from './engine-options'
import { startsInField } from './pointer-input'

const TYPE_AHEAD_PAUSE_MS = 700
/**
 * Below the first threshold no pair matches and the rate falls back to 1 step per repeat.
 */
const KEY_SCHEDULE: KeySchedule = [
  [800, 1.5],
  [1600, 3],
  [3000, 6],
]

/** Arrows, pages, Home, End and type-ahead, until `signal` aborts. */
export function listenToKeys(element: HTMLElement, motion: DetentMotion, signal: AbortSignal) {
  let held: { readonly key: string; readonly since: number; fraction: number } | null = null
  let typed = { text: '', time: 0 }

  function actionFor(event: KeyboardEvent): (() => void) | undefined {
    const { isHorizontal, direction, visibleCount, loop, min, max, count, getLabel } =
      motion.options
    const page = Math.max(1, visibleCount - 1)
    const actions: Record<string, () => void> = {
      ArrowDown: () => stepAccelerated(event, 1),
      ArrowUp: () => stepAccelerated(event, -1),
      ...(isHorizontal && {
        ArrowRight: () => stepAccelerated(event, direction),
        ArrowLeft: () => stepAccelerated(event, -direction),
      }),
      PageDown: () => motion.step(page),
      PageUp: () => motion.step(-page),
      // Home searches forwards and End backwards, so a disabled detent at either end yields to the
      // nearest enabled one further in.
      Home: () => motion.scrollTo(loop ? 0 : min, true, 1),
      End: () => motion.scrollTo(loop ? count - 1 : max, true, -1),
    }
    const isTyping = event.key.length === 1 && getLabel && count > 0 && event.target === element
    return isTyping ? () => typeAhead(event, getLabel) : actions[event.key]
  }

  function stepAccelerated(event: KeyboardEvent, sign: number) {
    const { keyAcceleration = true, itemSize } = motion.options
    // A first press, a different key or switched-off acceleration takes exactly one step and
    // restarts the hold time.
    if (!keyAcceleration || !event.repeat || held?.key !== event.key) {
      held = { key: event.key, since: event.timeStamp, fraction: 0 }
      return motion.step(sign)
    }
    const heldMs = event.timeStamp - held.since
    const schedule = keyAcceleration === true ? KEY_SCHEDULE : keyAcceleration
    const rate = schedule.toSorted((a, b) => b[0] - a[0]).find(([from]) => from <= heldMs)?.[1] ?? 1
    const steps = Math.floor(held.fraction + rate)
    // The remainder carries over to the next repeat: at a rate of 1.5 the steps alternate between
    // 1 and 2.
    held.fraction += rate - steps
    // The target must not run far ahead of what is shown, or the wheel spins on after the key is up.
    if (Math.abs(motion.heading - motion.x / itemSize) < 2 + 2 * rate) motion.step(sign * steps)
  }

  function typeAhead({ key, timeStamp }: KeyboardEvent, getLabel: (index: number) => string) {
    const { count, isEnabled } = motion.options
    const earlier = timeStamp - typed.time > TYPE_AHEAD_PAUSE_MS ? '' : typed.text
    typed = { text: earlier + key.toLowerCase(), time: timeStamp }
    // New text starts one past the heading, so the same letter after a pause finds the next match.
    // Continued text starts at the heading, so a match that still fits stays put.
    const first = motion.heading + (earlier ? 0 : 1)
    for (let offset = 0; offset < count; offset++) {
      const index = modulo(first + offset, count)
      if (isEnabled(index) && getLabel(index).toLowerCase().startsWith(typed.text)) {
        return motion.scrollTo(index)
      }
    }
  }

  function onKeyDown(event: KeyboardEvent) {
    const hasModifier = event.altKey || event.ctrlKey || event.metaKey
    const action = motion.options.disabled || hasModifier ? undefined : actionFor(event)
    // Keys typed into a nested field must return before the default is cancelled, or the field
    // would receive no text.
    if (!action || startsInField(event)) return
    event.preventDefault()
    motion.byHand = false
    if (event.target !== element) element.focus({ preventScroll: true })
    action()
  }

  const forgetKey = () => {
    held = null
  }
  element.addEventListener('keydown', onKeyDown, { signal })
  element.addEventListener('keyup', forgetKey, { signal })
  element.addEventListener('focusout', forgetKey, { signal })
}
