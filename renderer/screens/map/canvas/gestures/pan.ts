import { isNear, minus, type Point } from '../../geometry/points'
import { pannedBy } from '../../geometry/view'
import type { Gesture, Pointer, Surface } from '../surface'

/** A press is a click until the pointer has gone further, in screen pixels. */
export const CLICK_REACH = 9

export function panBy({ document }: Surface, offset: Point): void {
  document.setPreferences({ view: pannedBy(document.map.view, offset) })
}

export function pan(surface: Surface, press: Pointer): Gesture {
  let last = press.screen
  return {
    move: ({ screen }) => {
      panBy(surface, minus(screen, last))
      last = screen
    },
  }
}

/** Runs `drag` once the pointer has left the press, and `onClick` if it never does. */
export function clickOrDrag(press: Pointer, drag: Gesture, onClick?: Gesture['release']): Gesture {
  let hasMoved = false
  return {
    move: pointer => {
      hasMoved ||= !isNear(pointer.screen, press.screen, CLICK_REACH)
      if (hasMoved) drag.move?.(pointer)
    },
    release: pointer => (hasMoved ? drag.release : onClick)?.(pointer),
  }
}
