/*
 * Lays land along a straight vertical shore and checks ring and border opacities at a few
 * distances out to sea, on bare masks without a canvas.
 */
import { expect, test } from 'vitest'
import { defaultMapState } from '../state/defaults'
import { coastRings, terrainBorder } from './coast'

const SIDE = 160
const SHORE = 80

/** Land on the left half. */
const land = {
  side: SIDE,
  alpha: Float32Array.from({ length: SIDE * SIDE }, (_, at) => (at % SIDE < SHORE ? 1 : 0)),
}
const coast = { ...defaultMapState().style.coastline, ringSpacing: 8, ringOpacity: 0.5 }

/** The value at some distances from the shore, out to sea. */
const offshore = (values: Float32Array, ...distances: number[]) =>
  distances.map(away => Number(values[(SIDE / 2) * SIDE + SHORE + away]!.toFixed(2)))

// With three rings, the second gets 0.5 × (1 − 1/3.25) ≈ 0.35 and the third 0.5 × (1 − 2/3.25) ≈
// 0.19.
test('bands fade ring by ring, and leave the land and the open sea alone', () => {
  expect(offshore(coastRings(land, coast), -1, 5, 18, 30, 50)).toEqual([0, 0.5, 0.35, 0.19, 0])
})

test('lines keep only the outer rim of each ring', () => {
  expect(offshore(coastRings(land, { ...coast, mode: 'lines' }), 3, 11, 17)).toEqual([0, 0.5, 0])
})

// 0.4 rounds to 0 but is raised to 1, so a thin border still shows.
test.each([
  [0, [0, 0, 0, 0]],
  [0.4, [1, 0, 0, 0]],
  [3, [1, 1, 1, 0]],
])('a border of width %d', (width, expected) => {
  expect(offshore(terrainBorder(land, width), 0, 1, 2, 3)).toEqual(expected)
})
