import { clamp } from '@shared/utils/clamp'

/** Beside the panel. With less, the panel covers the page. */
const NARROWEST_PAGE = 384
/** Unless the writer chose less. */
const NARROWEST_PANEL = 320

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
  if (hostWidth === null) return { placement: 'docked', width: chosenWidth, minWidth, maxWidth }
  const room = hostWidth - NARROWEST_PAGE
  if (room >= Math.min(chosenWidth, NARROWEST_PANEL)) {
    return {
      placement: 'docked',
      width: Math.min(chosenWidth, room),
      minWidth,
      maxWidth: Math.min(maxWidth, room),
    }
  }
  return {
    placement: 'overlay',
    width: clamp(chosenWidth, NARROWEST_PANEL, hostWidth),
    minWidth: Math.min(NARROWEST_PANEL, hostWidth),
    maxWidth: clamp(NARROWEST_PANEL, maxWidth, hostWidth),
  }
}

/**
 * The width that `placeInspector` will leave a panel beside the page, as a style for the first layout, when the screen's
 * own width isn't known yet. A search leads to its words in that layout, and a text of another width would lose them.
 */
export function firstInspectorWidth(chosenWidth: number): string {
  const room = `100% - ${NARROWEST_PAGE}px`
  const neededRoom = Math.min(chosenWidth, NARROWEST_PANEL)
  // with one pixel less, nothing at all
  return `clamp(0px, (${room} - ${neededRoom - 1}px) * 9999, min(${chosenWidth}px, ${room}))`
}
