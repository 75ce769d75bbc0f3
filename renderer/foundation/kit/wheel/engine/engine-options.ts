import type { DetentRange } from './detent-range'
import { DEFAULT_PHYSICS, type Phase, type Physics } from './movement-plan'

export type DetentMode = 'idle' | 'drag' | 'wheel' | Phase

/** Pairs of how long a key has been held, in ms, and the steps per key repeat from then on. */
export type KeySchedule = readonly (readonly [heldMs: number, steps: number])[]

/** How the wheel answers to the writer's hand. */
export type DetentFeel = Partial<Omit<Physics, 'restDelta'>> & {
  readonly disabled?: boolean
  readonly orientation?: 'vertical' | 'horizontal'
  /** Pointer travel in px before a press becomes a drag. */
  readonly dragThreshold?: number
  readonly dragRatio?: number
  /** "auto" steps for notched mouse wheels and large deltas, and scrolls freely otherwise. */
  readonly wheelMode?: 'auto' | 'step' | 'free'
  readonly wheelStep?: number
  readonly keyAcceleration?: boolean | KeySchedule
}

export type DetentOptions = DetentFeel &
  Partial<DetentRange> & {
    /** The distance between detents in px. */
    readonly itemSize?: number
    readonly visibleCount?: number
    readonly rtl?: boolean
    /** Enables type-ahead. */
    readonly getLabel?: (index: number) => string
    readonly onMode?: (mode: DetentMode) => void
    readonly onTick?: (index: number, velocity: number) => void
    readonly onRender?: (position: number, velocity: number) => void
    readonly onSettle?: (index: number) => void
  }

const DEFAULTS = {
  ...DEFAULT_PHYSICS,
  count: 0,
  min: 0,
  loop: false,
  isEnabled: (_index: number) => true,
  visibleCount: 5,
  dragThreshold: 5,
  dragRatio: 1,
  wheelMode: 'auto' as NonNullable<DetentFeel['wheelMode']>,
  wheelStep: 1,
}

export function resolveOptions(options: DetentOptions) {
  const given: DetentOptions = Object.fromEntries(
    Object.entries(options).filter(([, value]) => value !== undefined),
  )
  const isHorizontal = options.orientation === 'horizontal'
  return {
    ...DEFAULTS,
    ...given,
    itemSize: Math.max(1, options.itemSize ?? 1),
    max: options.max ?? (options.count ?? 0) - 1,
    restDelta: 0.5 / (window.devicePixelRatio || 1),
    isHorizontal,
    /** -1 where pointer and scroll directions are mirrored. */
    direction: isHorizontal && options.rtl ? -1 : 1,
  }
}

export type ResolvedOptions = ReturnType<typeof resolveOptions>
