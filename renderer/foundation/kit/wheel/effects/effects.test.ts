/*
 * Checks the arithmetic behind the wheel's effects with plain numbers and no DOM: row lag, grip
 * pulse, lens map and indicator size.
 */
import { describe, expect, it } from 'vitest'
import type { WheelFrame } from '../list-model'
import { createIndicatorMorph } from './indicator-morph'
import { buildRefractionMap, lensStrength } from './refraction'
import { gripOffset } from './use-grip'
import { stepRowLag } from './use-row-lag'

/**
 * A pitch of 36 limits the lag to 36 * 0.15 = 5.4 px and the grip to 36 * 0.2 = 7.2 px.
 */
const strength = { amount: 1, pitch: 36, sign: 1 }

it('lets outer rows trail a spinning wheel, but not the centered one', () => {
  // After 1000 ms the spring has settled on its target: 5.4 * (1 - exp(-2 / 0.45)) = 5.34 two rows
  // out, and 0 at the center.
  const lagAt = (distance: number) => stepRowLag({ x: 0, v: 0 }, distance, 2, 1000, strength).x
  expect([lagAt(0), lagAt(2)].map(lag => lag.toFixed(2))).toEqual(['0.00', '5.34'])
})

it('kicks against the glide of a caught wheel', () => {
  expect(gripOffset(45, 1, strength)).toBeCloseTo(-3.6)
  expect(gripOffset(180, 1, strength)).toBeCloseTo(0)
})

it('bends only the edges of the band', () => {
  // An amount of 4 is damped to 2 + 2/3, and 36 * 0.045 * 2.667 = 4.32.
  expect(lensStrength({ amount: 4 }, 36).displacement).toBeCloseTo(4.32)
  const map = decodeURIComponent(buildRefractionMap(true))
  const greens = ['0.1', '0.2', '0.8', '0.9'].map(
    at => map.match(`"${at}" stop-color="rgb\\(128,(\\d+)`)?.[1],
  )
  expect(greens).toEqual(['255', '128', '128', '1'])
})

describe('the indicator', () => {
  function morphOver(widths: readonly number[]) {
    const morph = createIndicatorMorph()
    const settings = {
      sizeAt: (row: number) => ({ width: widths[row] ?? 0, height: 36 }),
      colorAt: () => undefined,
    }
    // 5000 ms between frames lets the smoothing finish in a single step.
    return (frame: Partial<WheelFrame>) =>
      morph({ offset: 0, velocity: 0, mode: 'drag', target: 5, from: 0, ...frame }, 5000, settings)
  }

  it('follows a slow drag, and holds its widest size through a fast one', () => {
    const next = morphOver([60, 120, 60])
    const frames = [
      { offset: 0.5 },
      { offset: 1, velocity: 1 },
      { offset: 2, velocity: 1 },
      { offset: 2 },
    ]
    expect(frames.map(frame => Math.round(next(frame).width))).toEqual([90, 120, 120, 60])
  })

  it('takes the size of the target over the last stretch of a glide', () => {
    const next = morphOver([50, 50, 50, 50, 50, 150])
    // The catch starts 1.5 rows before row 5, so 3.5 is its start and 4.25 its middle.
    const states = [3, 3.5, 4.25, 5].map(offset => next({ offset, mode: 'coast' }))
    expect(states.map(({ width, progress }) => [Math.round(width), progress])).toEqual([
      [50, 1],
      [50, 0],
      [100, 0.5],
      [150, 1],
    ])
  })
})
