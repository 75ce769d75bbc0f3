import { clamp } from '@shared/utils/clamp'
import type { WheelFrame } from '../list-model'

export type Size = { readonly width: number; readonly height: number }

export type MorphSettings = {
  /** The indicator's size and color over a row; undefined where unknown. */
  readonly sizeAt: (row: number) => Size | undefined
  readonly colorAt: (row: number) => string | undefined
  /** "naive" interpolates directly between the two rows at the center. */
  readonly morph?: 'naive'
  /** How many rows before its target a glide starts to take the target's size. */
  readonly catchRows?: number
  /** How far the size follows an overshoot of the target. */
  readonly overshoot?: number
}

export type IndicatorState = Size & { readonly color?: string; readonly progress: number }

/** Above this many px/ms the indicator only grows, so that it does not flicker over short items. */
const FAST = 0.8

const lerp = (from: number, to: number, share: number) => from + (to - from) * share

const between = (from: Size, to: Size, share: number): Size => ({
  width: lerp(from.width, to.width, share),
  height: lerp(from.height, to.height, share),
})

const mix = (from: string | undefined, to: string | undefined, share: number) =>
  from && to && from !== to && share > 0
    ? `color-mix(in oklab, ${from}, ${to} ${(share * 100).toFixed(1)}%)`
    : (from ?? to)

/** Returns a function that advances the indicator to a frame that came `elapsed` ms after the last. */
export function createIndicatorMorph() {
  let state: IndicatorState = { width: 0, height: 0, progress: 1 }
  let colorOffset = 0
  let heldWidth = 0
  let caught: {
    readonly target: number
    readonly distance: number
    readonly start: IndicatorState
  } | null = null

  return (frame: WheelFrame, elapsed: number, settings: MorphSettings): IndicatorState => {
    const { offset, velocity, mode, target, from } = frame
    const sizeAt = (row: number) => settings.sizeAt(row) ?? state
    const sizeAround = (at: number) =>
      between(sizeAt(Math.floor(at)), sizeAt(Math.floor(at) + 1), at - Math.floor(at))
    const colorAround = (at: number) =>
      mix(
        settings.colorAt(Math.floor(at)),
        settings.colorAt(Math.floor(at) + 1),
        at - Math.floor(at),
      )
    const exactly = (size: Size, color: string | undefined, progress = 1) => {
      colorOffset = offset
      heldWidth = size.width
      return { width: size.width, height: size.height, color, progress }
    }

    function smoothed(): IndicatorState {
      const speed = Math.abs(velocity)
      const wanted = sizeAround(offset)
      heldWidth = speed > FAST ? Math.max(wanted.width, heldWidth) : wanted.width
      const share = 1 - Math.exp(-elapsed / (25 + 220 * Math.min(1, speed / 1.5)))
      colorOffset = lerp(colorOffset, offset, share)
      const size = between(state, { ...wanted, width: heldWidth }, share)
      return { ...size, color: colorAround(colorOffset), progress: 1 }
    }

    function catching(): IndicatorState {
      const span = target - from
      const remaining = (target - offset) * (Math.sign(span) || 1)
      const reach = Math.abs(span) <= 1 ? Math.abs(span) : (settings.catchRows ?? 1.5)
      if (remaining <= reach)
        caught ??= { target, distance: Math.max(remaining, 1e-6), start: state }
      if (!caught) return smoothed()
      const progress = 1 - remaining / caught.distance
      const eased =
        progress > 1 ? 1 + (progress - 1) * (settings.overshoot ?? 0) : Math.max(0, progress)
      const color = mix(caught.start.color, settings.colorAt(target), clamp(eased, 0, 1))
      return exactly(between(caught.start, sizeAt(target), eased), color, clamp(progress, 0, 2))
    }

    const isPlanned = mode === 'coast' || mode === 'spring'
    if (!isPlanned || caught?.target !== target) caught = null
    if (mode === 'idle')
      state = exactly(sizeAt(Math.round(offset)), settings.colorAt(Math.round(offset)))
    else if (settings.morph === 'naive') state = exactly(sizeAround(offset), colorAround(offset))
    else state = isPlanned ? catching() : smoothed()
    return state
  }
}
