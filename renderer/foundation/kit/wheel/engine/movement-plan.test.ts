/*
 * Checks the spring, the velocity tracker and the release planner by sampling them at chosen
 * times, without a DOM or animation frames.
 */
import { describe, expect, it } from 'vitest'
import { DEFAULT_PHYSICS, planRelease } from './movement-plan'
import { solveSpring } from './spring'
import { createVelocityTracker } from './velocity-tracker'

/**
 * With items of 36 px the last detent lies at 720 px, and detent 5 is disabled to force a detour.
 */
const range = { min: 0, max: 20, count: 21, loop: false, isEnabled: (index: number) => index !== 5 }
const release = (x: number, v: number) =>
  planRelease(x, v, 36, range, { ...DEFAULT_PHYSICS, restDelta: 0.5 })
const path = (plan: ReturnType<typeof release>) =>
  Array.from({ length: Math.floor(plan.duration) + 1 }, (_, elapsed) => plan.sample(elapsed))

it.each([0.4, 1, 2])('a spring with damping ratio %d reports the slope of its own curve', zeta => {
  const at = solveSpring(50, -1, 20, zeta)
  expect([at(0).x, at(0).v].map(Math.round)).toEqual([50, -1])
  expect(at(60).v).toBeCloseTo((at(60.01).x - at(59.99).x) / 0.02, 4)
})

it('tracks the recent velocity, and none after a rest', () => {
  const tracker = createVelocityTracker()
  // The position jumps from 0 to 360 between 160 and 180 ms, then grows by 2 px/ms. Getting 2 at
  // the end shows that the jump no longer counts.
  for (let time = 0; time <= 300; time += 20) tracker.push(time, time < 180 ? 0 : time * 2)
  expect(tracker.get(300)).toBeCloseTo(2)
  expect(tracker.get(341)).toBe(0)
})

describe('planRelease', () => {
  it.each([
    [50, 0, 1],
    [0, 1, 8],
    [0, 0.63, 6],
    [360, -0.63, 4],
    [-40, 0, 0],
    [600, 50, 20],
  ])('from %d at %d px/ms moves without a jump and rests on detent %d', (x, v, index) => {
    const plan = release(x, v)
    const samples = path(plan)
    const steps = samples.slice(1).map((sample, at) => Math.abs(sample.x - samples[at]!.x))
    // A release at 0.63 px/ms glides about 180 px, onto the disabled detent 5, so it goes on to 6
    // from 0 px and to 4 from 360 px.
    expect(plan.index).toBe(index)
    expect(samples[0]!.x).toBeCloseTo(x)
    // Samples are 1 ms apart, so each difference in px is also a speed in px/ms.
    expect(Math.max(...steps)).toBeLessThanOrEqual(DEFAULT_PHYSICS.maxVelocity)
    expect(Math.abs(samples.at(-1)!.x - index * 36)).toBeLessThan(1)
  })

  it('bumps into the end only when the glide would run well past it', () => {
    const farthest = (v: number) => Math.max(...path(release(600, v)).map(sample => sample.x))
    expect(farthest(3)).toBeGreaterThan(740)
    expect(farthest(0.45)).toBeLessThan(721)
  })
})
