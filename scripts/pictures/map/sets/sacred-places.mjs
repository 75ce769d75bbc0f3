/*
 * Composes the map pictures of shrines, idols, enchanted trees and infernal places, stored by id
 * as a title and a function that returns marks. Small local helpers shape details that several
 * scenes or one crowded scene need, and the table combines them with the imported parts. Helpers
 * that roll random shades or positions do so when a scene function calls them, so nothing is fixed
 * at load time. A tints entry sits in the list of marks like any other item, and its place varies:
 * usually near the front, but last in the geyser scene. Scenes without onLand or onWater hand back
 * their plain array.
 */
import { door, gate, skins, stairs } from '../parts/facades.mjs'
import { basin, brazier, fountain, well } from '../parts/furnishings.mjs'
import { block, egg, house, porthole } from '../parts/houses.mjs'
import { gear, wheel } from '../parts/machines.mjs'
import { menhir, rotunda, rubble, stepPyramid, temple, treeHouse } from '../parts/monuments.mjs'
import { boulder, crag, hill, pit } from '../parts/mountains.mjs'
import {
  bolt,
  cloud,
  flame,
  geyser,
  onLand,
  onWater,
  pond,
  post,
  rays,
  sparkles,
  whirlwind,
} from '../parts/scenery.mjs'
import {
  crownOfGold,
  eye,
  face,
  plinth,
  raisedArms,
  robed,
  skull,
  stoneHand,
  tentacle,
  tusks,
} from '../parts/statuary.mjs'
import { gothic } from '../parts/styles.mjs'
import { column, cone, runes, tower } from '../parts/towers.mjs'
import { castle } from '../parts/towns.mjs'
import {
  branches,
  bush,
  creeper,
  crown,
  greatTree,
  leafBlade,
  mushroom,
  pine,
  roots,
} from '../parts/trees.mjs'
import { between, pick, spread } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  ball,
  dot,
  limb,
  line,
  mirrored,
  pair,
  shape,
  solid,
  turn,
  warp,
  wash,
} from '../pen/marks.mjs'
import {
  arc,
  arch,
  oval,
  polar,
  rough,
  scalloped,
  scatter,
  spiral,
  star,
  symmetric,
} from '../pen/outlines.mjs'
import {
  accent,
  bark,
  darker,
  gold,
  ink,
  iron,
  leaf,
  paper,
  rock,
  snow,
  soot,
  stone,
  tints,
  water,
  wood,
} from '../pen/palette.mjs'

/**
 * Presets robed as a carved figure by giving robe and skin the same stone colour and switching
 * hair on. The caller's options are spread last, so they win over the presets: the fountain passes
 * only an arms path and keeps the stone look. Calling it with no argument works too, because
 * spreading undefined adds nothing. An option passed explicitly as undefined does replace its
 * preset, however, so leave a key out to keep the default. The sea and wind goddesses call robed
 * directly, since they should not get the stone colours; a change here leaves them as they are.
 */
const goddess = options => robed({ robe: stone, skin: stone, hasHair: true, ...options })
/**
 * Draws an upper and a lower wing for the right side only and leaves the left to mirrored, so a
 * new point must keep a positive x. Both outlines return to their own starting point, which closes
 * them without a z. The starts, (4, -66) and (4, -64), lie 2 units apart so the wings seem to grow
 * from one joint, and sit 4 units off the axis, leaving a narrow gap that the body fills. The
 * upper wing peaks near y -106, not at its control point of -120. In the fairy statue the wings
 * come before the goddess in the list, so that she stands in front of them.
 */
const wings = fill =>
  mirrored([
    solid('M4 -66C20 -120 62 -112 50 -84Q40 -64 4 -66', fill),
    solid('M4 -64C40 -70 50 -40 34 -34Q16 -34 4 -64', fill),
  ])
