/*
 * Lets the pointer drag a mark along the timeline and asks for another save on release. `position`
 * is a motion value in percent of the track, `drag` holds the gesture, and `committed` remembers
 * an index that was asked for here. A press stores the geometry, moves set the position, and the
 * release settles the mark on a save and calls `onCommit`.
 */
import { clamp } from '@shared/utils/clamp'
import { animate, motion, useMotionTemplate, useMotionValue, useReducedMotion } from 'motion/react'
import { type PointerEvent, type RefObject, useEffect, useLayoutEffect, useRef } from 'react'
import { SETTLE_SPRING } from '../settle-spring'
import { timelinePosition } from './timeline-scale'

type Props = {
  readonly count: number
  readonly index: number
  readonly onCommit: (index: number) => void
  readonly onScrubStart: () => void
  readonly sliderInput: RefObject<HTMLInputElement | null>
}

/** Follows the pointer freely without re-rendering, and snaps to the nearest save on release. */
export function HistoryPlayhead(props: Props) {
  const { position, handlers } = useScrubbing(props)
  const x = useMotionTemplate`${position}%`
  return (
    <div
      className="history-scrubber"
      aria-hidden="true"
      data-disabled={props.count < 2 || undefined}
      {...handlers}
    >
      <motion.div className="history-playhead" style={{ x }}>
        <span className="history-playhead-mark" />
      </motion.div>
    </div>
  )
}

/** `origin` is the pointer's x at which the playhead stands at 0. */
type Drag = { readonly pointerId: number; readonly origin: number; readonly width: number }

function useScrubbing({ count, index, onCommit, onScrubStart, sliderInput }: Props) {
  const position = useMotionValue(timelinePosition(index, count))
  const drag = useRef<Drag>(null)
  const committed = useRef<number>(null)
  const isCalm = useReducedMotion()
  // After a release the spring is already on its way to the new index, and a jump would cut it
  // short. A change from elsewhere moves the mark at once, unless a drag is holding it.
  useLayoutEffect(() => {
    const isOwnChange = committed.current === index
    committed.current = null
    if (!drag.current && !isOwnChange) position.jump(timelinePosition(index, count))
  }, [position, index, count])
  useEffect(() => () => position.stop(), [position])

  const follow = ({ pointerId, clientX }: PointerEvent) => {
    if (drag.current?.pointerId !== pointerId) return
    position.set(clamp(((clientX - drag.current.origin) / drag.current.width) * 100, 0, 100))
  }
  // A lost capture follows a pointer up or a cancel, so this can run twice for one drag; clearing
  // `drag` first makes the second call return. Without a target the mark goes back to the selected
  // save.
  const release = ({ pointerId }: PointerEvent, target = index) => {
    if (drag.current?.pointerId !== pointerId) return
    drag.current = null
    if (isCalm) position.jump(timelinePosition(target, count))
    else animate(position, timelinePosition(target, count), { ...SETTLE_SPRING, velocity: 0 })
    if (target === index) return
    committed.current = target
    onCommit(target)
  }
  const onPointerDown = (event: PointerEvent<HTMLElement>) => {
    const { currentTarget: scrubber, pointerId, clientX } = event
    const { left, width } = scrubber.getBoundingClientRect()
    // A single save leaves nothing to choose, a second pointer must not take over a drag, and a
    // width of 0 would be divided by in `follow`.
    if (!event.isPrimary || event.button !== 0 || count < 2 || drag.current || !width) return
    event.preventDefault()
    position.stop()
    // grabbed by its mark, the playhead must not jump under the pointer
    const origin = event.target === scrubber ? left : clientX - (position.get() / 100) * width
    drag.current = { pointerId, origin, width }
    scrubber.setPointerCapture(pointerId)
    // The arrow keys are handled on the range input, which a press on this element would not
    // focus.
    sliderInput.current?.focus({ preventScroll: true })
    onScrubStart()
    follow(event)
  }
  const handlers = {
    onPointerDown,
    onPointerMove: follow,
    // Takes the pointer's final place before rounding. With 5 saves, 60 percent is 0.6 * 4 = 2.4,
    // so save 2 is chosen and the mark settles at 50 percent.
    onPointerUp: (event: PointerEvent) => {
      follow(event)
      release(event, Math.round((position.get() / 100) * (count - 1)))
    },
    onPointerCancel: (event: PointerEvent) => release(event),
    onLostPointerCapture: (event: PointerEvent) => release(event),
  }
  return { position, handlers }
}
