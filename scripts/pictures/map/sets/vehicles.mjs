/*
 * Draws things that travel: carts, ships, airships, whales that carry a load, and a few wrecks.
 * The small functions ahead of the table build the pieces that are too long to write inline or
 * that more than one picture needs. The table itself maps a picture key to a label and a function
 * that builds the drawing when called. Wagons and walkers are set down with `onLand`, ships with
 * `onWater`, while flying craft, the submarine and the shadows return their pieces without either.
 * The whales are built by one function each, used for both the picture and its shadow, so the two
 * outlines cannot drift apart.
 */
import {
  airliner,
  balloon,
  boat,
  canvasTop,
  envelope,
  hull,
  propeller,
  rigging,
  sailingShip,
  shield,
  squareSail,
  wagon,
  whale,
} from '../parts/craft.mjs'
import { door } from '../parts/facades.mjs'
import { barrel, crate } from '../parts/furnishings.mjs'
import { block, house, porthole, shack } from '../parts/houses.mjs'
import { gear, sails, wheel } from '../parts/machines.mjs'
import { rubble } from '../parts/monuments.mjs'
import { boulder } from '../parts/mountains.mjs'
import { birds, cloud, flame, onLand, onWater, post, ripple, smoke } from '../parts/scenery.mjs'
import { robed, skull } from '../parts/statuary.mjs'
import { chimney, cone, dome, pagoda, tower } from '../parts/towers.mjs'
import { crown } from '../parts/trees.mjs'
import { spread, times } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  castShadow,
  dot,
  flip,
  limb,
  line,
  pair,
  shape,
  solid,
  sunken,
  turn,
  wash,
} from '../pen/marks.mjs'
import { arch, oval, rect, rough } from '../pen/outlines.mjs'
import {
  accent,
  bark,
  gold,
  iron,
  paper,
  rock,
  snow,
  soot,
  stone,
  straw,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'

/**
 * The ropes are derived from the hull: their lower width is 80% of it and they end 12 units above
 * the point where it is placed. With y 84 and w 110 that gives 88 and 72. The first width, 110, is
 * fixed, as it belongs to the body overhead, so a much smaller balloon or whale would need another
 * value.
 */
const gondola = (y, w = 80) => [rigging(110, w * 0.8, 0, y - 12), at(0, y, hull(w))]
/**
 * The window and the door share the front without touching: the porthole covers x -26 to -10 and
 * the door 8 to 24, on a wall that reaches from -39 to 39. The result has no wheels; the caller
 * passes it to `wagon` as the load.
 */
const caravanHome = () =>
  house(78, 42, 'side', {
    wall: wood,
    skin: 'planks',
    d: 10,
    pitch: 0.34,
    hasSmoke: true,
    front: [porthole(-18, -24, 8), door(16, 30, 16)],
  })
/**
 * `w` must be the width given to `squareSail`, since the stripes are spread over a share of it:
 * for 96 they lie between about -33 and 42. The height does not scale. Each stripe starts at y 4,
 * bulges to the right and ends at y -80, 4 units left of its start, which fits the sail of height
 * 80 in `nordic-longship`; a taller sail would show bare cloth at the top.
 */
const stripes = w => spread(3, -w * 0.34, w * 0.44, x => line(`M${x} 4q10 -40 -4 -84`, 7, accent))
/**
 * A sail of width `w` and height `h` on a mast that rises 10 units above its peak. The five
 * battens fan out because their right ends climb faster than the left, by 0.19 of the height per
 * step against 0.13. For h = 128 the lowest runs from y -18 to -22, nearly level, and the highest
 * from about -85 to -119. They are drawn from -w to w, wider than the cloth on both sides, so that
 * they reach its curved edge at any height.
 */
const junkSail = (w, h) => [
  post(0, 0, h + 10, 3.5, bark),
  solid(
    `M${-w * 0.3} -14V${-h * 0.85}L${w * 0.45} ${-h}Q${w * 0.8} ${-h / 2} ${w * 0.7} -14z`,
    accent,
    times(5, i => line(`M${-w} ${-18 - i * h * 0.13}L${w} ${-22 - i * h * 0.19}`, 0.6)),
  ),
]
/**
 * Each `turn` sits inside its `at`, so a mast leans about its own foot and is moved afterwards;
 * swapping the two would swing the foot away from the deck. The torn sail and its yard are in the
 * same group as the tall mast and lean with it, by -20, while the short mast tilts the other way,
 * by 14. Only the hull goes through `sunken`, together with the hole in its side, and it comes
 * last so that it covers the feet of both masts. The ragged hem zigzags between y -52 and -76.
 */
const wreck = () => [
  at(
    -10,
    -20,
    turn(-20, [
      post(0, 0, 110, 5, bark),
      shape('M-30 -98H34l-4 34l-10 -12l-8 24l-12 -20l-10 14l-8 -18l-10 8z'),
      line('M-36 -98H40', 1.2),
    ]),
  ),
  at(46, -14, turn(14, post(0, 0, 48, 5, bark))),
  sunken(at(0, 8, turn(-13, [hull(190, 40), wash(rough(oval(16, -18, 20, 13), 12, 5))]))),
]

/**
 * The gondola comes before the whale, and the two curved straps after it, so that they run across
 * the body instead of behind it. The tint is left to the caller, because the shadow picture passes
 * this same drawing to `castShadow` and sets none. Any change here alters both pictures.
 */
const whaleWithGondola = () => [
  gondola(60),
  whale(),
  line('M-14 -54Q-4 -26 -14 0M26 -66Q34 -30 28 2', 1.2),
]
/**
 * The buildings are drawn at their usual sizes and shrunk as one group by 0.62, so the tower of 92
 * comes to about 57 units. Within the group the tower is listed first and the middle house last,
 * which puts that house in front. The whole group precedes the whale, whose back then hides the
 * lower edge of the town.
 */
const whaleWithTown = () => [
  at(
    36,
    -60,
    [
      at(-2, 0, tower(26, 92, 'flag')),
      at(-52, 12, house(40, 36)),
      at(44, 12, house(34, 40, 'gable', { d: 18 })),
      at(0, 0, house(46, 34, 'hip')),
    ],
    0.62,
  ),
  whale(stone),
]
/**
 * Four feathers fan out from one root on the whale's back, turned by -14, -31, -48 and -65. Each
 * is shorter than the one before: `i * 3` is added to the centre and taken from the radius, so the
 * root end stays at y 2 while the tip moves in, with -44 + 46 and -35 + 37 both giving 2. Using it
 * in only one of the two places would make the roots drift apart. `flip` goes around body and wing
 * together, so the wing is positioned for the whale as it faces before flipping.
 */
const wingedWhale = () =>
  flip([
    whale(),
    times(4, i =>
      at(14, -44, turn(-14 - i * 17, solid(oval(0, -44 + i * 3, 10, 46 - i * 3), snow))),
    ),
  ])

/**
 * Some entries compute positions that follow another shape. The spaceship's lights sit at y = 15 -
 * 8(x / 72)², which is 15 in the middle and 7 at x = 72 or -72, so the row bends with the saucer's
 * rim. The longship's shields alternate by index, starting with `accent`; with seven of them both
 * ends match. In `pirate-ship` the skull is inside `flip` with the ship, so it keeps its place on
 * the sail. The longship's `squareSail(96, 80)` and `stripes(96)` must be given the same width.
 */
export const vehicles = {
  'another-travellers-caravan': [
    'Travellers’ caravan',
    () =>
      onLand(
        tints.teal,
        at(-76, -12, wagon(canvasTop(86, accent)), 0.8),
        at(30, 6, wagon(caravanHome())),
        at(128, 8, figure('camel', 76, straw)),
      ),
  ],
  'armored-carriage': [
    'Armoured carriage',
    () =>
      onLand(
        tints.crimson,
        wagon(
          [
            spread(5, -34, 38, x => at(x, -48, cone(10, 18, iron))),
            block(
              88,
              48,
              8,
              iron,
              [
                spread(8, -37, 37, x => [dot(x, -42, 1.4), dot(x, -6, 1.4)]),
                wash(rect(-24, -26, 18, 5)),
                wash(rect(24, -26, 18, 5)),
                at(0, -10, shield(), 0.8),
              ],
              4,
            ),
          ],
          100,
        ),
      ),
  ],
  'cartographer-pilgrim': [
    'Pilgrim cartographer',
    () =>
      onLand(
        tints.rust,
        [-26, -18].map((x, i) => limb(`M${x + 8} -50L${x} ${-106 - i * 8}`, 8, 8, snow)),
        solid(arch(-18, -36, 26, 46), wood),
        limb('M34 2L30 -108', 3, 3, wood),
        robed({ arms: 'M9 -74Q20 -60 16 -58' }),
        at(0, -94, cone(38, 14, straw)),
        shape(
          'M-18 -68l12 3l12 -3l12 3v24l-12 -3l-12 3l-12 -3z',
          snow,
          line('M-13 -50q6 -12 12 -4t12 -6', 0.6),
        ),
      ),
  ],
  'crab-cargo-sled': [
    'Crab-drawn sled',
    () =>
      onLand(
        line('M-26 -18Q10 -14 40 -34', 0.9),
        at(-76, 0, [
          [-30, 26].map(x => post(x, 0, 14)),
          limb('M-52 0H40q16 0 14 -18', 5, 4, bark),
          shape(rect(0, -12, 94, 7), wood),
          at(-22, -19, crate(34)),
          at(24, -19, barrel(), 1.5),
        ]),
        at(56, 0, figure('sad-crab', 96, accent)),
      ),
  ],
  'flying-whale-2-shadow': [
    'Shadow of a whale with a gondola',
    () => castShadow(whaleWithGondola()),
  ],
  'flying-whale-2': ['Flying whale with a gondola', () => [tints.slate, whaleWithGondola()]],
  'flying-whale-3-shadow': ['Shadow of a whale with a town', () => castShadow(whaleWithTown())],
  'flying-whale-3': [
    'Flying whale with a town',
    () => [whaleWithTown(), at(-60, 14, cloud(90, 20))],
  ],
  'flying-whale-4-shadow': ['Shadow of a winged whale', () => castShadow(wingedWhale())],
  'flying-whale': [
    'Winged whale',
    () => [tints.slate, wingedWhale(), at(60, 20, cloud(100, 24)), at(-84, 26, cloud(70, 18))],
  ],
  friendlysailingship: ['Sailing ship', () => onWater(sailingShip())],
  'futuristic-plane': [
    'Futuristic plane',
    () => [
      tints.teal,
      turn(-10, [
        at(-78, -8, turn(-90, shape('M-6 0L0 -40L6 0z', gold))),
        shape('M-10 -12L-64 -52h18L34 -14z', accent),
        solid('M-80 -16L-92 -44L-52 -20Q40 -32 112 -2Q20 8 -80 0z', snow, [], 0.06),
        solid('M22 -22Q50 -36 72 -14z', water),
        solid('M-24 -4L-82 44h22L44 -4z', accent),
      ]),
    ],
  ],
  'futuristic-spaceship': [
    'Spaceship',
    () => [
      tints.ice,
      shape('M-26 10L-52 84H52L26 10z', gold, line('M-12 20l-10 56M12 20l10 56M0 20v60', 0.4), 0.4),
      at(0, -16, dome(78, 44)),
      solid(
        oval(0, 0, 100, 24),
        stone,
        [
          line('M-100 -4Q0 22 100 -4', 0.6),
          spread(7, -72, 72, x => dot(x, 15 - (x / 72) ** 2 * 8, 3.5, accent)),
        ],
        0.1,
      ),
    ],
  ],
  'futuristic-submarine': [
    'Futuristic submarine',
    () => [
      tints.ochre,
      at(-112, 0, propeller(22)),
      shape('M-70 -14L-100 -42V42L-70 14z', iron),
      line('M18 -50v-22h14', 1.5),
      solid('M-16 -24L-6 -54H34L42 -24z', accent),
      solid(
        'M-110 0Q-50 -34 50 -30C120 -26 120 26 50 30Q-50 34 -110 0',
        accent,
        [shape(oval(96, -2, 28, 20), water), [-40, -10, 20].map(x => porthole(x, -2, 8))],
        0.08,
      ),
      ripple(-60, -62, 14),
      ripple(76, -52, 14),
      ripple(0, 48, 14, 4),
    ],
  ],
  'heavy-airship-1': [
    'Heavy airship 1',
    () => [gondola(84, 110), envelope(116, 46), at(-62, 66, propeller())],
  ],
  'heavy-airship2': [
    'Heavy airship 2',
    () => [
      tints.teal,
      pair(62, 0, () => [rigging(70, 50, 10, 62), envelope(58, 32)]),
      at(-20, 62, house(60, 22, 'hip', { d: 10 })),
      at(0, 92, hull(200, 28)),
      at(-106, 66, propeller(22)),
    ],
  ],
  'heavy-airship3': [
    'Heavy airship 3',
    () => [
      tints.crimson,
      [-40, -10].map(x => at(x, -36, chimney(14, 26, soot))),
      at(36, -38, tower(26, 18, 'banner', { wall: iron })),
      limb('M40 58h50', 8, 9, soot),
      solid(
        'M-64 34H60L46 70H-50z',
        iron,
        spread(5, -38, 34, x => porthole(x, 57, 5)),
      ),
      envelope(124, 42, iron),
      limb('M120 0h30', 12, 1, gold),
    ],
  ],
  'medieval-hot-air-balloon': ['Hot-air balloon', () => [balloon(), at(-64, -30, cloud(60, 16))]],
  'nordic-longship': [
    'Longship',
    () =>
      onWater(
        tints.crimson,
        post(0, -16, 124, 4, bark),
        at(0, -48, squareSail(96, 80, paper, stripes(96))),
        limb('M66 -18Q104 -30 92 -78', 18, 8, wood),
        solid('M86 -76q2 -18 16 -12l16 8l-4 8l-12 -2z', wood, dot(100, -81, 1.6)),
        limb('M-66 -18Q-104 -30 -94 -72q8 -14 14 0', 18, 3, wood),
        solid(
          'M-90 -34Q0 -18 90 -34Q80 0 50 0H-50Q-80 0 -90 -34',
          wood,
          line('M-90 -20Q0 -2 90 -20', 0.5),
        ),
        spread(7, -60, 60, (x, i) =>
          shape(oval(x, -25, 9), i % 2 ? gold : accent, dot(x, -25, 2), 0.8),
        ),
      ),
  ],
  'old-travellers-caravan': [
    'Old covered wagon',
    () =>
      onLand(
        wagon(canvasTop(92), 100),
        at(-58, -18, barrel()),
        at(106, 2, figure('bison', 80, wood)),
      ),
  ],
  'pagoda-ship': [
    'Pagoda ship',
    () =>
      onWater(
        tints.crimson,
        at(66, -26, junkSail(44, 84)),
        at(12, -22, junkSail(58, 128)),
        at(-58, -34, pagoda(54, 3)),
        hull(210, 30),
      ),
  ],
  shipwreck: ['Shipwreck', () => onWater(wreck(), at(-84, 2, boulder(54, 40)))],
  'shipwrecks-pirate-fort': [
    'Pirate fort of shipwrecks',
    () =>
      onWater(
        tints.rust,
        at(10, -110, [
          line('M0 0V-70', 1.1),
          shape('M0 -70q24 -6 48 2v30q-24 -8 -48 -2z', soot, at(24, -44, skull(22))),
        ]),
        at(6, -78, tower(40, 42, 'battlements', { wall: wood, skin: 'planks' })),
        at(-34, -70, shack()),
        at(0, -46, turn(7, flip(hull(160)))),
        at(56, 0, boulder(110, 56)),
        at(-36, -2, turn(-8, hull(180, 36))),
        at(96, -2, turn(-62, hull(84))),
      ),
  ],
  'trojan-horse': ['Trojan horse', () => onLand(figure('trojan-horse', 140, wood))],
  'wagon-house': [
    'Wagon house',
    () =>
      onLand(
        wagon(
          [
            house(96, 44, 'side', { skin: 'timber', d: 14, hasSmoke: true }),
            at(-26, -50, tower(24, 34, 'flag')),
          ],
          116,
        ),
      ),
  ],
  'wooden-strange-vehicle': [
    'Wooden land yacht',
    () =>
      onLand(
        tints.ochre,
        post(0, -40, 110, 5, bark),
        at(0, -72, squareSail(70, 70, accent)),
        at(-78, -76, [post(0, 36, 36), sails(34)]),
        at(0, -20, hull(160)),
        at(-42, -26, gear(28, wood)),
        wheel(48, -18, 19),
      ),
  ],
  'wrecked-plane': [
    'Wrecked plane',
    () =>
      onLand(
        at(30, -34, smoke(18, rock)),
        sunken(at(0, -14, turn(20, airliner()))),
        at(-70, 8, turn(8, solid('M-30 0L24 -16L34 0z', paper))),
        at(44, -16, flame(34)),
        at(50, 0, rubble(80, 5)),
      ),
  ],
  'fishing-boat': [
    'Fishing boat',
    () => onWater(line('M-24 -12L-52 -44V-8', 0.8), boat(), at(24, -60, birds(), 0.6)),
  ],
  'pirate-ship': [
    'Pirate ship',
    () => onWater(tints.crimson, flip([sailingShip(soot), at(6, -66, skull(34))])),
  ],
  'hay-cart': [
    'Hay cart',
    () =>
      onLand(
        wagon([
          at(20, -30, turn(24, [line('M0 0V-44M-6 -58v14h12v-14M0 -44v-14', 0.9)])),
          crown(0, -14, 46, 28, straw),
        ]),
      ),
  ],
}
