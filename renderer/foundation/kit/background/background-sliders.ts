/** Props of a slider whose fraction is shown in per cent. */
export const AS_PERCENT = {
  valueToInput: (fraction: number) => Math.round(fraction * 100),
  inputToValue: (input: number) => input / 100,
  inputStep: 1,
  step: 0.01,
  suffix: '%',
}
const position = { min: 0, max: 100, step: 1, suffix: '%' }

/** The `RangeInput` props of each setting of a background picture. */
export const BACKGROUND_SLIDERS = [
  { field: 'opacity', text: 'topbarSettings.opacity', min: 0, max: 1, ...AS_PERCENT },
  { field: 'blur', text: 'topbarSettings.blur', min: 0, max: 24, step: 1, suffix: 'px' },
  { field: 'zoom', text: 'common.zoom', min: 0.5, max: 3, ...AS_PERCENT },
  { field: 'positionX', text: 'topbarSettings.positionX', ...position },
  { field: 'positionY', text: 'topbarSettings.positionY', ...position },
] as const

export const BACKGROUND_SIZES = ['cover', 'contain', 'auto'] as const
