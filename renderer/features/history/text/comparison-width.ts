// The current draft's share of the text area, in percent; 0 is closed.

export const COMPARISON_MIN_PERCENT = 25
export const COMPARISON_MAX_PERCENT = 75
const COMPARISON_KEY_STEP = 5

export const isComparisonOpen = (percent: number) => percent >= COMPARISON_MIN_PERCENT

/** Null for a key that the handle does not use. */
export function widthAfterKey(key: string, percent: number): number | null {
  const isOpen = isComparisonOpen(percent)
  switch (key) {
    case 'ArrowLeft':
      return isOpen
        ? Math.min(percent + COMPARISON_KEY_STEP, COMPARISON_MAX_PERCENT)
        : COMPARISON_MIN_PERCENT
    case 'ArrowRight':
      return isComparisonOpen(percent - COMPARISON_KEY_STEP) ? percent - COMPARISON_KEY_STEP : 0
    case 'Home':
      return 0
    case 'End':
      return COMPARISON_MAX_PERCENT
    case 'Enter':
    case ' ':
      return isOpen ? 0 : COMPARISON_MAX_PERCENT
    default:
      return null
  }
}
