/*
 * Turns presses on the canvas into drags, marquees and selection. `onPointerDown` picks the
 * gesture, and `follow` tracks it on the window until release or cancel. `shift` and `marquee`
 * exist only during a gesture, while the selection outlasts it. `clickGuard` belongs on the same
 * element as `onPointerDown`: its capture handler resets `isClickSpent` before the press is
 * handled.
 */
import { isInteractiveCardTarget } from '@pages/foundation/kit/drag/card-drag'
import { type MouseEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { type Box, boxBetween, type Point, sharedArea } from '../../graphs/box'
import { boxOf, type GraphCard } from '../layout/graph-cards'
import { CARD_ELEMENT, isInside } from './card-elements'

/** A press that moves less than this many pixels is a click. */
const CLICK_DISTANCE = 4

/**
 * `x` and `y` are the distance from the press in layout units, not a position.
 */
export type CardShift = Point & { readonly keys: ReadonlySet<string> }

type GestureOptions = {
  readonly cards: ReadonlyMap<string, GraphCard>
  readonly pointOf: (event: Pick<PointerEvent, 'clientX' | 'clientY'>) => Point
  readonly onDrop: (shift: CardShift) => void
}

/**
 * A card that does not move comes back as the same object, so memoized links between such cards
 * need not render.
 */
export const shifted = <Card extends GraphCard>(card: Card, shift: CardShift | null): Card =>
  shift?.keys.has(card.key) ? { ...card, x: card.x + shift.x, y: card.y + shift.y } : card

/** The cards of which more than half lies inside a box. */
export function cardsInside(cards: Iterable<GraphCard>, marquee: Box): string[] {
  return [...cards]
    .filter(card => {
      // Leaves the room below the card out of the box: with a height of 80 and 30 above, `below`
      // becomes 50.
      const box = boxOf({ ...card, below: card.height - card.above })
      // A card of 200 by 80 needs more than 8000 of its 16000 inside; exactly half is not enough.
      return sharedArea(box, marquee) > (card.width * card.height) / 2
    })
    .map(({ key }) => key)
}

/** The select tool: dragging cards, and selecting them by Ctrl or Cmd, or with a marquee. */
export function useCardGestures({ cards, pointOf, onDrop }: GestureOptions) {
  const [selection, setSelection] = useState<ReadonlySet<string>>(new Set())
  const [shift, setShift] = useState<CardShift | null>(null)
  const [marquee, setMarquee] = useState<Box | null>(null)
  const gesture = useRef<AbortController>(null)
  const isClickSpent = useRef(false)
  useEffect(() => () => gesture.current?.abort(), [])

  /** Listens on the window instead of capturing the pointer, which would keep the click from the card. */
  function follow(press: PointerEvent, onMove: (to: Point) => void, onEnd: (to: Point) => unknown) {
    const start = pointOf(press)
    const listening = new AbortController()
    // Only one gesture runs at a time; the listeners of an earlier one go without its `onEnd`.
    gesture.current?.abort()
    gesture.current = listening
    const { signal } = listening
    const move = (event: globalThis.PointerEvent) => {
      // Measured in screen pixels, so the zoom does not matter. A move of 3 and 2 is about 3.6 and
      // still a click. Once spent, the press stays a drag even if the pointer returns.
      const distance = Math.hypot(event.clientX - press.clientX, event.clientY - press.clientY)
      isClickSpent.current ||= distance >= CLICK_DISTANCE
      if (isClickSpent.current) onMove(pointOf(event))
    }
    const end = (event: globalThis.PointerEvent) => {
      listening.abort()
      setShift(null)
      setMarquee(null)
      // A cancelled gesture changes nothing. A mere click ends where it started, so a marquee is
      // then empty.
      if (event.type === 'pointerup') onEnd(isClickSpent.current ? pointOf(event) : start)
    }
    window.addEventListener('pointermove', move, { signal })
    window.addEventListener('pointerup', end, { signal })
    window.addEventListener('pointercancel', end, { signal })
  }

  function drag(press: PointerEvent, key: string) {
    const from = pointOf(press)
    // Dragging a card outside the selection moves that card alone and leaves the selection as it
    // is.
    const keys = selection.has(key) ? selection : new Set([key])
    const shiftTo = ({ x, y }: Point) => ({ keys, x: x - from.x, y: y - from.y })
    follow(
      press,
      to => setShift(shiftTo(to)),
      to => isClickSpent.current && onDrop(shiftTo(to)),
    )
  }

  function select(press: PointerEvent) {
    const from = pointOf(press)
    // Shift adds to the selection. Without it, a click on empty canvas clears the selection.
    const kept = press.shiftKey ? selection : []
    follow(
      press,
      to => setMarquee(boxBetween(from, to)),
      to => setSelection(new Set([...kept, ...cardsInside(cards.values(), boxBetween(from, to))])),
    )
  }

  function toggle(key: string) {
    // Nothing was dragged, but the click that follows must not reach the card either.
    isClickSpent.current = true
    const next = new Set(selection)
    if (!next.delete(key)) next.add(key)
    setSelection(next)
  }

  const onPointerDown = (press: PointerEvent) => {
    const target = press.target as Element
    if (press.button !== 0 || !press.currentTarget.contains(target)) return
    const card = target.closest<HTMLElement>(CARD_ELEMENT)
    const key = card?.dataset.layoutNode
    if (!card || !key || isInside(target, '[data-layout-selection-through]')) select(press)
    else if (isInteractiveCardTarget(target, card)) return
    else if (press.ctrlKey || press.metaKey) toggle(key)
    else drag(press, key)
  }

  /** Keeps the click at the end of a drag from collapsing the card. */
  const clickGuard = {
    onPointerDownCapture: () => {
      isClickSpent.current = false
    },
    onClickCapture: (click: MouseEvent) => {
      // A click from the keyboard has a `detail` of 0 and passes.
      if (isClickSpent.current && click.detail > 0) click.stopPropagation()
    },
  }
  return { selection, shift, marquee, onPointerDown, clickGuard }
}
