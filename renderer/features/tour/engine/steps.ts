import { findElement } from './find-element'
import { stepOption } from './options'
import type { WaymarkEngine, WaymarkStep } from './types'

export type Direction = 1 | -1

export const stepsOf = ({ config }: WaymarkEngine) => config.steps ?? []

/** Whether a step is left out because its element is not there and not waited for. */
export const isPassedOver = ({ config }: WaymarkEngine, step: WaymarkStep) =>
  Boolean(config.skipMissingElement && step.element) &&
  !stepOption(config, step, 'waitForElement') &&
  !findElement(step.element)

/** The index of the step that comes before or after the active one; -1 without one. */
export function neighbourStep(engine: WaymarkEngine, direction: Direction): number {
  const { activeIndex } = engine.state
  if (activeIndex === undefined) return -1
  const steps = stepsOf(engine)
  for (let index = activeIndex + direction; steps[index]; index += direction) {
    if (!isPassedOver(engine, steps[index]!)) return index
  }
  return -1
}
