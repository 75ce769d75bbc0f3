import { stepOption } from '../options'
import type { WaymarkEngine } from '../types'

/** The popover, the highlighted element and the allowed ones take part; all else is out of reach. */
export function isInReach({ config, state }: WaymarkEngine, event: Event): boolean {
  const { activeStep, activeElement, popover, allowedElements = [] } = state
  if (!activeStep || stepOption(config, activeStep, 'allowPageInteraction')) return true
  const isBlocked = stepOption(config, activeStep, 'disableActiveInteraction') === true
  const places = [popover?.wrapper, isBlocked ? undefined : activeElement, ...allowedElements]
  const path = event.composedPath()
  return places.some(place => place !== undefined && path.includes(place))
}
