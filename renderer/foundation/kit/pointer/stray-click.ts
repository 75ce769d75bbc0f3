/** Writers close several tabs by quick clicks in one place: each counts there. */
const CONTROLS = 'a, button:not([data-every-click]), [role^="menuitem"], [role="option"]'

/** Each click on them makes something. */
const MAKERS = '[type="submit"], [data-one-click]'

/** As the browser counts clicks: it tells the number only with the `mousedown` that follows a `pointerdown`. */
const DOUBLE_CLICK_MS = 500
const DOUBLE_CLICK_PX = 4

const isSecondPress = (first: PointerEvent, next: PointerEvent) =>
  next.timeStamp - first.timeStamp < DOUBLE_CLICK_MS &&
  Math.abs(next.clientX - first.clientX) <= DOUBLE_CLICK_PX &&
  Math.abs(next.clientY - first.clientY) <= DOUBLE_CLICK_PX

/**
 * All clicks of a double click belong to the control that got the first, which may have gone since. The
 * second would remove the next row as well, close the dialog that had just opened, or select a word of the
 * text that had just appeared, or paint on a new map. Nor does a double click make two of anything.
 */
export function refuseStrayClicks(): void {
  let pressed: Element | null = null
  let lastPress: PointerEvent | undefined
  const isStray = (target: Element | null) =>
    pressed !== null && (!pressed.contains(target) || pressed.matches(MAKERS))
  const checkPress = (event: PointerEvent) => {
    const isSecond = lastPress && isSecondPress(lastPress, event)
    lastPress = event
    if (isSecond && isStray(elementOf(event))) event.stopImmediatePropagation()
  }
  const check = (event: MouseEvent) => {
    const target = elementOf(event)
    // a key that presses a button makes a click with a count of 0
    if (event.detail < 2) {
      if (event.type === 'mousedown') pressed = target?.closest(CONTROLS) ?? null
    } else if (isStray(target)) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  addEventListener('pointerdown', checkPress, { capture: true })
  for (const type of ['mousedown', 'click', 'dblclick'] as const)
    addEventListener(type, check, { capture: true })
}

const elementOf = ({ target }: Event) => (target instanceof Element ? target : null)
