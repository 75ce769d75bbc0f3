/*
 * Works out where the popover and its arrow go. `positionPopover` measures the visible part of the
 * element and the popover, has `findPlace` choose side and spot, writes them as styles and then
 * places the arrow from the popover's new position. `findPlace` and `arrowOffset` work on numbers
 * alone.
 */
import type { Align, PopoverDom, Side } from '../types'
import { type Box, computeVisibleRect } from './visible-rect'

type Size = { readonly width: number; readonly height: number }

export type PopoverPosition = {
  readonly side?: Side
  readonly align?: Align
  /** The gap between stage and popover. */
  readonly offset: number
  readonly padding: number
  readonly isCentred: boolean
}

type Spot = { readonly left?: number; readonly top?: number; readonly bottom?: number }

const ARROW_PX = 10
const ARROW_MARGIN_PX = 15
/**
 * The order is the preference when the wanted side is missing or has no room.
 */
const SIDES = ['left', 'right', 'top', 'bottom'] as const

/** Where the popover goes, in pixels of the window. Without room on any side it has no arrow. */
export function findPlace(
  element: Box,
  popover: Size,
  window: Size,
  { side: wanted, align, offset, padding, isCentred }: PopoverPosition,
): { readonly side: Side | null; readonly spot: Spot } {
  const { width, height } = popover
  const centreLeft = (window.width - width) / 2
  if (isCentred || wanted === 'over') {
    return { side: 'over', spot: { left: centreLeft, top: (window.height - height) / 2 } }
  }
  const far = offset + padding
  // What would be left between popover and window edge on each side; below zero it does not fit.
  // For left and top this is also the popover's own coordinate. With a window 1000 wide, an
  // element ending at 150, a popover 300 wide and `far` at 20, the right has 530 left.
  const room = {
    top: element.top - height - far,
    bottom: window.height - element.bottom - height - far,
    left: element.left - width - far,
    right: window.width - element.right - width - far,
  }
  const side = wanted && room[wanted] >= 0 ? wanted : SIDES.find(each => room[each] >= 0)
  if (!side) return { side: null, spot: { left: centreLeft, bottom: 10 } }

  const along = (start: number, end: number, size: number, available: number) => {
    // `start` and `end` line up with the edges of the stage, which reaches `padding` beyond the
    // element.
    const starts = {
      start: start - padding,
      center: (start + end - size) / 2,
      end: end - size + padding,
    }
    // A popover almost as large as the window would push this limit below the margin: 600 - 595 -
    // 10 = -5. It is then raised to 10, so the popover's beginning stays in view.
    const most = Math.max(ARROW_PX, available - size - ARROW_PX)
    return Math.min(Math.max(starts[align ?? 'start'], ARROW_PX), most)
  }
  const top = () => along(element.top, element.bottom, height, window.height)
  const left = () => along(element.left, element.right, width, window.width)
  const spots = {
    left: () => ({ left: room.left, top: top() }),
    right: () => ({ left: element.right + far, top: top() }),
    top: () => ({ top: room.top, left: left() }),
    bottom: () => ({ top: element.bottom + far, left: left() }),
  }
  return { side, spot: spots[side]() }
}

const inPixels = (value: number | undefined) => (value === undefined ? 'auto' : `${value}px`)

/** Puts the popover beside the visible part of the element, with its arrow pointing there. */
export function positionPopover(
  { wrapper, arrow }: PopoverDom,
  element: Element,
  position: PopoverPosition,
): void {
  const target = computeVisibleRect(element)
  const window = { width: innerWidth, height: innerHeight }
  const size = { width: wrapper.offsetWidth, height: wrapper.offsetHeight }
  const { side, spot } = findPlace(target, size, window, position)
  // All three are written each time, with `auto` for those not in use, so that no value from an
  // earlier placement remains.
  wrapper.style.left = inPixels(spot.left)
  wrapper.style.top = inPixels(spot.top)
  wrapper.style.bottom = inPixels(spot.bottom)
  wrapper.dataset.side = side ?? 'none'
  placeArrow(arrow, wrapper.getBoundingClientRect(), target, side)
}

/**
 * The arrow sits on the popover's edge that faces the element, so a popover on the left has it at
 * its right.
 */
const opposite = { left: 'right', right: 'left', top: 'bottom', bottom: 'top' } as const

function placeArrow(arrow: HTMLElement, popover: DOMRect, target: Box, side: Side | null): void {
  // Drops the `top` or `left` of the previous placement, which would otherwise still apply after a
  // change of side.
  arrow.removeAttribute('style')
  arrow.hidden = side === null || side === 'over'
  if (side === null || side === 'over') return
  arrow.dataset.side = opposite[side]
  const isBeside = side === 'left' || side === 'right'
  const offset = isBeside
    ? arrowOffset(target.top, target.bottom, popover.top, popover.height)
    : arrowOffset(target.left, target.right, popover.left, popover.width)
  arrow.style[isBeside ? 'top' : 'left'] = `${offset}px`
}

/** The arrow points at the middle of what the element and the popover have in common. */
export function arrowOffset(start: number, end: number, from: number, size: number): number {
  const most = size - ARROW_MARGIN_PX - ARROW_PX
  // Too short to keep both margins, so the arrow goes to the middle, or to 0 if the popover is
  // smaller than the arrow.
  if (most < ARROW_MARGIN_PX) return Math.max(0, (size - ARROW_PX) / 2)
  // For an element from 100 to 140 and a popover from 80 to 180 the shared middle is 120, or 40
  // within the popover, and the arrow starts at 35. Without a shared part the result may lie
  // outside, and the limits below bring it back.
  const middle = (Math.max(start, from) + Math.min(end, from + size)) / 2 - from
  return Math.min(Math.max(middle - ARROW_PX / 2, ARROW_MARGIN_PX), most)
}
