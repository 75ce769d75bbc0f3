import { clamp } from '@shared/utils/clamp'

/** What the page beside the panel needs. Where it gets less, the panel lies over it. */
const NARROWEST_PAGE = 384
const NARROWEST_OVERLAY = 320

export type InspectorPlacement = {
  readonly placement: 'docked' | 'overlay'
  readonly width: number
  readonly minWidth: number
  readonly maxWidth: number
}

type Bounds = { readonly minWidth: number; readonly maxWidth: number }

/** Where a panel of the chosen width stands in a screen, and how wide it is there. */
export function placeInspector(
  hostWidth: number | null,
  chosenWidth: number,
  { minWidth, maxWidth }: Bounds,
): InspectorPlacement {
  if (hostWidth === null || hostWidth - chosenWidth >= NARROWEST_PAGE) {
    return { placement: 'docked', width: chosenWidth, minWidth, maxWidth }
  }
  return {
    placement: 'overlay',
    width: clamp(chosenWidth, NARROWEST_OVERLAY, hostWidth),
    minWidth: Math.min(NARROWEST_OVERLAY, hostWidth),
    maxWidth: clamp(NARROWEST_OVERLAY, maxWidth, hostWidth),
  }
}
