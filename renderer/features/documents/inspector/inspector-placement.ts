import { clamp } from '@shared/utils/clamp'

/** The minimum width of the page beside the panel. With less, the panel covers the page. */
const NARROWEST_PAGE = 384
const NARROWEST_OVERLAY = 320

export type InspectorPlacement = {
  readonly placement: 'docked' | 'overlay'
  readonly width: number
  readonly minWidth: number
  readonly maxWidth: number
}

type Bounds = { readonly minWidth: number; readonly maxWidth: number }

/** The position and width of a panel in a screen, given its chosen width. */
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
