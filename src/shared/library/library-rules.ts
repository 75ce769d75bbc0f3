import { clamp } from '../utils/clamp'

/** Measures and values of the library page that the main process holds stored records to. */
export const CANVAS_IMAGE_FRAMES = ['none', 'black', 'mount'] as const
export type CanvasImageFrame = (typeof CANVAS_IMAGE_FRAMES)[number]

export const isCanvasImageFrame = (value: unknown): value is CanvasImageFrame =>
  CANVAS_IMAGE_FRAMES.some(frame => frame === value)

/** Pixels. Larger than any window, so that only broken values meet these limits. */
export const CANVAS_IMAGE_MIN_SIZE = 48
export const CANVAS_IMAGE_MAX_SIZE = 4000
export const CANVAS_IMAGE_MAX_OFFSET = 20_000

/** Of a shelf or a series. */
export const MAX_LIBRARY_NAME_LENGTH = 120

export const SHELF_GAP_SNAP = 10
export const LARGEST_SHELF_GAP = 480

/** The space left before a book; one that is hardly seen counts as none. */
export function normalizeShelfGap(pixels: number): number {
  const gap = Math.round(clamp(pixels, 0, LARGEST_SHELF_GAP))
  return gap < SHELF_GAP_SNAP ? 0 : gap
}

export const OVERVIEW_BACKGROUND_MODES = ['mountains', 'image', 'none'] as const
export type OverviewBackgroundMode = (typeof OVERVIEW_BACKGROUND_MODES)[number]

export const isOverviewBackgroundMode = (value: unknown): value is OverviewBackgroundMode =>
  OVERVIEW_BACKGROUND_MODES.some(mode => mode === value)