/**
 * Makes one swelling with a crease across it. The shade factor, 1 or 0.85, is picked per call, so
 * neighbouring lumps in a cluster can separate visually without the caller choosing colours. The
 * crease starts on the left rim and arches over the centre: lump(-20, -8, 20) gives a curve from
 * (-40, -8) by control point (-20, -20) to (0, -2), passing the middle at y -12.5. Its right end,
 * at 0.3r below centre, falls about 4% of the radius outside the circle. The last argument to
 * rough also grows with the radius, 2.8 for r 20, to keep the wobble in proportion on small and
 * large lumps.
 */
const lump = (x, y, r) =>
  ball(
    x,
    y,
    r,
    darker(accent, pick(1, 0.85)),
    line(rough(`M${x - r} ${y}Q${x} ${y - r * 0.6} ${x + r} ${y + r * 0.3}`, 7, r * 0.14), 0.5),
  )
/**
 * Strews small flowers over a flat patch centred on x 0 and the given y. Scatter works around the
 * origin, so the height is added afterwards, once to the petals and once to the gold centre; both
 * must use the same sum or the centre slips off its flower. The vertical extent is derived as 45%
 * of rx: blossoms(46, -100, 7) asks for 7 points with extents 46 and 20.7. Flower size and the
 * fixed 17 do not scale, so a larger rx spreads the flowers out rather than enlarging them, and
 * tiny patches such as rx 13 still use the full-size flower.
 */
const blossoms = (rx, y, count) =>
  scatter(count, rx, rx * 0.45, 17).map(([x, dy]) =>
    shape(scalloped(oval(x, y + dy, 4), 5, 0.3), accent, dot(x, y + dy, 1.4, gold), 0.5),
  )
/**
 * Stands the shaft on the origin and puts a head of constant size at height h, so callers position
 * the weapon by its foot. For trident(150) the outer prongs start at -154, drop to -136 and join
 * in a curve whose lowest point is -129. The middle prong starts at -128, right by that curve, and
 * rises 36 to -164, 10 above its neighbours. Changing the curve therefore means moving the middle
 * prong's start as well. Keep h well above 22: at or below that value the middle prong would begin
 * at the foot of the shaft or beneath it.
 */
const trident = h => [
  line(`M0 0V${-h}`, 1.6),
  limb(`M-13 ${-h - 4}V${14 - h}Q0 ${28 - h} 13 ${14 - h}V${-h - 4}`, 4, 4, gold),
  limb(`M0 ${22 - h}v-36`, 5, 1, gold),
]
/**
 * Hangs seven triangles, 14 wide, from a line at y, with their points downward. The factor 0.7 +
 * |x| / w makes them shortest in the middle and longest at the corners: fangs(92, -92, 34) gives
 * 23.8 at x 0 and 40.8 at x 46, so tips reach -68.2 and -51.2. The factor appears twice, once
 * going down and once, negated, coming back up; both copies must match or the top edge tilts. A
 * tooth centred on w / 2 extends 7 beyond it, so w must be smaller than the mouth. A width of 0
 * would divide 0 by 0 and write NaN into the path.
 */
const fangs = (w, y, length) =>
  spread(7, -w / 2, w / 2, x =>
    shape(
      `M${x - 7} ${y}l7 ${length * (0.7 + Math.abs(x) / w)}l7 ${-length * (0.7 + Math.abs(x) / w)}z`,
    ),
  )
/**
 * Fans four curling strands out from the top of the beard. The sign of t chooses the side and its
 * size the distance from the middle, so the strands come in mirrored pairs, outer pair first and
 * inner pair after it. The second control point takes the opposite sign, which pulls a strand back
 * inward before it sweeps out and gives the S-shaped curl. With size 70, the strand for 0.3 starts
 * at x 14.7 and ends at (42, 49), while the one for 0.1 runs from 4.9 to (14, 49). In the eldritch
 * statue the head follows in the list and overlaps the roots.
 */
