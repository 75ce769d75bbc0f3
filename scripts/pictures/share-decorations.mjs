/*
 * Builds each ornament as a flat list of pen strokes and writes it out as an SVG file. The figures
 * in `drawings` are put together while the module loads, from the strokes of `pen.mjs` and the
 * local helpers `corner`, `sprig` and `knot`; `drawShareDecorations` then only turns them into
 * text and saves them.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import {
  aboveAndBelow,
  around,
  bar,
  diamond,
  dot,
  drop,
  leaf,
  mirrored,
  ring,
  rotate,
  scroll,
  shift,
  sweep,
  taper,
  toSvg,
} from './pen.mjs'

/* The ornaments of share snippets. Corners are drawn for the top left, borders for the top. */

const times = (count, draw) => Array.from({ length: count }, (_, index) => draw(index)).flat()

/** An arm that runs to the right, and its mirror image that runs down. */
const corner = (...arm) => rotate(mirrored(rotate(arm.flat(), 45)), -45)

/** Pairs of leaves along a line from `x`, each smaller than the last. */
const sprig = (x, count, step, size) =>
  times(count, index => {
    // The leaves shrink in a straight line but keep more than half their size: with a count of 6
    // and a size of 40 the last one is 40 * (1 - 5 / 13.2), about 25 long.
    const [stalk, length] = [x + index * step, size * (1 - index / (count * 2.2))]
    return aboveAndBelow(leaf([stalk, 0], [stalk + length, length * 0.55], length * 0.34, 0.08))
  })

/**
 * Seven links, 40 apart, from 0 to 240. The taper of `knot-border` starts at 266, which is 240
 * plus the ring's 26, so a change of count or spacing has to move it too.
 */
const knot = times(7, index =>
  shift([...ring([0, 0], 26, 3.4, 15), ...diamond([20, 0], 2.6)], index * 40, 0),
)

/**
 * The bars run to 301 because `full-frame` shifts this corner by -300: they end at 1, just past
 * the middle, and leave no seam to the next corner. The diamond there sits at -295.5, halfway
 * between the bars at -300 and -291.
 */
const frameCorner = corner(
  bar([34, 0], [301, 0], 2.4),
  bar([52, 9], [301, 9], 0.9),
  scroll([16, 16], [58, 28], 9, 1, 3),
  leaf([14, 14], [34, 34], 8),
  diamond([8, 8], 8),
  dot([24, 0], 2.6),
)

/**
 * Each key becomes a file name. `branch-corner` does without `corner` because its two branches
 * differ: six pairs of leaves on one, four on the other.
 */
const drawings = {
  'corner-vine': corner(
    scroll([12, 12], [168, 30], 19, -1, 6, -22),
    scroll([22, 22], [92, 44], 15, 1, 4.5, 30),
    sweep([130, 8], [170, -4], [205, 2], [246, 14], 4),
    leaf([206, 4], [236, -12], 10, 0.1),
    leaf([212, 6], [232, 32], 10, -0.1),
    leaf([66, 3], [104, -14], 12, 0.1),
    leaf([88, 6], [126, 28], 11, -0.1),
    leaf([40, 40], [82, 82], 16),
    drop([14, 14], [-10, -10], 15),
    dot([256, 17], 3),
  ),
  'book-corner': corner(
    taper([-2, 0], [240, 0], 5),
    taper([13, 14], [180, 14], 2.4),
    bar([0, 44], [44, 44], 2.4),
    diamond([29, 29], 9),
    scroll([46, 46], [100, 38], 12, 1, 4, 8),
    drop([50, 50], [78, 78], 12),
    diamond([254, 0], 8, 4),
  ),
  'branch-corner': [
    ...rotate(
      [...taper([0, 0], [236, 0], 4), ...sprig(44, 6, 34, 40), ...leaf([232, 0], [266, 0], 10)],
      5,
    ),
    ...rotate(
      [...taper([0, 0], [170, 0], 4), ...sprig(44, 4, 34, 38), ...leaf([166, 0], [198, 0], 10)],
      86,
    ),
    ...taper([0, 0], [74, 74], 2.4),
    ...[
      [78, 78],
      [66, 52],
      [52, 67],
    ].flatMap(berry => dot(berry, 5.5)),
  ],
  'airy-vine': mirrored(
    diamond([0, 0], 7, 11),
    scroll([12, 0], [104, -9], 14, 1, 4, 20),
    scroll([96, 8], [196, 9], 11, -1, 3.4, 14),
    sweep([186, -3], [220, -14], [250, 10], [300, 0], 3),
    leaf([44, 9], [72, -12], 9, 0.1),
    leaf([140, 8], [160, -18], 8, 0.1),
    leaf([236, -2], [262, -15], 7, 0.1),
    dot([310, -2], 2.4),
  ),
  'knot-border': mirrored(knot, taper([266, 0], [320, 0], 3.4)),
  'leaf-border': mirrored(
    ring([0, 0], 9, 2.4),
    dot([0, 0], 3),
    taper([13, 0], [286, 0], 2.6),
    sprig(22, 9, 30, 34),
    leaf([282, 0], [310, 0], 8),
  ),
  'full-frame': around(4, shift(frameCorner, -300, -300), diamond([0, -295.5], 14, 9)),
}

export function drawShareDecorations(folder) {
  // With `recursive` an existing folder is no error, so the drawings can be written again over the
  // old ones.
  mkdirSync(folder, { recursive: true })
  for (const [id, figure] of Object.entries(drawings))
    writeFileSync(join(folder, `${id}.svg`), toSvg(figure))
}
