/*
 * Builds the map drawings for clumps of trees and for vines, each as a label with a function that
 * draws it on demand. A table of species and counts is unrolled into one recipe for each count and
 * matched by position to the numbers of a series. Drawings are nested lists of marks in paint
 * order, so shadows come first and the plants nearest the viewer last.
 */
import {
  birch,
  bush,
  canopyTree,
  cypress,
  deadTree,
  fern,
  fruitTree,
  grapevine,
  oak,
  palm,
  pine,
  poplar,
  roundTree,
  snowyPine,
  spruce,
  stonePine,
  willow,
} from '../parts/trees.mjs'
import { between, pick, times } from '../pen/chance.mjs'
import { at, line, wash } from '../pen/marks.mjs'
import { oval, scatter } from '../pen/outlines.mjs'
import { tints } from '../pen/palette.mjs'
import { counted, numbered, upTo } from './numbered.mjs'

const treeShadow = ([x, y], rx = 19) => wash(oval(x + 5, y, rx, rx * 0.28), '#2b241c24')

/** `count` trees of the given species, in a patch that is round, long or slanted. */
function wood(count, species, gap = 30) {
  const length = count > 6 ? between(0.95, 1.45) : 1
  // Subtracting 0.9 keeps a lone tree close to the middle: count 1 gives a radius of about 6,
  // count 10 about 60. A count of 0 would give NaN.
  const radius = Math.sqrt(count - 0.9) * gap * 0.66
  const slant = count > 6 ? pick(0, 0, 0.22, -0.22) : 0
  // Dividing the second radius by `length` keeps the area of the patch the same however long it
  // gets. Sorting comes after the slant, which changes y, so that lower trees are painted over
  // those behind them.
  const places = scatter(count, radius * length, (radius * 0.6) / length, gap)
    .map(([x, y]) => [x, y + x * slant])
    .sort((a, b) => a[1] - b[1])
  // Species take turns from back to front, and each is called afresh for its own tree. With four
  // species, the fifth tree is the first species again.
  const trees = places.map(([x, y], i) =>
    at(x, y, species[i % species.length](), between(0.85, 1.12)),
  )
  // The arrow around `treeShadow` matters: passed straight to `map`, it would take the index as
  // `rx`.
  return [places.map(place => treeShadow(place)), trees]
}

/** Each kind is `[label, species, tint, counts of trees]` and gives one recipe for each count. */
function woods(prefix, numbers, kinds) {
  const recipes = kinds.flatMap(([label, species, tint, counts]) =>
    counts.map(count => [label, () => [tint, wood(count, species)]]),
  )
  // Recipes pair with numbers by position, so inserting a count moves the later drawings to other
  // numbers. This check stops the module from loading when the totals differ: `tree-clump` lists
  // 37 counts and so needs 37 numbers.
  if (recipes.length !== numbers.length) throw new Error(`${prefix} has ${recipes.length} recipes`)
  return numbered(prefix, numbers, index => recipes[index])
}

/** Rows of vines on wires; `slant` is how far a row climbs from one vine to the next. */
const vineyard =
  (rows, length, slant, hasGrapes = true) =>
  () => [
    tints.violet,
    times(rows, row => {
      // Each row shifts 12 sideways, to the right for a positive slant and otherwise to the left.
      // With slant 6, vine 2 of row 1 stands at x 54 + 12 = 66 and y 30 - 12 = 18.
      const places = times(length, i => [
        i * 27 - row * (slant > 0 ? -12 : 12),
        row * 30 - i * slant,
      ])
      const wire =
        length > 1 &&
        line(
          places.map(([x, y]) => [x + 3, y - 37]),
          0.4,
        )
      const vines = places
        .toSorted((a, b) => a[1] - b[1])
        .map(([x, y]) => at(x, y, grapevine(hasGrapes)))
      return [places.map(place => treeShadow(place, 14)), wire, vines]
    }),
  ]

/**
 * The position of a name decides its drawing, not its digits. '05' has index 11, which gives two
 * rows of four vines, a slant of -9 and no grapes.
 */
