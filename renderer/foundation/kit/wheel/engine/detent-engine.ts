import { DetentMotion } from './detent-motion'
import type { DetentOptions } from './engine-options'
import { listenToKeys } from './key-input'
import { listenToPointer } from './pointer-input'
import { listenToScroll } from './scroll-input'

export type DetentEngine = ReturnType<typeof createDetentEngine>

/** The wheel's motion together with the input that drives it. */
export function createDetentEngine(initialIndex: number, options: DetentOptions) {
  const motion = new DetentMotion(initialIndex, options)

  /** Returns a function that removes the listeners and stops any movement. */
  function attach(element: HTMLElement): () => void {
    const listeners = new AbortController()
    for (const listen of [listenToPointer, listenToScroll, listenToKeys]) {
      listen(element, motion, listeners.signal)
    }
    motion.isAttached = true
    motion.sync()
    return () => {
      listeners.abort()
      motion.isAttached = false
      motion.stop()
    }
  }

  return Object.assign(motion, { attach })
}
