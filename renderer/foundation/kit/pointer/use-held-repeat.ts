import { type MouseEvent, type PointerEvent, useEffect, useRef } from 'react'

const FIRST_REPEAT_MS = 300
const NEXT_REPEAT_MS = 65

/** Handlers for a button that acts on press, and repeats while it is held. */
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
      // After a press by pointer the action has run already. A click by keyboard has a count of 0.
      if (detail === 0) latestAct.current()
    },
  }
}