const beard = size =>
  [-0.3, 0.3, -0.1, 0.1].map(t =>
    limb(
      `M${t * size * 0.7} 0c${t * size} ${size * 0.3} ${-t * size * 0.4} ${size * 0.5} ${t * size * 1.3} ${size * 0.7}`,
      size * 0.17,
      1,
      accent,
    ),
  )

/**
 * Look scenes up by key, not by title: the two can number differently, as 'eldritch-growth-4' is
 * titled "Eldritch growth 2". In the other growth, tentacle height is 150 - |x|, so x -50 gives
 * 100 and x 20 gives 130, and the sign of x sets the side; an x of 0 would pass side 0. The
 * wishing well filters 26 rays by index, keeping 0 to 6 and 20 to 25, so a new count needs new
 * limits. The wind goddess is warped after placement: the shift is 0 at y -140 and about 27 at y
 * 0, which is why her cloud sits at x 22.
 */
export const sacredPlaces = {
  'ancient-eldritch-statue': [
    'Eldritch statue',
    () =>
      onLand(
        tints.moss,
        plinth(84, 26, [
          at(0, -30, figure('evil-bat', 130, stone)),
          solid(arch(0, 0, 62, 84), stone),
          at(0, -74, beard(70)),
          ball(0, -92, 26, accent),
          pair(11, -90, () => eye(17, gold)),
        ]),
      ),
  ],
  'ancient-mystic-observatory': [
    'Mystic observatory',
    () =>
      onLand(
        tints.teal,
        stepPyramid(
          150,
          3,
          [
            post(0, 0, 20, 10, gold),
            at(0, -62, [
              ball(0, 0, 15, accent),
              [0, 60, 120].map(degrees => turn(degrees, limb(oval(0, 0, 46, 17), 3.5, 3.5, gold))),
              limb(oval(0, 0, 47), 4, 4, gold),
            ]),
          ],
          { topShare: 0.5 },
        ),
      ),
  ],
  'corrupted-god': [
    'Corrupted god',
    () =>
      onLand(
        tints.violet,
        [-1, 1].map(side => [
          at(side * 20, -50, turn(side * 40, tentacle(90, side))),
          at(side * 44, 0, tentacle(76, side)),
        ]),
        at(0, 0, robed({ robe: iron, arms: raisedArms }), 1.4),
        at(0, -106, figure('daemon-skull', 46)),
      ),
  ],
  'corrupted-worldtree': [
    'Corrupted world tree',
    () =>
      onLand(
        tints.violet,
        greatTree(() => darker(accent, pick(1, 0.8)), iron),
        at(0, -86, eye(38, gold)),
        [-1, 1].map(side => at(side * 92, 10, tentacle(70, side))),
      ),
  ],
  'cursed-rock': [
    'Cursed rock',
    () =>
      onLand(
        tints.crimson,
        boulder(140, 130, iron),
        at(-4, -52, skull(46)),
        runes(-46, -12, 56, 6, accent),
        runes(40, -12, 56, 6, accent),
        rubble(150, 4),
      ),
  ],
  'cursed-stormy-tornado': [
    'Cursed tornado',
    () =>
      onLand(
        tints.violet,
        whirlwind(170, accent),
        at(0, -160, cloud(190, 40, iron)),
        at(-76, -150, bolt(), 1.3),
        at(84, -146, bolt()),
        rubble(80, 4),
      ),
  ],
  'cursed-stronghold': [
    'Cursed stronghold',
    () =>
      onLand(
        at(0, -170, cloud(190, 30, iron)),
        crag(
          200,
          26,
          castle(
            { ...gothic, tint: tints.violet },
            { towers: 3, h: 124, w: 150, cap: 'broken', tallCap: 'spikes' },
          ),
          { fill: iron, turf: soot },
        ),
        at(-84, -166, bolt()),
      ),
  ],
  'cursed-tree': [
    'Cursed tree',
    () =>
      onLand(
        tints.fire,
        [222, 270, 318].map(degrees => at(0, -84, branches(44, 18, { degrees, fill: iron }))),
        roots(80, iron),
        limb('M0 0Q-10 -50 0 -98', 54, 38, iron),
        at(-4, -58, face(36)),
      ),
  ],
  'cyborg-god': [
    'Machine god',
    () =>
      onLand(
        tints.teal,
        at(0, -112, gear(74)),
        mirrored([
          limb('M20 -60C90 -60 50 -10 96 0', 9, 9, accent, 2),
          limb('M16 -50C50 -40 40 -10 62 4', 8, 8, iron, 2),
        ]),
        plinth(70, 40, at(-5, 0, figure('cyborg-face', 120, stone)), iron),
      ),
  ],
  'demonic-medieval-temple': [
    'Demonic temple',
    () =>
      onLand(
        tints.crimson,
        pair(52, -2, () => tower(32, 104, 'horns', { wall: iron })),
        house(78, 70, 'gable', { wall: iron, pitch: 0.9, d: 4, front: gate(24, 36) }),
        at(0, -56, figure('daemon-skull', 44)),
        pair(84, 10, brazier),
      ),
  ],
  'demonic-torture-place': [
    'Place of torment',
    () =>
      onLand(
        tints.fire,
        at(-52, -4, [
          post(0, 0, 124, 8, bark),
          limb('M-6 -120h52', 7, 7, bark),
          line('M38 -118v18', 1),
          shape(arch(38, -46, 30, 56), 'none', [
            at(38, -48, skull(20)),
            line('M30 -46v-56M38 -46v-56M46 -46v-56M20 -76h40', 0.7),
          ]),
        ]),
        post(56, 0, 66, 7, bark),
        wheel(56, -72, 28),
        at(0, 10, pit(84, accent)),
        [-20, 2, 22].map(x => at(x, 20, flame(between(28, 42)))),
      ),
  ],
  'elder-gods-temple': [
    'Temple of the elder gods',
    () =>
      onLand(
        tints.teal,
        [-1, 1].map(side => at(side * 62, -20, tentacle(140, side))),
        stepPyramid(190, 3, block(64, 64, 10, iron, at(0, -34, eye(44)), 12), {
          fill: iron,
          topShare: 0.55,
        }),
      ),
  ],
  'eldritch-growth-4': [
    'Eldritch growth 2',
    () =>
      onLand(
        tints.moss,
        [
          [-46, 96],
          [40, 116],
          [-4, 150],
        ].map(([x, h]) => [
          limb(
            `M${x / 3} 0C${x * 1.5} ${-h * 0.4} ${x * 0.3} ${-h * 0.6} ${x} ${-h}`,
            22,
            8,
            accent,
            5,
          ),
          ball(x, -h, 19, accent),
          at(x, -h, eye(32, gold)),
        ]),
        lump(-20, -8, 20),
        lump(16, -6, 17),
      ),
  ],
  'eldritch-growth': [
    'Eldritch growth 1',
    () =>
      onLand(
        tints.violet,
        [-50, 48, -18, 20].map(x => at(x, 0, tentacle(150 - Math.abs(x), Math.sign(x)))),
        lump(-34, -10, 22),
        lump(36, -8, 20),
        lump(0, -16, 30),
        at(0, -18, eye(40, gold)),
      ),
  ],
  'fae-wood-structure-3': [
    'Fae bower',
    () =>
      onLand(
        tints.rose,
        wash(arch(0, 0, 100, 96), '#2b241c30'),
        [62, 40, 20].map(x =>
          mirrored(limb(`M${x} 2C${x * 1.5} -70 10 -90 -14 -140`, 11, 3, wood)),
        ),
        creeper('M-68 -30Q0 -70 68 -30', 3),
        blossoms(46, -100, 7),
      ),
  ],
  'fae-wood-structure': [
    'Fae gate',
    () =>
      onLand(
        tints.rose,
        mirrored([
          limb('M52 4C84 -60 60 -110 -16 -138', 24, 5, wood, 8),
          creeper('M60 0C30 -40 90 -80 20 -128', 4, 9),
        ]),
        at(0, -60, sparkles(24, 34, 4)),
        pair(74, 10, () => mushroom(22, 14)),
      ),
  ],
  'fairy-goddess-statue': [
    'Fairy goddess statue',
    () =>
      onLand(tints.ice, plinth(54, 16, [wings(accent), goddess(), at(0, -96, crownOfGold(), 0.8)])),
  ],
  'fairy-hermits-house': [
    'Fairy hermit’s house',
    () =>
      onLand(
        tints.crimson,
        roots(70),
        solid(symmetric('M-42 2Q-30 -30 -32 -70'), wood, [
          skins.planks(70, 70),
          door(20, 32),
          porthole(-10, -50, 7),
        ]),
        at(0, -68, cone(104, 56, leaf)),
        at(-58, 10, mushroom(34, 24)),
        at(52, 10, mushroom(24, 14)),
      ),
  ],
  'fairy-tree-house': [
    'Fairy tree house',
    () =>
      onLand(
        tints.rose,
        at(0, 0, greatTree(), 0.7),
        blossoms(92, -156, 16),
        treeHouse(tower(46, 34, 'hat', { hasDoor: true, isBlind: true }), -52),
      ),
  ],
  fairylushhouse: [
    'Lush fairy house',
    () =>
      onLand(
        tints.rose,
        house(66, 40, 'gable', { skin: 'timber', pitch: 0.9, cover: leaf, hasSmoke: true }),
        crown(34, -70, 28, 20),
        creeper('M-38 4Q-44 -50 0 -102', 3, 12),
        blossoms(24, -70, 5),
        pair(50, 8, () => [bush(18), blossoms(13, -13, 3)]),
      ),
  ],
  'god-torso-temple': [
    'Temple in a god’s torso',
    () =>
      onLand(figure('muscle-up', 170, stone), at(0, 6, temple(96, 44, 4, 4), 0.85), rubble(170, 4)),
  ],
  'hand-temple-noshadow': [
    'Temple in an open hand',
    () => [
      stoneHand(190),
      at(2, -42, [solid(oval(0, 8, 44, 10), stone), rotunda(56, 30)]),
      at(0, 2, stairs(26, 30, 20)),
    ],
  ],
  hellcastle: [
    'Infernal castle',
    () => [
      tints.fire,
      shape(rough(oval(0, 4, 140, 28), 30, 3), accent),
      castle(
        { ...gothic, wall: soot, tint: null },
        { towers: 5, h: 160, cap: 'fire', tallCap: 'horns' },
      ),
      [-120, -50, 56, 118].map(x => at(x, 20, flame(between(28, 44)))),
    ],
  ],
  hellmouth: [
    'Mouth of hell',
    () =>
      onLand(
        tints.fire,
        at(0, -104, tusks(52, 66)),
        solid(rough(arch(0, 0, 170, 156), 40, 2), iron),
        pair(32, -114, () => eye(36)),
        line('M-56 -136l44 14M56 -136l-44 14', 2),
        shape(arch(0, 0, 116, 90), ink, [
          [-26, 26, 0].map(x => at(x, 2, flame(58))),
          fangs(92, -92, 34),
        ]),
      ),
  ],
  'living-worldtree': [
    'Living world tree',
    () =>
      onLand(
        greatTree(),
        at(
          0,
          -112,
          [
            pair(14, 0, () => eye(24, leaf)),
            solid('M-3 2l-6 22h16z', wood),
            wash('M-16 34Q0 58 16 34Q0 40 -16 34'),
          ],
          1.15,
        ),
        at(0, -200, sparkles(170, 96, 7)),
      ),
  ],
  'magical-orb': [
    'Magical orb',
    () =>
      onLand(
        tints.teal,
        at(0, -96, rays(46, 70, 20)),
        ball(0, -96, 36, accent, at(0, -96, line(spiral(2, 26), 0.9, paper))),
        plinth(54, 22, tusks(14, 50, gold)),
      ),
  ],
  'pebble-god': [
    'Pebble god',
    () =>
      onLand(
        [
          [0, -22, 56, 24],
          [-52, -62, 14, 22],
          [52, -62, 14, 22],
          [0, -66, 42, 28],
          [0, -114, 30, 24],
          [3, -144, 14, 8],
        ].map(([x, y, rx, ry]) => solid(rough(oval(x, y, rx, ry), 20, 1), stone)),
        at(-2, -118, face(32, false)),
        at(-2, -66, line(spiral(2, 14), 0.9, accent)),
        rubble(130, 5),
      ),
  ],
  rootwalker: [
    'Root walker',
    () =>
      onLand(
        tints.ochre,
        [-84, 84, -50, 52, -16, 20].map(x =>
          limb(
            `M${x * 0.15} -84C${x} -120 ${x * 0.8} -40 ${x * 1.1} ${between(-4, 6)}`,
            16,
            3,
            wood,
            7,
          ),
        ),
        at(0, -130, branches(22, 12, { depth: 2, fill: wood, tip: () => leafBlade(20) })),
        solid(
          rough(oval(0, -106, 32, 36), 18, 2),
          wood,
          pair(13, -108, () => eye(19)),
        ),
      ),
  ],
  'sacred-blessed-wishing-well': [
    'Blessed wishing well',
    () =>
      onLand(
        tints.ochre,
        at(
          0,
          -70,
          rays(60, 84, 26).filter((_, i) => i < 7 || i > 19),
        ),
        at(
          0,
          -38,
          mirrored(
            solid('M36 -20C50 -60 84 -56 92 -66Q90 -44 78 -40Q80 -26 64 -26Q58 -12 36 -20', snow),
          ),
        ),
        well(),
      ),
  ],
  'sacred-egg-altar': [
    'Altar of the sacred egg',
    () =>
      onLand(
        tints.teal,
        at(6, -84, rays(48, 66)),
        plinth(
          76,
          30,
          egg(
            58,
            78,
            accent,
            scatter(7, 22, 28, 15).map(([x, y]) => dot(x, y - 36, 3.5, gold)),
          ),
        ),
        pair(66, 8, () => column(56)),
      ),
  ],
  'sacred-fountain-2': [
    'Sacred fountain 2',
    () =>
      onLand(
        basin(70, 14, [
          plinth(26, 10, goddess({ arms: 'M9 -74Q22 -62 32 -70' })),
          at(2, 0, mirrored(limb('M33 -82Q50 -80 50 0', 3, 7, water))),
        ]),
      ),
  ],
  'sacred-fountain': [
    'Sacred fountain 1',
    () =>
      onLand(
        pair(60, -18, () => column(84, 11)),
        limb(arc(0, -100, 60, 44, 180, 360), 11, 11, stone, 4),
        at(0, -146, shape(star(8, 16, 7), gold)),
        fountain(62),
      ),
  ],
  'sacred-geyser': [
    'Sacred geyser',
    () => [
      [215, 325].map(degrees => at(...polar(degrees, 78, 30), menhir(22, 56, stone, true))),
      pond(66, 22),
      geyser(140),
      [150, 30].map(degrees => at(...polar(degrees, 80, 36), menhir(22, 46, stone, true))),
      tints.teal,
    ],
  ],
  'stone-hand-noshadow': [
    'Stone hand with an orb',
    () => [
      tints.violet,
      at(4, -158, [rays(26, 42), ball(0, 0, 19, accent)]),
      stoneHand(134, line(spiral(2, 13), 0.9, accent)),
    ],
  ],
  thalassa: [
    'Goddess of the sea',
    () =>
      onWater(
        tints.teal,
        at(0, -126, shape(scalloped(oval(0, 0, 38), 11, 0), snow, rays(12, 44, 22))),
        at(0, 0, robed({ hasHair: true, arms: 'M9 -74Q22 -58 36 -68' }), 1.4),
        at(52, -4, trident(150)),
        at(-50, -96, ball(0, -8, 9, snow)),
      ),
  ],
  'the-eye': [
    'The eye',
    () => [
      tints.fire,
      rays(70, 104, 32),
      ball(0, 0, 62, stone),
      eye(116),
      line('M-52 -14Q0 -58 52 -14', 0.8),
    ],
  ],
  'the-sleeper': [
    'The sleeper',
    () =>
      onLand(
        at(44, 0, hill(220, 84, { fill: leaf })),
        at(56, -78, pine(), 0.5),
        at(-62, -38, turn(-68, [solid(oval(0, 0, 40, 50), stone), at(0, -6, face(54, false))])),
        limb('M10 -30Q-10 4 -76 0', 26, 18, stone),
        line('M-84 -100h12l-12 13h12M-60 -126h16l-16 17h16', 1.1),
      ),
  ],
  'triton-god': [
    'Triton',
    () =>
      onWater(
        tints.teal,
        limb('M30 0C50 -50 84 -40 84 -70', 30, 8, accent, 4),
        at(84, -68, shape('M0 4L-20 -26L0 -14L20 -28z', accent)),
        at(-62, 0, trident(160)),
        limb('M-20 -74L-42 -58L-62 -80', 16, 11, accent),
        limb('M20 -74L40 -52L26 -32', 16, 11, accent),
        solid(
          symmetric('M-20 0Q-16 -40 -32 -76L-8 -88'),
          accent,
          line('M-20 -60q10 8 20 0q10 8 20 0M0 -60v36', 0.6),
        ),
        at(0, -80, figure('triton-head', 64, accent)),
      ),
  ],
  'twisted-tree-ruins': [
    'Ruins with a twisted tree',
    () =>
      onLand(
        house(130, 56, 'ruin', { wall: stone, skin: 'arcade' }),
        limb('M-20 4C40 -50 -40 -80 14 -130', 24, 10, wood, 6),
        limb('M24 4C-40 -50 40 -80 -16 -130', 20, 8, wood, 6),
        crown(0, -158, 40, 22),
        crown(-36, -134, 32, 18),
        crown(38, -136, 32, 18),
        at(-84, 4, column(40, 12, true)),
        rubble(160, 5),
      ),
  ],
  'underground-god-shrine': [
    'Underground shrine',
    () =>
      onLand(
        tints.fire,
        boulder(240, 170, rock),
        shape(rough(arch(0, 0, 130, 120), 26, 3), ink, [
          at(0, -4, figure('meditation', 84, gold)),
          spread(5, -44, 44, x => shape(`M${x - 7} -126l7 ${between(24, 38)}l7 -38z`, rock)),
        ]),
        pair(56, 8, brazier),
      ),
  ],
  'wind-goddess': [
    'Wind goddess',
    () => [
      tints.ice,
      [
        [-62, -92],
        [66, -58],
        [-54, -36],
      ].map(([x, y]) =>
        at(x, y, [line(spiral(2, 15), 0.9), line(`M15 0Q10 26 ${-x * 0.8} 18`, 0.8)]),
      ),
      warp(
        (x, y) => [x + (y + 140) ** 2 * 0.0014, y],
        at(0, 0, robed({ hasHair: true, arms: raisedArms }), 1.4),
      ),
      at(22, 12, cloud(130, 28)),
    ],
  ],
  'world-tumor': [
    'World tumour',
    () =>
      onLand(
        tints.rose,
        roots(130, accent),
        [
          [0, -96, 36],
          [-42, -62, 36],
          [44, -58, 40],
          [-66, -20, 24],
          [72, -16, 22],
          [-8, -34, 44],
          [34, -8, 18],
          [26, -122, 14],
        ].map(([x, y, r]) => lump(x, y, r)),
      ),
  ],
}
