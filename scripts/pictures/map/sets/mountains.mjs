/*
 * Draws a numbered set of mountain pictures from peaks and hills that stand on the ground line y =
 * 0, with negative y going up. Each shape is a function, so its random offsets are chosen when the
 * picture is drawn and not when the module loads. The last step turns the table of shapes into
 * named recipes, puts the crag tint before each drawing and passes the whole drawing through
 * fadeOut.
 */
import { hill, peak } from '../parts/mountains.mjs'
import { cloud, smoke } from '../parts/scenery.mjs'
import { between, jitter, spread } from '../pen/chance.mjs'
import { at, fadeOut } from '../pen/marks.mjs'
import { ink, leaf, tints } from '../pen/palette.mjs'

const dark = leaf

/** Peaks from the back to the front, each `[x, w, h]`. */
const massif = (peaks, options) => () =>
  peaks.map(([x, w, h]) => at(x, 0, peak(w, h, { dark, ...options })))

/**
 * The tall back row is painted first and the lower front row over it. Only the back row gets the
 * options, so in a snowy range the front peaks carry no snow.
 */
const range = (count, h, options) => () => {
  const half = count * 36
  // Falls from h in the middle to 0.6h at x = ±half: four peaks with h = 150 give half = 144 and a
  // height of 90 there. It reads x before the jitter, so a shifted peak keeps the height of its
  // place.
  const height = x => h * (1 - 0.4 * (x / half) ** 2)
  return [
    spread(count, -half, half, x =>
      at(x + jitter(12), 0, peak(190, height(x) * between(0.8, 1.1), { dark, ...options })),
    ),
    spread(count - 1, 40 - half, half - 40, x =>
      at(x + jitter(16), 0, peak(150, height(x) * between(0.45, 0.65), { dark })),
    ),
  ]
}

const hills = list => () => list.map(([x, w, h]) => at(x, 0, hill(w, h, { dark })))
const snowy = { hasSnow: true }
/** Thin strokes in the key colour would not survive the scaling down. */
const small = { strokes: ink }
const steep = { sag: 1.6 }

const shapes = {
  1: massif([[0, 270, 170]]),
  2: massif([
    [70, 190, 115],
    [-20, 250, 175],
  ]),
  3: massif([
    [-75, 190, 125],
    [15, 250, 170],
  ]),
  4: massif([
    [-90, 180, 110],
    [95, 180, 125],
    [0, 250, 190],
  ]),
  5: massif(
    [
      [0, 280, 200],
      [-70, 160, 85],
      [80, 140, 70],
    ],
    snowy,
  ),
  6: massif([
    [-45, 220, 165],
    [55, 220, 155],
  ]),
  7: massif([[0, 260, 200]], snowy),
  8: massif(
    [
      [-70, 170, 160],
      [70, 170, 140],
      [0, 200, 220],
    ],
    steep,
  ),
  9: range(4, 150),
  10: range(5, 170, snowy),
  11: massif(
    [
      [0, 330, 135],
      [85, 170, 70],
    ],
    { sag: 1.05 },
  ),
  12: massif([
    [100, 170, 90],
    [30, 210, 135],
    [-55, 240, 180],
  ]),
  13: massif(
    [
      [-105, 170, 90],
      [-30, 210, 135],
      [55, 240, 185],
    ],
    snowy,
  ),
  // The smoke starts at 158, just above the peak's 150, and comes first so that the peak covers
  // its foot.
  14: () => [at(0, -158, smoke(22)), peak(320, 150, { dark, crater: 26, sag: 1.45 })],
  15: massif(
    [
      [0, 210, 220],
      [55, 130, 100],
    ],
    steep,
  ),
  16: range(3, 165),
  17: range(6, 140),
  // The call after massif(...) is needed because this list must hold marks, not a function. The
  // clouds follow it to lie over the slopes.
  18: () => [
    massif(
      [
        [60, 220, 150],
        [-25, 260, 215],
      ],
      snowy,
    )(),
    at(-85, -85, cloud(110, 24)),
    at(85, -60, cloud(90, 20)),
  ],
  19: massif(
    [
      [-55, 190, 100],
      [45, 220, 120],
    ],
    small,
  ),
  20: hills([
    [-75, 170, 62],
    [70, 180, 72],
    [0, 170, 48],
  ]),
  21: hills([[0, 220, 70]]),
  22: () => [
    peak(260, 165, { dark }),
    hills([
      [-85, 150, 52],
      [70, 170, 46],
    ])(),
  ],
  23: massif(
    [
      [-110, 130, 120],
      [105, 130, 135],
      [-45, 150, 185],
      [40, 150, 165],
    ],
    steep,
  ),
  24: massif([[0, 210, 118]], small),
  27: () => [at(90, 0, peak(180, 95, { dark })), peak(290, 130, { dark, crater: 38 })],
  28: massif(
    [
      [-70, 250, 195],
      [80, 240, 180],
      [0, 170, 85],
    ],
    snowy,
  ),
  29: range(4, 200, { ...steep, ...snowy }),
  30: massif(
    [
      [0, 300, 215],
      [-115, 190, 125],
      [120, 190, 115],
      [-35, 170, 85],
      [60, 140, 62],
    ],
    snowy,
  ),
}

/**
 * Object.entries gives the keys as strings, so padStart can turn 7 into 07. The number is part of
 * the recipe's name, and renumbering a shape therefore renames it.
 */
export const mountains = Object.fromEntries(
  Object.entries(shapes).map(([number, draw]) => [
    `vintage-custom__fmountains-type-a__fantasy_mountain_a_custom_${number.padStart(2, '0')}`,
    [`Mountain ${number}`, () => [tints.crag, fadeOut(-24, -1, draw())]],
  ]),
)
