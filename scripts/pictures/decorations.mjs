/*
 * Builds ornaments from pen figures and writes each one as an SVG file. The drawings are put
 * together once, while the module loads; `drawDecorations` later flattens and saves them. Shapes
 * are laid out around the origin with y growing downwards, and motifs such as the laurel and the
 * waves cover the right half and are doubled by `mirrored`. The pen helpers return lists of
 * figures, which is why lists are spread into one another here.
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

/**
 * Flattens one level, so a `draw` that returns a list of figures adds them to one common list.
 */
const times = (count, draw) => Array.from({ length: count }, (_, index) => draw(index)).flat()

/**
 * The diamond is centred half of `size` above the origin before it is repeated, so the rays spread
 * around the middle instead of lying on one another.
 */
const star = (size, rays = 4) => around(rays, diamond([0, -size / 2], size / 7, size / 2))

/**
 * For a size of 34 the middle leaf ends at x 34 and the side leaf, doubled above and below, at
 * 20.4, -18.7.
 */
const trefoil = size => [
  ...leaf([0, 0], [size, 0], size * 0.36),
  ...aboveAndBelow(leaf([0, 0], [size * 0.6, -size * 0.55], size * 0.26, -0.12)),
]

/**
 * The leaf pairs start 26 apart, their tips advance by 25 and their width falls from 11 to 7.5, so
 * the branch thins outwards: the last pair runs from x 154 to 183. The end leaf starts at 174,
 * before the stem stops at 180, so that no gap shows.
 */
const laurel = [
  ...taper([14, 0], [180, 0], 2.4),
  ...times(6, i =>
    aboveAndBelow(leaf([24 + i * 26, 0], [58 + i * 25, -20 + i * 1.4], 11 - i * 0.7, 0.08)),
  ),
  ...leaf([174, 0], [208, 0], 8),
]

/**
 * Six corners make five strokes: `group-21` joins point i to point i + 1 for i from 0 to 4. A new
 * point needs a higher count there too.
 */
const meander = [
  [150, 0],
  [240, 0],
  [240, -22],
  [216, -22],
  [216, -9],
  [229, -9],
]

/**
 * `turn` is 1 or -1 and flips the wave about the x axis, with the leaf opposite the bend. A wave
 * starts and ends at y 0 and is 60 long, so those at 8, 68 and 128 join into one vine.
 */
const wave = (x, turn) => [
  ...sweep([x, 0], [x + 18, turn * 20], [x + 42, turn * 20], [x + 60, 0], 3),
  ...leaf([x + 8, turn * 5], [x + 44, -turn * 14], 11, turn * 0.12),
]

const feather = [
  ...sweep([-170, 14], [-80, -6], [60, -10], [170, 0], 3),
  ...times(15, i => {
    // x runs from -100 to 138. The sine makes the barbs longest in the middle: about 19 for the
    // first, 32 for the eighth and 17 for the last.
    const [x, length] = [-100 + i * 17, 12 + 20 * Math.sin((Math.PI * (i + 2)) / 17.5)]
    // A parabola that follows the bow of the shaft, so that the barbs start on it. It gives 1.5 at
    // x -100 and is highest at x 30, with -5.
    const y = -5 + (x - 30) ** 2 / 2600
    return [
      ...leaf([x, y], [x + 36, y - length], 7, 0.08),
      ...leaf([x, y], [x + 36, y + length * 0.8], 7, -0.08),
    ]
  }),
]

