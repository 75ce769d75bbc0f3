const percent = {
  valueToInput: (value: number) => Math.round(value * 100),
  inputToValue: (input: number) => input / 100,
  inputStep: 1,
  suffix: '%',
}

/** The `RangeInput` props of each setting of a background picture. */
export const BACKGROUND_SLIDERS = [
  { field: 'opacity', text: 'topbarSettings.opacity', min: 0, max: 1, step: 0.01, ...percent },
  { field: 'blur', text: 'topbarSettings.blur', min: 0, max: 24, step: 1, suffix: 'px' },
  { field: 'zoom', text: 'common.zoom', min: 0.5, max: 3, step: 0.01, ...percent },
  { field: 'positionX', text: 'topbarSettings.positionX', min: 0, max: 100, step: 1, suffix: '%' },
  { field: 'positionY', text: 'topbarSettings.positionY', min: 0, max: 100, step: 1, suffix: '%' },
] as const

export const BACKGROUND_SIZES = ['cover', 'contain', 'auto'] as const
