/*
 * Checks where the names of regions land, with a fake measurer in place of a canvas. `namesAt`
 * builds a map with square regions around one place, puts a pin there and runs `placeRegionNames`
 * on the result. Since the regions share their middle, their names compete for one spot and have
 * to move aside.
 */
import type { MapPin } from '@shared/maps/map-pin'
import { expect, test } from 'vitest'
import { type Box, boxesMeet, middleOf, type Point } from '../geometry/points'
import { defaultMapState } from '../state/defaults'
import { addElement } from '../state/layer-edits'
import { createRegionRecord } from '../state/regions'
import { markerBox, pinMarkers } from './draw-pins'
import { placeRegionNames } from './region-names'

const CANVAS = { width: 4000, height: 3000 }
const square = ({ x, y }: Point, half: number) =>
  [
    [-1, -1],
    [1, -1],
    [1, 1],
    [-1, 1],
  ].map(([right, down]) => ({
    x: x + right! * half,
    y: y + down! * half,
  }))

/** Each letter is half as wide as it is high. */
const measurer = {
  font: '',
  // Takes the size from the font that `placeRegionNames` has just set: the 7 characters of `Old
  // Fen` at 12px are 42 wide.
  measureText(text: string) {
    return { width: text.length * 0.5 * Number(/([\d.]+)px/.exec(this.font)![1]) }
  },
}

type Region = readonly [name: string, half: number]

/** A map with these regions around one place, and a pin on it. */
function namesAt(pixel: number, place: Point, ...regions: readonly Region[]) {
  const state = regions.reduce(
    (state, [name, half]) =>
      addElement('regions', createRegionRecord(square(place, half), '#7c5cff', 1, name))(state),
    defaultMapState(CANVAS),
  )
  const [x, y] = [String(place.x / CANVAS.width), String(place.y / CANVAS.height)]
  const pin = { id: 1, pin_type: 'concept', ref_id: 7, x, y, label: null } as MapPin
  const current = { concept: { 7: 'Harrowgate' }, segment: {}, alias: {} }
  const pinned = { concepts: new Map(), names: current, notes: [] }
  const markers = pinMarkers(state, [pin], pinned)
  const names = placeRegionNames(measurer, { state, markers, pixel })
  return { names, pinBox: markerBox(measurer, markers[0]!, pixel) }
}

const middle = { x: 2000, y: 1500 }

test.each([1, 0.5, 0.15, 0.05])(
  'at zoom %f names can be read, and cover neither each other nor that of a pin',
  zoom => {
    const { names, pinBox } = namesAt(1 / zoom, middle, ['Old Fen', 300], ['Westmarch', 900])
    const boxes: Box[] = [pinBox, ...names]
    // The larger region is placed first and so has first choice, although it was added last.
    expect(names.map(({ region }) => region.label)).toEqual(['Westmarch', 'Old Fen'])
    for (const [index, box] of boxes.entries()) {
      expect(box.height * zoom).toBeGreaterThanOrEqual(12)
      expect(boxes.slice(index + 1).filter(other => boxesMeet(box, other))).toEqual([])
    }
  },
)

test('a name ends at the edge of the map, and stays small where there is no room for it', () => {
  // At 5 map points to a screen pixel the name is 60 high and its 13 characters are 390 wide.
  // Centred on 3950 it would reach 4145, so it is pushed back to 4000.
  const atEdge = namesAt(5, { x: 3950, y: 1500 }, ['Isle of Wrens', 50]).names[0]!
  expect(atEdge.x + atEdge.width).toBe(CANVAS.width)

  const shires = Array.from({ length: 9 }, (_, index): Region => [`Shire ${index}`, 900 - index])
  const { names } = namesAt(5, middle, ...shires)
  // The last and smallest region finds all nine shifts taken at a height of 60, so it falls back
  // to its own font size, unshifted, and may overlap others.
  expect(names.at(-1)).toMatchObject({ height: 18 })
  expect(middleOf(names.at(-1)!)).toEqual(middle)
})
