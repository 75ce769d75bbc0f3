/*
 * Catches presses on the popover's three buttons before the page's own handlers on inner elements,
 * and runs the matching tour control. Press events on a button are stopped, while presses
 * elsewhere in the popover pass through untouched.
 */
import type { WaymarkEngine } from '../types'

const PRESSES = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']

/** The popover's buttons. The page must not see them pressed: its menus would close. */
export function listenToPopover({ state, tour }: WaymarkEngine, signal: AbortSignal): void {
  const answer = (event: Event) => {
    const { popover } = state
    const target = event.target as Node
    if (!popover?.wrapper.contains(target)) return
    const actions = [
      [popover.nextButton, tour.pressNext],
      [popover.previousButton, tour.pressPrevious],
      [popover.closeButton, tour.pressClose],
    ] as const
    const action = actions.find(([button]) => button.contains(target))
    if (!action) return
    event.preventDefault()
    event.stopImmediatePropagation()
    // One mouse press brings several of these event types, so the control runs for the click
    // alone.
    if (event.type === 'click') action[1]()
  }
  for (const type of PRESSES) document.addEventListener(type, answer, { capture: true, signal })
}
