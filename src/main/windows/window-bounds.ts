/*
 * Turns wanted window bounds into bounds that a display can show. They are rounded first; if they
 * touch the work area of their matching display they are clamped into it, otherwise they are
 * centred on a fallback display. Both paths fit the size before the position, which depends on it.
 */
import type { Display, Displays, Rectangle, Size } from '@desktop-shell'
import { clamp } from '@shared/utils/clamp'

export type PreferredDisplay = {
  readonly displayId?: number
  readonly displayWorkArea?: Rectangle
}

/**
 * The bounds as the displays of this moment can show them: moved and shrunk until they lie inside, or
 * centred on another display when their own has gone.
 */
export function fitBounds(
  bounds: Rectangle,
  displays: Displays,
  minSize: Size,
  preferred: PreferredDisplay = {},
): Rectangle {
  const whole = {
    x: Math.round(bounds.x),
    y: Math.round(bounds.y),
    width: Math.round(bounds.width),
    height: Math.round(bounds.height),
  }
  const { workArea } = displays.matching(whole)
  if (overlap(whole, workArea)) return clampToArea(whole, workArea, minSize)
  return centerInArea(whole, fallbackDisplay(displays, preferred).workArea, minSize)
}

/**
 * The work area finds a display that now has another id. Without a preference neither search
 * matches, and the primary display is taken.
 */
function fallbackDisplay(displays: Displays, preferred: PreferredDisplay): Display {
  const { displayId, displayWorkArea } = preferred
  return (
    displays.all.find(display => display.id === displayId) ??
    displays.all.find(
      display => displayWorkArea && isSameRectangle(display.workArea, displayWorkArea),
    ) ??
    displays.primary
  )
}

/**
 * Strict comparisons, so a shared edge is no overlap: a window at x 1920 lies outside a display
 * from 0 to 1920.
 */
const overlap = (a: Rectangle, b: Rectangle) =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height

export const isSameRectangle = (a: Rectangle, b: Rectangle) =>
  a.x === b.x && a.y === b.y && a.width === b.width && a.height === b.height

/** An area narrower than the smallest size wins: a window must never lie half outside. */
const fitSize = (size: Size, area: Size, minSize: Size): Size => ({
  width: clamp(size.width, minSize.width, area.width),
  height: clamp(size.height, minSize.height, area.height),
})

function clampToArea(bounds: Rectangle, area: Rectangle, minSize: Size): Rectangle {
  const { width, height } = fitSize(bounds, area, minSize)
  // Uses the fitted width, not the wanted one: 800 wide at x 2900, in an area from 1920 to 3200,
  // moves to 2400.
  const x = clamp(bounds.x, area.x, area.x + area.width - width)
  const y = clamp(bounds.y, area.y, area.y + area.height - height)
  return { x, y, width, height }
}

function centerInArea(size: Size, area: Rectangle, minSize: Size): Rectangle {
  const { width, height } = fitSize(size, area, minSize)
  // Half the space left can be a fraction: (1919 - 800) / 2 is 559.5 and becomes 560.
  const x = Math.round(area.x + (area.width - width) / 2)
  const y = Math.round(area.y + (area.height - height) / 2)
  return { x, y, width, height }
}
