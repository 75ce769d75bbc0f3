import { clampScale } from '@pages/foundation/format/numbers'

export const UI_SCALE = { min: 0.5, max: 1.75, step: 0.05 } as const
export const TEXT_SCALE = { min: 0.8, max: 1.5, step: 0.05 } as const

type Range = { readonly min: number; readonly max: number }

export const scaleWithin = (value: unknown, { min, max }: Range) =>
  typeof value === 'number' ? clampScale(value, min, max) : 1

/** Makes every text of the interface larger or smaller; the pages of the book keep their own size. */
export function applyTextScale(factor: unknown): void {
  const scale = String(scaleWithin(factor, TEXT_SCALE))
  document.documentElement.style.setProperty('--ui-text-scale', scale)
}
