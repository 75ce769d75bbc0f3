import { clamp } from '@shared/utils/clamp'
import { type DetentRange, enabledDetentNear } from './detent-range'
import {
  dampingRatio,
  type MotionSample,
  naturalFrequency,
  type Spring,
  solveSpring,
} from './spring'

export type Phase = 'coast' | 'spring'

/** Analytic, so any moment can be sampled exactly and a new plan can start mid-flight. */
export type MovementPlan = {
  readonly to: number
  readonly duration: number
  readonly sample: (elapsedMs: number) => MotionSample & { readonly phase: Phase }
}

export type Physics = {
  readonly spring: Spring
  /** The share of its velocity that a glide keeps each millisecond. */
  readonly decay: number
  /** In px/ms. */
  readonly maxVelocity: number
  /** How far the wheel gives beyond its ends. */
  readonly rubberBand: number
  /** A spring that would take longer is sped up to end in this many ms. */
  readonly snapDuration: number
  /** How many items before its target a glide hands over to the spring. */
  readonly handoff: number
  readonly magnet: number
  /** In px. */
  readonly restDelta: number
}

export const DEFAULT_PHYSICS: Omit<Physics, 'restDelta'> = {
  spring: { stiffness: 420, damping: 38, mass: 1 },
  decay: 0.9965,
  maxVelocity: 6,
  rubberBand: 1,
  snapDuration: 700,
  handoff: 0.5,
  magnet: 1.1,
}

const FRAME_MS = 16
const LONGEST_SPRING_MS = 5000

export function planSpring({ x, v }: MotionSample, to: number, physics: Physics): MovementPlan {
  const { spring, restDelta, snapDuration } = physics
  const at = solveSpring(x - to, v, naturalFrequency(spring), dampingRatio(spring))
  const isMoving = (sample: MotionSample) =>
    Math.abs(sample.x) > restDelta || Math.abs(sample.v) * FRAME_MS > restDelta
  let natural = 0
  while (natural < LONGEST_SPRING_MS && isMoving(at(natural))) natural += FRAME_MS
  const speed = Math.max(1, natural / snapDuration)
  return {
    to,
    duration: natural / speed,
    sample: elapsed => {
      const sample = at(elapsed * speed)
      return { x: to + sample.x, v: sample.v * speed, phase: 'spring' }
    },
  }
}

/** Glides with time constant `tau` for `coastMs`, then springs into `to` from where the glide got. */
function planCoast(from: MotionSample, tau: number, coastMs: number, to: number, physics: Physics) {
  const coast = (elapsed: number) => {
    const kept = Math.exp(-elapsed / tau)
    return { x: from.x + from.v * tau * (1 - kept), v: from.v * kept, phase: 'coast' as const }
  }
  const spring = planSpring(coast(coastMs), to, physics)
  return {
    to,
    duration: coastMs + spring.duration,
    sample: elapsed => (elapsed < coastMs ? coast(elapsed) : spring.sample(elapsed - coastMs)),
  } satisfies MovementPlan
}

/** Plans the way from a release to rest on a detent. */
export function planRelease(
  x: number,
  velocity: number,
  itemSize: number,
  range: DetentRange,
  physics: Physics,
): MovementPlan & { readonly index: number } {
  const v = clamp(velocity, -physics.maxVelocity, physics.maxVelocity)
  const tau = -1 / Math.log(physics.decay)
  const rest = (x + v * tau) / itemSize
  const index = enabledDetentNear(Math.round(rest), v, range) ?? Math.round(x / itemSize)
  const to = index * itemSize
  const isInRange = range.loop || (range.min * itemSize <= x && x <= range.max * itemSize)
  const runTime = v === 0 ? 0 : (to - x) / v

  const overrunsEnd = v > 0 ? rest > range.max + 0.5 : rest < range.min - 0.5
  if (isInRange && !range.loop && overrunsEnd && runTime > 0 && runTime < tau) {
    return { index, ...planCoast({ x, v }, tau, -tau * Math.log(1 - runTime / tau), to, physics) }
  }
  const handoffs = Math.abs(to - x) / (physics.handoff * itemSize)
  if (isInRange && runTime > tau / 3 && runTime < tau * 2 && handoffs > 1) {
    const gentle = { ...physics, spring: springForGlide(runTime, physics) }
    return { index, ...planCoast({ x, v }, runTime, runTime * Math.log(handoffs), to, gentle) }
  }
  return { index, ...planSpring({ x, v }, to, physics) }
}

/** No stiffer than the glide it takes over from, or the wheel would jerk at the handoff. */
function springForGlide(runTime: number, { spring, magnet }: Physics): Spring {
  const zeta = dampingRatio(spring)
  const omega = Math.min(naturalFrequency(spring), (magnet * 2 * zeta * 1000) / runTime)
  const { mass } = spring
  return { mass, stiffness: omega * omega * mass, damping: 2 * zeta * omega * mass }
}

/** The same movement with every position mapped to `position * scale + offset`. */
export const transformPlan = (plan: MovementPlan, scale: number, offset: number): MovementPlan => ({
  to: plan.to * scale + offset,
  duration: plan.duration,
  sample: elapsed => {
    const { x, v, phase } = plan.sample(elapsed)
    return { x: x * scale + offset, v: v * scale, phase }
  },
})