const vineRows = [
  '01',
  '01-2',
  '01-3',
  '02',
  '02-2',
  '02-3',
  '03',
  '03-2',
  '03-3',
  '04-2',
  '04-3',
  '05',
  '05-2',
  '05-3',
  '06',
  '06-2',
  '06-3',
]
/**
 * Names go in pairs: `index >> 1` sets the size, and odd indexes slope down to the right. '012m'
 * has index 3 and gets 4 rows of 6 vines at slant -6.
 */
const vineyards = ['011', '011m', '012', '012m', '013', '013m']

export const forests = {
  ...woods('tree-clump', upTo(40, [20, 26, 27]), [
    ['Pine tree', [pine], tints.pine, [1]],
    ['Spruce tree', [() => pine(110, 20)], tints.pine, [1]],
    ['Pine copse', [pine], tints.pine, [3, 4, 5, 6, 8]],
    ['Pine forest', [pine, pine, spruce], tints.pine, [12, 15, 18, 22, 26, 32, 38, 46]],
    ['Spruce wood', [spruce], tints.pine, [4, 7, 11, 16, 24, 34]],
    ['Snowy pines', [snowyPine], tints.pine, [5, 9, 15, 22, 30]],
    ['Mixed wood', [pine, roundTree, spruce, oak], null, [5, 8, 13, 19, 27, 36]],
    ['Dead tree', [deadTree], null, [1]],
    ['Dead wood', [deadTree], null, [3, 6, 10, 15]],
  ]),
  ...woods('leaf-clump', upTo(44, [32]), [
    ['Oak tree', [oak], null, [1]],
    ['Lime tree', [roundTree], null, [1]],
    ['Leafy copse', [roundTree, oak], null, [2, 3, 4, 5, 6, 8]],
    ['Leafy forest', [roundTree], null, [11, 14, 18, 22, 27, 33, 40, 48]],
    ['Oak wood', [oak, oak, roundTree], null, [7, 10, 15, 21, 30]],
    ['Birch grove', [birch], null, [3, 6, 11, 18]],
    ['Poplars', [poplar], null, [3, 5, 9, 15]],
    ['Willows', [willow], tints.swamp, [3, 5, 8, 13]],
    ['Orchard', [fruitTree], null, [3, 7, 12]],
    ['Autumn wood', [roundTree, oak, poplar], tints.autumn, [5, 12, 20, 32]],
    ['Thicket', [bush, () => bush(19)], null, [4, 8, 14]],
  ]),
  ...woods('jung-clump', upTo(41), [
    ['Palm tree', [palm], tints.jungle, [1, 1]],
    ['Palm grove', [palm], tints.jungle, [2, 3, 4, 5, 7, 9, 12, 16]],
    [
      'Jungle',
      [canopyTree, palm, () => bush(19), canopyTree, fern],
      tints.jungle,
      [5, 7, 9, 11, 14, 17, 20, 24, 28, 33, 38, 44],
    ],
    [
      'Rainforest',
      [canopyTree, canopyTree, roundTree],
      tints.jungle,
      [3, 5, 8, 12, 16, 21, 27, 35],
    ],
    ['Palms and ferns', [palm, fern], tints.jungle, [3, 4, 6, 9, 13, 19, 26]],
    ['Tropical undergrowth', [fern, fern, () => bush(17)], tints.jungle, [3, 6, 10, 15]],
  ]),
  ...woods('cypress', upTo(4), [['Cypress', [cypress], tints.pine, [1, 2, 4, 7]]]),
  ...numbered('stonepine', upTo(10), index => [
    'Stone pine',
    () => [tints.pine, wood([1, 1, 2, 3, 4, 5, 6, 8, 11, 15][index], [stonePine], 44)],
  ]),
  ...numbered('grapevine1', upTo(3), index => ['Grapevine', vineyard(1, index + 1, 0)]),
  ...counted(
    vineRows.map(name => `grapevine2-${name}`),
    index => [
      'Vine row',
      vineyard(
        index < 9 ? 1 : 2,
        4 + (Math.floor(index / 3) % 3),
        [0, 9, -9][index % 3],
        index % 4 < 3,
      ),
    ],
  ),
  ...counted(
    vineyards.map(name => `grapevines${name}`),
    index => ['Vineyard', vineyard(3 + (index >> 1), 5 + (index >> 1), index % 2 ? -6 : 6)],
  ),
}
