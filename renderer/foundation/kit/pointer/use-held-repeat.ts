import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'

const FIRST_REPEAT_MS = 300
const NEXT_REPEAT_MS = 65

/** Handlers for a button that acts at once and goes on acting while it is held. */
export function useHeldRepeat(act: () => void, disabled = false) {
  const latestAct = useRef(act)
  latestAct.current = act
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  const stop = () => clearTimeout(timer.current)
  const repeatAfter = (delay: number) => {
    timer.current = setTimeout(() => {
      latestAct.current()
      repeatAfter(NEXT_REPEAT_MS)
    }, delay)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: a button switched off while held never hears the release
  useEffect(() => stop, [disabled])

  return {
    onPointerDown({ button }: PointerEvent) {
      if (disabled || button !== 0) return
      stop()
      latestAct.current()
      repeatAfter(FIRST_REPEAT_MS)
    },
    onPointerUp: stop,
    onPointerCancel: stop,
    onPointerLeave: stop,
    onClick({ detail }: MouseEvent) {
      // The click that ends a press has had its step. One from the keyboard has not, and counts no presses.
      if (detail === 0) latestAct.current()
    },
  }
}
