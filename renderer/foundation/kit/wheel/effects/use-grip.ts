import { useEffect } from 'react'
import { startsInField } from '../engine/pointer-input'
import type { WheelModel } from '../list-model'
import { animateVariable } from './animate-variable'
import type { EffectStrength } from './use-row-lag'

const PULSE_MS = 180

/** In px, against the glide: at full height after a quarter of the pulse, then back to 0. */
export function gripOffset(
  elapsed: number,
  velocity: number,
  { amount, pitch, sign }: EffectStrength,
) {
  const force = Math.min(1, Math.abs(velocity) / 2) * Math.min(12, pitch * 0.2) * amount
  const progress = elapsed / PULSE_MS
  return -Math.sign(velocity) * sign * force * (256 / 27) * progress * (1 - progress) ** 3
}

/** A small pulse when the writer catches a spinning wheel. Off while `amount` is 0. */
export function useDetentGrip(
  model: WheelModel,
  root: HTMLElement | null,
  strength: EffectStrength,
) {
  const { amount, pitch, sign } = strength
  useEffect(() => {
    if (!root || amount === 0) return
    let endPulse = () => {}
    const onPress = (event: PointerEvent) => {
      const { mode, v, options } = model.engine
      const isOnControl = startsInField(event) || (event.target as Element).closest('button, a')
      if (event.defaultPrevented || !event.isPrimary || event.button !== 0 || isOnControl) return
      if (options.disabled || mode === 'idle' || mode === 'drag' || Math.abs(v) < 0.05) return
      endPulse()
      endPulse = animateVariable(
        root,
        options.isHorizontal ? '--detent-grip-x' : '--detent-grip-y',
        PULSE_MS,
        elapsed => `${gripOffset(elapsed, v, { amount, pitch, sign }).toFixed(3)}px`,
      )
    }
    const listeners = new AbortController()
    // In the capture phase: the engine's own handler stops the wheel.
    root.addEventListener('pointerdown', onPress, { capture: true, signal: listeners.signal })
    for (const type of ['wheel', 'keydown', 'pointercancel']) {
      root.addEventListener(type, () => endPulse(), { passive: true, signal: listeners.signal })
    }
    return () => {
      listeners.abort()
      endPulse()
    }
  }, [model, root, amount, pitch, sign])
}
