/*
 * Turns pointer and key input on the comparison handle into widths in percent. A press stores the
 * geometry in a ref, moves compute the width from it, and the loss of pointer capture ends the
 * drag. The caller holds the width; the hook keeps the drag and the closing spring, which a new
 * press or a key it uses stops first.
 */
import { clamp } from '@shared/utils/clamp'
import {
  type AnimationPlaybackControls,
  animate,
  useIsPresent,
  useReducedMotion,
} from 'motion/react'
import { type KeyboardEvent, type PointerEvent, useEffect, useRef } from 'react'
import { SETTLE_SPRING } from '../settle-spring'
import { COMPARISON_MAX_PERCENT, isComparisonOpen, widthAfterKey } from './comparison-width'

export type DividerProps = {
  readonly percent: number
  readonly onChange: (percent: number) => void
  /** Called before the first new width, when the writer starts to open or resize the comparison. */
  readonly onIntent: () => void
}

/** `origin` is the pointer's x at which the width would be 0. */
type Drag = { readonly origin: number; readonly areaWidth: number; last: number }

/** The pointer and key handlers of the comparison handle. */
export function useDividerDrag({ percent, onChange, onIntent }: DividerProps) {
  const drag = useRef<Drag>(null)
  const spring = useRef<AnimationPlaybackControls>(null)
  const isPresent = useIsPresent()
  const isCalm = useReducedMotion()
  // The cleanup also runs when presence ends, so the spring does not go on calling `onChange`
  // while the handle is leaving.
  useEffect(() => (isPresent ? () => spring.current?.stop() : undefined), [isPresent])

  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      const handle = event.currentTarget
      const area = handle.parentElement?.getBoundingClientRect()
      if (!event.isPrimary || event.button !== 0 || !area?.width) return
      spring.current?.stop()
      onIntent()
      const { left, width } = handle.getBoundingClientRect()
      // Keeps the grip off centre. In an area 800 px wide that ends at 1000, a handle centred at
      // 600 and grabbed at 605 gives 1005, and (1005 - 605) / 800 is still 50 percent.
      const origin = event.clientX + area.right - (left + width / 2)
      drag.current = { origin, areaWidth: area.width, last: percent }
      handle.focus({ preventScroll: true })
      handle.setPointerCapture(event.pointerId)
    },
    onPointerMove: ({ currentTarget, pointerId, clientX }: PointerEvent<HTMLElement>) => {
      if (!drag.current || !currentTarget.hasPointerCapture(pointerId)) return
      const { origin, areaWidth } = drag.current
      drag.current.last = clamp(((origin - clientX) / areaWidth) * 100, 0, COMPARISON_MAX_PERCENT)
      onChange(drag.current.last)
    },
    onLostPointerCapture: () => {
      const last = drag.current?.last
      drag.current = null
      // An open width stays where it was let go; a smaller one closes.
      if (!isPresent || last === undefined || isComparisonOpen(last)) return
      if (isCalm || last === 0) return onChange(0)
      spring.current = animate(last, 0, {
        ...SETTLE_SPRING,
        onUpdate: width => onChange(Math.max(0, width)),
      })
    },
    onKeyDown: (event: KeyboardEvent) => {
      const width = widthAfterKey(event.key, percent)
      if (width === null || event.metaKey || event.ctrlKey || event.altKey) return
      event.preventDefault()
      spring.current?.stop()
      if (width > 0) onIntent()
      onChange(width)
    },
  }
}
