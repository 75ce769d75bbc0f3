/** Props of a slider whose fraction is shown in per cent. */
export const AS_PERCENT = {
  // Rounded, because 0.29 * 100 gives 28.999999999999996 and should read 29.
  valueToInput: (fraction: number) => Math.round(fraction * 100),
  inputToValue: (input: number) => input / 100,
  inputStep: 1,
  step: 0.01,
  suffix: '%',
}
/**
 * Positions are kept in per cent already, so they need no conversion, unlike the fractions above.
 */
const position = { min: 0, max: 100, step: 1, suffix: '%' }

/**
 * The limits are in the unit of the value, not of the text shown: a zoom from 0.5 to 3 reads as
 * 50% to 300%.
 */
export const BACKGROUND_IMAGE_SLIDERS = [
  {
    name: 'opacity',
    column: 'opacity',
    text: 'topbarSettings.opacity',
    min: 0,
    max: 1,
    ...AS_PERCENT,
  },
  {
    name: 'blur',
    column: 'blur',
    text: 'topbarSettings.blur',
    min: 0,
    max: 24,
    step: 1,
    suffix: 'px',
  },
  { name: 'zoom', column: 'zoom', text: 'common.zoom', min: 0.5, max: 3, ...AS_PERCENT },
  { name: 'positionX', column: 'position_x', text: 'topbarSettings.positionX', ...position },
  { name: 'positionY', column: 'position_y', text: 'topbarSettings.positionY', ...position },
] as const
