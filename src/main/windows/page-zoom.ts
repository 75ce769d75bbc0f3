/*
 * Limits a zoom factor to the range 0.5 to 1.75; NaN and the infinities become 1.
 */
import { clamp } from '@shared/utils/clamp'

const APP_ZOOM_MIN_FACTOR = 0.5
const APP_ZOOM_MAX_FACTOR = 1.75
const APP_ZOOM_DEFAULT_FACTOR = 1

export function clampAppZoomFactor(scale: number): number {
  if (!Number.isFinite(scale)) return APP_ZOOM_DEFAULT_FACTOR
  return clamp(scale, APP_ZOOM_MIN_FACTOR, APP_ZOOM_MAX_FACTOR)
}
