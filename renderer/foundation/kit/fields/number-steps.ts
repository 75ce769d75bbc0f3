import { clamp } from '@shared/utils/clamp'

export type Numeric = number | string

const finiteOr = <Other>(value: Numeric | undefined, other: Other) => {
  if (value === undefined || value === '') return other
  return Number.isFinite(Number(value)) ? Number(value) : other
}

function stepSize(step: Numeric | undefined) {
  const size = finiteOr(step, 1)
  return size > 0 ? size : 1
}

function decimalPlaces(value: number) {
  const [digits = '', exponent = '0'] = String(value).split('e')
  const fraction = digits.split('.')[1] ?? ''
  return Math.max(0, fraction.length - Number(exponent))
}

export interface StepRange {
  min?: Numeric
  max?: Numeric
  step?: Numeric
}

/** The text of a number field one step up or down, without the noise of binary fractions. */
export function steppedText(text: string, direction: 1 | -1, range: StepRange) {
  const min = finiteOr(range.min, undefined)
  const max = finiteOr(range.max, undefined)
  const size = stepSize(range.step)
  const typed = Number(text)
  const current = Number.isFinite(typed) ? typed : ((direction === 1 ? min : max) ?? 0)
  const next = current + direction * size
  const bounded = clamp(next, min ?? next, max ?? Number.POSITIVE_INFINITY)
  const places = Math.max(decimalPlaces(current), decimalPlaces(size))
  return String(Number(bounded.toFixed(Math.min(places, 100))))
}

/** The nearest value that a slider can have. */
export function snapToStep(value: number, min: number, max: number, step: number) {
  const inside = clamp(value, min, max)
  if (!(Number.isFinite(step) && step > 0)) return inside
  return clamp(min + Math.round((inside - min) / step) * step, min, max)
}

export const formatStepNumber = (value: number) => String(Number(value.toFixed(6)))
