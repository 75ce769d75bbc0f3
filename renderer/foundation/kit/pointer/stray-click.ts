/** `data-every-click` marks what is clicked several times in a row, such as the buttons that close tabs. */
const CONTROLS =
  ':is(a, button, [data-one-click], [role^="menuitem"], [role="option"]):not([data-every-click])'

/** Controls that create something with each click, or close again what the first click has opened. */
const MAKERS = '[type="submit"], [data-one-click], [aria-expanded]'

/** The time within which the browser counts a double click. `pointerdown`, which comes first, has no count. */
const DOUBLE_CLICK_MS = 500
const DOUBLE_CLICK_PX = 4

const isSamePlace = (first: PointerEvent, next: PointerEvent) =>
  Math.abs(next.clientX - first.clientX) <= DOUBLE_CLICK_PX &&
  Math.abs(next.clientY - first.clientY) <= DOUBLE_CLICK_PX

const isSecondPress = (first: PointerEvent, next: PointerEvent) =>
  next.timeStamp - first.timeStamp < DOUBLE_CLICK_MS && isSamePlace(first, next)

/**
 * Ignores the second click of a double click if the first one has changed what is under the pointer. It would remove
 * the next row too, close the dialog that has just opened, select a word of the text that has just appeared, or paint
 * on a new map, or press the “Pause” that “Play” has become. Nor does a double click create two of anything, or
 * close at once what it has opened.
 */
export function refuseStrayClicks(): void {
  let pressed: Element | null = null
  let pressedName: string | null = null
  let lastPress: PointerEvent | undefined
  const isStray = (target: Element | null) =>
    pressed !== null &&
    (!pressed.contains(target) || pressed.matches(MAKERS) || nameOf(pressed) !== pressedName)
  const checkPress = (event: PointerEvent) => {
    const isSecond = lastPress && isSecondPress(lastPress, event)
    lastPress = event
    if (isSecond && isStray(elementOf(event))) event.stopImmediatePropagation()
  }
  // a wheel is turned on from the same place
  const forgetDrag = (event: PointerEvent) => {
    if (lastPress && !isSamePlace(lastPress, event)) lastPress = undefined
  }
  const check = (event: MouseEvent) => {
    const target = elementOf(event)
    // a click by keyboard has a count of 0
    if (event.detail < 2) {
      if (event.type !== 'mousedown') return
      pressed = target?.closest(CONTROLS) ?? null
      pressedName = pressed && nameOf(pressed)
    } else if (isStray(target)) {
      event.preventDefault()
      event.stopImmediatePropagation()
    }
  }
  addEventListener('pointerdown', checkPress, { capture: true })
  addEventListener('pointerup', forgetDrag, { capture: true })
  for (const type of ['mousedown', 'click', 'dblclick'] as const)
    addEventListener(type, check, { capture: true })
}

/** Without the number of those that are left, which each “Load more” changes. */
const nameOf = ({ ariaLabel, textContent }: Element) =>
  (ariaLabel ?? textContent).replace(/\P{L}+/gu, ' ')
const elementOf = ({ target }: Event) => (target instanceof Element ? target : null)