/** Stored documents name these by their keys: a key must never change. */
const drawings = {
  'fig-14': [
    around(
      8,
      leaf([0, -16], [0, -84], 24),
      rotate([...taper([0, -62], [0, -30], 2), ...dot([0, -72], 4.5)], 22.5),
    ),
    ring([0, 0], 11, 3),
    dot([0, 0], 4),
  ],
  'fig-2': [diamond([0, 0], 11), mirrored(diamond([26, 0], 5), taper([40, 0], [220, 0], 4))],
  'fig-6': [
    shift(star(22, 6), 0, -22),
    mirrored(shift(star(22, 6), 28, 24)),
    mirrored(taper([66, 6], [190, 6], 2.4)),
  ],
  'fig-7': [mirrored(laurel), dot([0, 0], 6)],
  'group-1': [
    diamond([0, 0], 8, 13),
    mirrored(
      scroll([12, 0], [104, -3], 20, 1, 6, -22),
      leaf([52, 6], [84, -22], 9, -0.15),
      sweep([112, 17], [140, 14], [160, -2], [204, 2], 4),
      dot([213, 3], 3),
    ),
  ],
  'group-11': [
    mirrored(
      aboveAndBelow(scroll([10, 0], [72, -25], 18, 1, 5)),
      taper([84, 0], [190, 0], 3.4),
      diamond([200, 0], 7, 4),
    ),
    aboveAndBelow(drop([0, -5], [0, -40], 13)),
  ],
  'group-12': [
    leaf([0, 24], [0, -104], 34),
    mirrored(shift(rotate(scroll([0, 0], [84, 16], 27, -1, 13), -50), 8, 26), dot([28, 72], 5)),
    sweep([-84, 52], [-40, 34], [40, 34], [84, 52], 7),
    ring([0, 72], 12, 3.4),
  ],
  'group-14': [
    around(
      4,
      mirrored(rotate(scroll([10, 0], [56, 19], 15, -1, 4.5), -90)),
      leaf([0, -70], [0, -100], 11),
      rotate(drop([0, -16], [0, -46], 9), 45),
    ),
    diamond([0, 0], 7),
  ],
  'group-15': [
    leaf([0, -6], [0, -108], 30),
    mirrored(
      leaf([3, -8], [40, -84], 17, -0.16),
      scroll([26, 34], [156, 6], 46, 1, 11, -44),
      leaf([76, 26], [104, -22], 14, -0.14),
    ),
    ring([0, 24], 16, 3, 23),
    dot([0, 24], 8, 14),
    drop([0, 54], [0, 88], 14),
  ],
  'group-16': [
    ring([0, 0], 22, 5),
    around(4, taper([0, -28], [0, -97], 15), rotate(diamond([0, -42], 3.5, 10), 45)),
  ],
  'group-17': [
    mirrored(wave(8, -1), wave(68, 1), wave(128, -1), leaf([186, -2], [216, 10], 9)),
    dot([0, 0], 5),
  ],
  'group-18': [
    times(9, i => rotate(drop([0, -16], [0, -84 + Math.abs(i - 4) * 7], 15), (i - 4) * 20)),
    dot([0, 0], 8),
    mirrored(scroll([8, 10], [112, -2], 17, 1, 5), taper([0, 26], [96, 26], 2.4)),
  ],
  'group-19': [
    ring([0, 0], 15, 2.4),
    dot([0, 0], 7),
    mirrored(dot([32, 0], 6), dot([52, 0], 4.5), dot([69, 0], 3), taper([82, 0], [210, 0], 2.4)),
  ],
  'group-2': [
    mirrored(aboveAndBelow(taper([26, 4], [190, 4], 1.8)), shift(trefoil(34), 190, 0)),
    around(4, leaf([0, -3], [0, -25], 12)),
  ],
  'group-20': [feather],
  'group-21': [
    mirrored(
      times(5, i => bar(meander[i], meander[i + 1], 2.4)),
      sweep([-70, -14], [-10, -14], [20, -84], [104, -84], 7),
      leaf([98, -84], [142, -100], 15, -0.12),
      leaf([66, -77], [106, -56], 11, 0.12),
      dot([-80, -15], 4),
    ),
    bar([-150, 0], [150, 0], 2.4),
    drop([0, -64], [0, -108], 14),
  ],
  'group-22': [
    around(12, taper([0, -26], [0, -58], 6), rotate(taper([0, -26], [0, -42], 3), 15)),
    ring([0, 0], 20, 3),
    mirrored(taper([70, 0], [190, 0], 3), dot([200, 0], 3)),
  ],
  'group-23': [
    mirrored(
      times(3, i => scroll([6 + i * 62, 18], [48 + i * 62, -2 + i * 2], 19 - i * 2, -1, 6 - i, 4)),
      taper([0, 27], [210, 27], 2.4),
    ),
  ],
  'group-24': [
    mirrored(
      rotate(scroll([0, 0], [84, -8], 25, 1, 8, 6), -62),
      leaf([14, -2], [84, -20], 15, -0.1),
      sweep([6, 6], [60, 22], [110, -6], [160, 8], 4),
    ),
    drop([0, 8], [0, 36], 11),
  ],
  'group-25': [
    shift([...around(6, leaf([0, -10], [0, -54], 22)), ...dot([0, 0], 7)], 0, -104),
    sweep([0, -52], [0, 0], [0, 60], [0, 112], 4),
    leaf([0, 40], [52, -26], 20, -0.14),
    leaf([0, 76], [-52, 10], 20, 0.14),
    diamond([0, 128], 10, 16),
    dot([0, 153], 3.5),
  ],
  'group-3': [
    star(30),
    mirrored(shift(star(17), 58, 0), shift(star(10), 100, 0), dot([128, 0], 2.4)),
  ],
  'group-5': [
    mirrored(
      scroll([0, 4], [150, -2], 15, 1, 5, -26),
      scroll([30, -6], [74, -28], 11, 1, 3.4),
      leaf([104, 9], [128, -16], 8, -0.12),
      leaf([56, -1], [90, 24], 9, 0.12),
    ),
    drop([0, -4], [0, -38], 12),
    dot([0, 16], 4),
  ],
  'group-6': [
    mirrored(
      times(3, i =>
        aboveAndBelow(
          sweep(
            [i * 52, 0],
            [i * 52 + 14, -20 + i * 4],
            [i * 52 + 38, -20 + i * 4],
            [i * 52 + 52, 0],
            4.4 - i,
          ),
        ),
      ),
      times(3, i => diamond([26 + i * 52, 0], 6 - i)),
      taper([156, 0], [210, 0], 2.4),
    ),
  ],
  'group-7': [
    mirrored(
      times(7, i =>
        rotate(
          [
            ...leaf([0, 70], [34, 76], 10, -0.06),
            ...leaf([0, 70], [26, 52], 9, -0.1),
            ...bar([0, 70], [-22, 66.5], 2),
          ],
          -14 - i * 19,
        ),
      ),
    ),
    star(20),
  ],
  'group-9': [
    mirrored(shift(trefoil(44), 14, 0), taper([70, 0], [180, 0], 2.4), ring([188, 0], 5, 1.6)),
    ring([0, 0], 9, 2.6),
    aboveAndBelow(drop([0, -13], [0, -30], 8)),
  ],
}

/**
 * Width and height by drawing. The keys must match those in `drawings`; for an id without an entry
 * `toSvg` receives undefined as the size.
 */
const fixedSizes = {
  'group-12': [217, 195],
  'group-15': [432, 201],
  'group-16': [196, 194],
  'group-21': [496, 130],
  'group-25': [113, 316],
}

/** The ornaments that a text can hold between its paragraphs. */
export function drawDecorations(folder) {
  mkdirSync(folder, { recursive: true })
  for (const [id, figures] of Object.entries(drawings)) {
    // One level of `flat` turns the lists of a drawing into one list of figures. The id becomes
    // the file name, so a renamed key leaves the old file behind.
    writeFileSync(join(folder, `${id}.svg`), toSvg(figures.flat(), fixedSizes[id]))
  }
}
