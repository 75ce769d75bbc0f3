/*
 * Draws the tour's popover for the step in `state`, and keeps a single DOM part for it: a render
 * builds one if there is none, otherwise it fills the same one anew. Data goes from the step's
 * settings into texts and buttons, then the part is moved to its host layer, offered to the
 * caller's hook and placed. Scrolling and focus belong to the first render alone. Since
 * `state.popover` decides which render is the first, removal must clear it.
 */
import { isCentreElement } from '../find-element'
import { hookContext } from '../hooks'
import { isGated, type PopoverSettings, resolvePopoverOptions, stepOption } from '../options'
import type { PopoverDom, StepActivation, TourButton, WaymarkEngine, WaymarkStep } from '../types'
import { buildPopover } from './build-popover'
import { focusableIn } from './focus-trap'
import { getLayerHost, moveIntoHost, removePart } from './layer-host'
import { announce } from './live-region'
import { positionPopover } from './place-popover'
import { bringIntoView } from './visible-rect'

export const popoverHolds = ({ state }: WaymarkEngine, element: Element | null) =>
  Boolean(element && state.popover?.wrapper.contains(element))

/** Shows the popover of the active step, or brings the one that shows up to date. */
export function renderPopover(engine: WaymarkEngine): void {
  const { state, config } = engine
  const { activeStep: step, activeElement: element, activation } = state
  // The patch is spread last, so a key it holds wins over the step's own, even where its value is
  // undefined.
  const own = step?.popover && { ...step.popover, ...activation?.popoverPatch }
  if (!step || !own || !element || !activation) return
  const settings = resolvePopoverOptions(config, own, placeOf(engine))
  // Must be read before the popover is stored two lines below, or no render would ever count as
  // new.
  const isNew = state.popover === undefined
  const popover = state.popover ?? buildPopover()
  state.popover = popover
  fill(popover, settings, step, activation)
  moveIntoHost(popover.wrapper, getLayerHost(element))
  // Runs after the fill, so the hook's changes aren't overwritten in this render, and before the
  // placing, so they are in the DOM when the position is worked out. The next render fills the
  // popover again, and the hook is called again.
  settings.onPopoverRender?.(popover, hookContext(engine))
  placePopover(engine)
  // Updates end here, so a changed text or hint neither scrolls the page nor takes the focus from
  // where the reader has put it.
  if (!isNew) return
  if (stepOption(config, step, 'scrollIntoView') !== false) {
    bringIntoView(popover.wrapper, config.smoothScroll, { block: 'nearest', inline: 'nearest' })
  }
  // keeps the focus in a highlighted or allowed field
  state.syncAllowedElements?.()
  const usable = [element, ...(state.allowedElements ?? [])]
  if (usable.some(each => each.contains(document.activeElement))) {
    announce(engine, [own.title, own.description, own.instruction].filter(Boolean).join(' '))
  } else focusPopover(popover)
}

function placeOf({ config, state, waymark }: WaymarkEngine) {
  // A step shown by `highlight` has no index. The check is against undefined because index 0 is
  // the valid first step.
  if (state.activeIndex === undefined) return undefined
  return {
    index: state.activeIndex,
    total: config.steps?.length ?? 0,
    hasPrevious: waymark.hasPreviousStep(),
    hasNext: waymark.hasNextStep(),
  }
}

function fill(
  popover: PopoverDom,
  settings: PopoverSettings,
  step: WaymarkStep,
  { isAwaited, isDone, mayPass, feedback }: StepActivation,
): void {
  const write = (element: HTMLElement, text: string | undefined) => {
    // Empty and missing texts both hide the element, so a text from an earlier step can't stay
    // behind in the reused popover.
    element.textContent = text ?? ''
    element.hidden = !text
  }
  const { showButtons, disableButtons } = settings
  const offer = (button: HTMLButtonElement, name: TourButton) => {
    button.hidden = !showButtons.includes(name)
    button.disabled = disableButtons.includes(name)
  }
  write(popover.title, settings.title)
  write(popover.description, settings.description)
  write(popover.instruction, isAwaited ? '' : settings.instruction)
  write(popover.feedback, feedback)
  write(popover.progress, settings.showProgress ? settings.progressText : '')
  popover.nextButton.textContent = settings.nextBtnText
  popover.previousButton.textContent = settings.prevBtnText
  popover.closeButton.ariaLabel = settings.closeBtnLabel
  offer(popover.nextButton, 'next')
  offer(popover.previousButton, 'previous')
  offer(popover.closeButton, 'close')
  // The close button doesn't count here: with no progress, no Next and no Previous the footer is
  // hidden even if Close shows.
  popover.footer.hidden =
    !settings.showProgress && popover.nextButton.hidden && popover.previousButton.hidden
  const isWaiting = isGated(step) && !isAwaited && !isDone && !mayPass
  // Unlike `disabled`, `ariaDisabled` leaves the button clickable, so a press on Next while the
  // step's action is still due reaches `pressNext`, which can answer it.
  popover.nextButton.ariaDisabled = isWaiting ? 'true' : null
  popover.wrapper.className = `waymark-popover ${settings.popoverClass}`.trim()
  popover.wrapper.toggleAttribute('data-done', isGated(step) && isDone)
}

export function placePopover({ state, config }: WaymarkEngine): void {
  const { popover, activeElement: element, activeStep: step, activation } = state
  // A detached element has no usable rectangle, so the popover keeps its last position until the
  // element is back or replaced.
  if (!popover || !element?.isConnected) return
  const { side, align } = { ...step?.popover, ...activation?.popoverPatch }
  positionPopover(popover, element, {
    side,
    align,
    offset: config.popoverOffset,
    padding: config.stagePadding,
    isCentred: isCentreElement(element),
  })
}

export function removePopover({ state }: WaymarkEngine): void {
  removePart(state.popover?.wrapper)
  state.popover = undefined
}

export function focusPopover({ nextButton, wrapper }: PopoverDom): void {
  // Next comes first if it can be seen. Otherwise the first focusable element in the popover takes
  // the focus, and if there is none, the focus stays where it was.
  const target = nextButton.checkVisibility() ? nextButton : focusableIn(wrapper)[0]
  target?.focus({ preventScroll: true })
}

/** Draws attention to the popover after a click elsewhere. */
export function drawAttention({ state }: WaymarkEngine): void {
  const wrapper = state.popover?.wrapper
  wrapper?.animate(
    { outlineColor: ['var(--ring)', 'transparent'], outlineStyle: 'solid', outlineWidth: '3px' },
    { duration: 700, easing: 'ease-out' },
  )
}
