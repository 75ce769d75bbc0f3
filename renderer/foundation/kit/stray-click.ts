/** Writers close several tabs by quick clicks in one place: each counts there. */
const CONTROLS = 'a, button:not([data-every-click]), [role^="menuitem"], [role="option"]'

/** Each click on them makes something. */
const MAKERS = '[type="submit"], [data-one-click]'

/**
 * All clicks of a double click belong to the control that got the first, which may have gone since. The
 * second would remove the next row as well, close the dialog that had just opened, or select a word of the
 * text that had just appeared. Nor does a double click make two of anything.
 */
export function refuseStrayClicks(): void {
  let pressed: Element | null = null
  const check = (event: MouseEvent) => {
    const target = event.target instanceof Element ? event.target : null
    // a key that presses a button makes a click with a count of 0
    if (event.detail < 2) {
      if (event.type === 'mousedown') pressed = target?.closest(CONTROLS) ?? null
    } else if (pressed && (!pressed.contains(target) || pressed.matches(MAKERS))) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  for (const type of ['mousedown', 'click', 'dblclick'] as const)
    addEventListener(type, check, { capture: true })
}
