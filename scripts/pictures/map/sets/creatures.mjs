/*
 * Builds drawings of animals, monsters and some related places for a map, as a table from key to
 * title and draw function. Helpers above the table make pieces such as a rider, a koi or a dragon
 * seen from above, and the entries join these with ready figures, limbs and solids and wrap the
 * result in onLand, onWater or a plain list. Lists run from back to front, as in the dragon, whose
 * far wing comes before the near one and the body. Some entries ask between and jitter for numbers
 * while being drawn, so not all sizes and angles are written out here.
 */
import { sailingShip, shield, spear, standard, sword, tortoise, whale } from '../parts/craft.mjs'
import { skins } from '../parts/facades.mjs'
import { barrel, crate } from '../parts/furnishings.mjs'
import { house, pod, tipi, yurt } from '../parts/houses.mjs'
import { rotunda, rubble, stepPyramid, temple } from '../parts/monuments.mjs'
import { boulder, cave, crater, peak } from '../parts/mountains.mjs'
import { dune, flame, onLand, onWater, pond, post, rays, whirlwind } from '../parts/scenery.mjs'
import { eye, raisedArms, robed, skull, tentacle, tusks } from '../parts/statuary.mjs'
import { cone, dome } from '../parts/towers.mjs'
import { bush, crown, mushroom, palm, pine } from '../parts/trees.mjs'
import { between, jitter, spread } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import {
  at,
  ball,
  castShadow,
  dot,
  flip,
  limb,
  line,
  mirrored,
  pair,
  shadow,
  shape,
  solid,
  stretch,
  sunken,
  turn,
  warp,
  wash,
} from '../pen/marks.mjs'
import {
  along,
  arc,
  arch,
  oval,
  polar,
  rect,
  scatter,
  spiral,
  symmetric,
} from '../pen/outlines.mjs'
import {
  accent,
  bark,
  darker,
  gold,
  iron,
  leaf,
  paper,
  rock,
  sand,
  snow,
  soot,
  stone,
  straw,
  tints,
  wood,
} from '../pen/palette.mjs'

/**
 * Draws the fish straight along the x axis, nose at x 58 and tail reaching x -86, because curved
 * bends it afterwards and reads x as the way along the body. The side fins come from one template:
 * side 1 starts at 22,12 and reaches out to -2,34, and side -1 gives the same shape with y
 * negated. Their roots at y 12 and -12 lie inside the body, which is about 17 deep there on either
 * side, so the body has to come after the fins to hide the joins. The patches, eyes and back line
 * are inner marks of the body.
 */
const koi = () => [
  shape('M-46 2Q-70 -6 -84 -24Q-76 0 -86 18Q-66 14 -46 2', accent),
  [-1, 1].map(side =>
    shape(
      `M22 ${side * 12}q-4 ${side * 20} -24 ${side * 22}q6 ${-side * 12} 4 ${-side * 22}z`,
      accent,
    ),
  ),
  solid(
    'M58 0C50 -26 -10 -22 -54 2C-10 20 50 26 58 0',
    snow,
    [
      wash(oval(28, -4, 14, 12), accent),
      wash(oval(-12, 4, 15, 10), accent),
      dot(46, -7, 2.2),
      dot(46, 7, 2.2),
      line('M20 0H-24', 0.6),
    ],
    0.06,
  ),
]
/**
 * Bends a straight drawing round the origin: x becomes an angle and y a distance from the centre.
 * The line y 0 goes to radius 52, where 1.05 degrees cover about 0.95 units, so lengths along it
 * hardly change, while parts with negative y move outward and get stretched. Keep y below 52, or
 * the radius reaches zero and the drawing folds over. The koi is 144 long and takes up about 151
 * degrees, so a second one turned by 180 leaves gaps of about 29 degrees between them. The result
 * lies round the origin, so callers shift it with at.
 */
const curved = drawing => warp((x, y) => polar(270 + x * 1.05, 52 - y), drawing)

/**
 * Draws the dragon with its spine on x 0, the snout at y -104 and the tail running down to about y
 * 138. Two entries call it, one to colour it and one to pass it through castShadow, and both turn
 * it by 24 degrees, so a change here alters the dragon and its shadow together. The turn stays
 * with the callers because the drawing relies on its upright axis: mirrored and symmetric copy the
 * right or left half across x 0, and that works only while the body is not yet tilted. The
 * function takes no input and builds new marks on each call.
 */
function dragonFromAbove() {
  // Only the right wing is drawn, since the caller below mirrors it. The outline climbs from the
  // shoulder at 8,-22 to the wrist at 52,-66, goes out to the tip at 128,-36 and comes back in
  // scallops through 100,-6, 68,6 and 36,16. The three ribs run from the wrist to exactly those
  // scallop points, so a point moved in the outline has to be moved in the ribs as well, or a rib
  // will stop short of the edge or cross it. The shadow covers the part between the last rib and
  // the body, and its edge uses the same two points.
  const wing = shape(
    'M8 -22L52 -66L128 -36Q102 -28 100 -6Q78 -18 68 6Q46 -8 36 16Q22 4 8 14z',
    accent,
    [line('M52 -66L100 -6M52 -66L68 6M52 -66L36 16', 0.6), shadow('M52 -66L36 16L0 20V-22z')],
  )
  // The order hides the joins. The wing comes first, then the arm along its front edge, which
  // repeats the points 8,-22, 52,-66 and 128,-36, then the leg and the horn. The body comes last
  // and covers the roots: it is about 12 wide on each side at y -24, while the wing starts at x 8.
  // The tail begins at 0,20, inside the body that ends at y 42. Tail and tail tip stay outside
  // mirrored because they swing to one side, and a mirrored copy would give the dragon two tails.
  // The body path gives the left half only, and symmetric completes it.
  return [
    mirrored([
      wing,
      limb('M8 -22L52 -66L128 -36', 7, 2, accent),
      limb('M6 24l18 10l-2 18', 9, 4, accent),
      limb('M5 -80q12 6 12 20', 4, 1, paper),
    ]),
    limb('M0 20C0 70 40 80 14 124', 17, 2, accent, 4),
    shape('M14 120l-12 2l4 18l14 -12z', accent),
    solid(symmetric('M0 42Q-20 10 -12 -24Q-4 -44 -5 -68L-10 -80L-4 -104'), accent, [
      line('M0 -64V36', 0.7),
      pair(5, -86, () => dot(0, 0, 1.6)),
    ]),
  ]
}

/**
 * Draws one tube that stands at x on the ground line, h high and w wide at the rim. The turn lies
 * inside at, so the tube leans about its own foot, by 0.3 degrees for each unit of x: at -40 it
 * leans 12 degrees to the left, at 0 it stands upright. For h 124 and w 36 the half width is 9 at
 * the foot and 18 at the top, and the rim oval has the same 18 so that it meets the outline, with
 * a darker mouth about 12 wide on each side. The dots are moved up by h / 2, to the middle of the
 * tube.
 */
const spongeTube = (x, h, w) =>
  at(
    x,
    0,
    turn(x * 0.3, [
      solid(
        symmetric(`M${-w * 0.25} 0Q${-w * 0.65} ${-h * 0.6} ${-w / 2} ${-h}`),
        accent,
        scatter(6, w * 0.3, h * 0.4, 9).map(([dx, y]) => dot(dx, y - h / 2, 1.4)),
      ),
      shape(oval(0, -h, w / 2, w * 0.2), accent, wash(oval(0, -h, w * 0.34, w * 0.11))),
    ]),
  )
/**
 * Draws an armoured rider who faces right, with the origin at the seat, so callers place him by
 * the saddle of the animal. The leg goes down past the origin to y 20, and the torso spans y -8 to
 * -42. The helmet starts at -42, where the torso ends, and is 22 high, so the plume begins at its
 * top, at -64; a change in one height has to be carried to the parts above. Weapons are left to
 * the entries: the first boar knight lists spear and shield after the rider, while the second
 * lists the standard before him, behind his body.
 */
const rider = () => [
  limb('M0 -14l10 16l-4 18', 11, 8, iron),
  solid('M-11 -8L-9 -42H9L11 -8z', iron),
  solid(arch(0, -42, 18, 22), iron, line('M0 -54h9', 1.2)),
  limb('M-2 -64q-12 -12 -22 2', 6, 1, accent),
]
/**
 * Draws one loop of the serpent from x - w to x + w, with both ends at the water line. Both inner
 * points of the curve are at -h, and such a curve rises to three quarters of that, so h 76 gives a
 * crest at y -57. The spines follow a second curve that is 12.5 higher at the crest, at -69.5,
 * which puts their feet just under the upper edge of the 19 wide body; they come first so that the
 * body covers those feet. Each spine is turned by its place on the loop: -80 degrees at the left
 * end, 0 at the crest, 80 at the right end.
 */
const hump = (x, w, h) => [
  along(`M${x - w} -8C${x - w} ${-h - 14} ${x + w} ${-h - 14} ${x + w} -8`, 8).map(([px, py]) =>
    at(px, py, turn(((px - x) / w) * 80, shape('M-7 4L0 -12L7 4z', gold, [], 0.7))),
  ),
  limb(`M${x - w} 0C${x - w} ${-h} ${x + w} ${-h} ${x + w} 0`, 19, 19, accent, 4),
]

/**
 * Repeated parts are computed from small tables. The outer spider leg has x 112, knee -128 and
 * foot -6: it goes from 12,-62 to the knee at 78.4,-128 and then curves down to 112,-6. Behind the
 * massive crater, peaks follow the curved rim, since y is the distance from the middle times 0.22
 * minus 52: about -29 at x -104 but -43 at x -40. The kraken passes the sign of x to tentacle, so
 * left and right arms differ. The giant footprint holds the same outline twice, so edit both
 * copies together.
 */
export const creatures = {
  abstractalienstructure: [
    'Alien structure',
    () =>
      onLand(
        tints.teal,
        limb('M-50 0C-90 -90 60 -80 20 -160', 28, 4, stone, 5),
        limb('M54 0C90 -80 -70 -90 -34 -150', 24, 4, iron, 5),
        [
          [0, -40, 20],
          [-6, -140, 13],
          [62, -108, 9],
          [-68, -96, 7],
        ].map(([x, y, r]) => ball(x, y, r, accent)),
      ),
  ],
  'beast-footprint': ['Beast’s footprint', () => figure('flat-paw-print', 100, bark)],
  'beetle-cargo': [
    'Cargo beetle',
    () =>
      onLand(
        tints.teal,
        [-44, -6, 34].map(x => limb(`M${x} -30l${x / 4 - 12} 8l-4 24`, 8, 3, soot)),
        limb('M78 -38Q112 -44 108 -84', 13, 1, soot),
        solid(oval(68, -34, 22, 17), soot, dot(76, -38, 3, gold)),
        solid(
          'M-72 -24C-74 -92 58 -92 56 -24z',
          accent,
          line('M-70 -36Q-10 -50 30 -34M30 -24V-70M-34 -24V-76M4 -24V-76', 0.7),
        ),
        at(-30, -70, crate(30)),
        at(12, -70, barrel(), 1.4),
        at(-22, -102, crate(18)),
      ),
  ],
  'boar-knight': [
    'Boar knight 1',
    () =>
      onLand(
        figure('boar', 140, wood),
        at(-14, -104, [rider(), at(-10, -16, turn(72, spear(96))), at(-4, 0, shield(), 0.85)]),
      ),
  ],
  'boar-knight2': [
    'Boar knight 2',
    () =>
      onLand(
        tints.slate,
        flip([figure('boar', 140, iron), at(-14, -104, [at(16, 0, standard(96)), rider()])]),
      ),
  ],
  butterfly: [
    'Butterfly',
    () => [
      tints.fire,
      mirrored([
        solid(
          'M3 2C40 -4 70 20 52 48C34 70 8 40 3 2',
          accent,
          [dot(36, 34, 8, paper), dot(36, 34, 3.5)],
          0.08,
        ),
        solid(
          'M3 -2C16 -60 84 -76 82 -40C80 -6 40 6 3 -2',
          accent,
          [line('M4 -3L60 -52M4 -3L74 -30', 0.5), dot(60, -40, 9, paper), dot(60, -40, 4)],
          0.08,
        ),
        line('M1 -26Q6 -50 20 -56', 0.8),
      ]),
      solid(oval(0, 8, 6, 30), soot),
      ball(0, -24, 7, soot),
    ],
  ],
  butterflycatcher: [
    'Butterfly catcher',
    () =>
      onLand(
        tints.ochre,
        line('M24 -88L50 -130', 1.3),
        shape(
          'M50 -150Q96 -150 92 -118Q70 -116 54 -126z',
          snow,
          at(70, -112, skins.planks(50, 30)),
        ),
        limb(oval(52, -138, 7, 13), 2.5, 2.5, wood),
        robed({ robe: leaf, arms: raisedArms }),
        at(0, -95, cone(34, 10, straw)),
        at(-8, -126, figure('fairy', 28, accent)),
        at(-46, -104, flip(figure('fairy', 22, accent))),
      ),
  ],
  'crater-temple': ['Crater temple', () => [crater(190), at(-8, 14, temple(), 0.66)]],
  'demonic-whale': [
    'Demonic whale',
    () =>
      onWater(
        tints.crimson,
        [-24, -2, 20].map((x, i) => shape(`M${x - 10} ${-46 - i * 6}l2 -28l18 20z`, accent)),
        [48, 70].map(x => limb(`M${x} -58q-4 -26 -22 -36`, 12, 1, paper)),
        whale(
          soot,
          spread(6, 56, 100, x => shape(`M${x - 4} -23l4 13l4 -13z`, snow, [], 0.5)),
        ),
        at(56, -38, eye(20)),
      ),
  ],
  'dodo-bird': ['Dodo', () => onLand(tints.slate, figure('dodo', 120, accent))],
  dolphins: [
    'Dolphins',
    () =>
      onWater(
        tints.slate,
        at(44, -4, figure('dolphin', 76, accent)),
        at(-30, 0, figure('dolphin', 108, accent)),
      ),
  ],
  'draconic-creature-01': ['Wyvern', () => [tints.moss, figure('wyvern', 130, accent)]],
  'draconic-creature-02': [
    'Sea dragon',
    () => onWater(tints.teal, figure('sea-dragon', 130, accent)),
  ],
  'draconic-creature-03': ['Ring dragon', () => [tints.ochre, figure('ouroboros', 130, accent)]],
  dragon: [
    'Dragon',
    () =>
      onLand(
        tints.crimson,
        limb('M-36 -40C-90 -10 -130 -30 -112 -76', 26, 3, accent, 4),
        shape('M-112 -70l-12 -6l14 -22l8 24z', accent),
        [
          [22, 0.85],
          [0, 1],
        ].map(([x, scale]) =>
          at(
            x,
            -58,
            [
              shape(
                'M10 0L-8 -84L-100 -88Q-78 -70 -82 -50Q-58 -54 -54 -28Q-34 -32 -26 0z',
                gold,
                line('M-8 -84L-82 -50M-8 -84L-54 -28M-8 -84L-26 0', 0.6),
              ),
              limb('M10 0L-8 -84L-100 -88', 9, 2, accent),
            ],
            scale,
          ),
        ),
        [-20, 36].map(x => limb(`M${x} -40l10 20l-6 18h14`, 15, 7, darker(accent))),
        limb('M20 -46C70 -50 40 -100 66 -116', 34, 16, accent, 4),
        solid(
          oval(0, -46, 48, 24),
          accent,
          shape(oval(6, -20, 44, 13), gold, skins.planks(90, 30), 0.6),
        ),
        limb('M-26 -46l12 22l-14 22h18', 24, 8, accent),
        limb('M26 -42l-4 22l4 20h14', 16, 8, accent),
        limb('M64 -126q-10 -16 -28 -16', 8, 1, paper),
        at(104, -110, turn(104, flame(52))),
        solid(
          'M54 -118Q62 -136 80 -128L106 -120l-2 7L82 -112l18 10l-4 5Q62 -98 54 -118',
          accent,
          dot(76, -121, 2.4),
        ),
      ),
  ],
  dragonslair: [
    'Dragon’s lair',
    () =>
      onLand(
        tints.crimson,
        cave(220, 150),
        at(-4, -10, figure('dragon-head', 66, accent)),
        limb('M60 6C130 10 130 -40 104 -56', 16, 2, accent, 4),
        at(-10, 14, dome(84, 18, gold)),
        at(-66, 18, skull(18)),
      ),
  ],
  elephant: ['Elephant', () => onLand(figure('elephant', 140, stone))],
  'feral-kin': ['Feral kin', () => onLand(figure('werewolf', 130, wood))],
  'flag-bearing-turtle': [
    'Flag-bearing turtle',
    () => onLand(tints.crimson, tortoise(140, standard(92, 56), leaf)),
  ],
  'ghostly-hurricane': [
    'Ghostly hurricane',
    () =>
      onWater(
        tints.ice,
        whirlwind(170, accent),
        at(4, -104, skull(42, snow)),
        at(-76, -66, flip(figure('ghost', 44, snow))),
        at(66, -40, figure('ghost', 38, snow)),
      ),
  ],
  'giant-alien-spider': [
    'Giant alien spider',
    () =>
      onLand(
        tints.violet,
        mirrored(
          [
            [112, -128, -6],
            [90, -140, 0],
            [66, -112, 6],
            [42, -90, 10],
          ].map(([x, knee, foot]) =>
            limb(`M12 -62L${x * 0.7} ${knee}Q${x} ${knee * 0.6} ${x} ${foot}`, 11, 2, soot),
          ),
        ),
        ball(0, -96, 38, accent, at(0, -104, line(spiral(2, 20), 1, paper))),
        mirrored(limb('M10 -44q8 16 -6 26', 8, 1, paper)),
        ball(
          0,
          -58,
          23,
          soot,
          [
            [-11, -62],
            [0, -68],
            [11, -62],
            [-5, -53],
            [5, -53],
          ].map(([x, y]) => dot(x, y, 3.6, gold)),
        ),
      ),
  ],
  'giantbeast-footprint': [
    'Giant beast’s footprint',
    () => [
      shape(
        'M0 44Q-34 40 -40 6L-86 -48Q-44 -42 -20 -16Q-18 -56 0 -92Q18 -56 20 -16Q44 -42 86 -48L40 6Q34 40 0 44',
        rock,
        [
          at(
            3,
            14,
            shape(
              'M0 44Q-34 40 -40 6L-86 -48Q-44 -42 -20 -16Q-18 -56 0 -92Q18 -56 20 -16Q44 -42 86 -48L40 6Q34 40 0 44',
              bark,
              [],
              0.6,
            ),
          ),
          at(0, 22, pond(22, 10)),
        ],
      ),
      [
        [-62, 34],
        [-78, 20],
        [66, 36],
      ].map(([x, y]) => at(x, y, pine(), 0.42)),
    ],
  ],
  koifish: ['Koi', () => [tints.fire, pond(86, 62), at(8, 40, curved(koi()))]],
  koifish2: [
    'Pair of koi',
    () => [tints.crimson, pond(94, 90), curved(koi()), turn(180, curved(koi()))],
  ],
  'large-crater': ['Large crater', () => [crater(170), at(0, 44, rubble(190, 4))]],
  'large-creatures-hive': [
    'Giant hive',
    () =>
      onLand(
        tints.ochre,
        at(-54, -2, pod(60, 84)),
        at(56, 0, pod(54, 70)),
        at(0, 6, pod(104, 160)),
        [
          [-66, -126],
          [62, -112],
          [36, -172],
        ].map(([x, y]) => at(x, y, turn(jitter(50), figure('flying-beetle', 32, gold)))),
      ),
  ],
  'lazy-lion': [
    'Lazy lion',
    () =>
      onLand(
        tints.rust,
        limb('M-70 -14Q-112 -6 -104 -44', 7, 4, straw),
        crown(-104, -48, 7, 8, accent),
        solid(
          'M-78 0C-92 -62 -20 -50 30 -58V0z',
          straw,
          line('M-62 -34Q-26 -44 -32 -10', 0.7),
          0.1,
        ),
        solid('M-50 0q-2 -13 12 -13h22q10 4 6 13z', straw),
        crown(40, -48, 38, 40, accent),
        [24, 56].map(x => ball(x + 2, -70, 7, straw)),
        solid(
          'M20 -62Q42 -78 64 -62Q68 -34 42 -22Q16 -34 20 -62',
          straw,
          [
            line('M27 -53q5 5 10 0M47 -53q5 5 10 0M42 -40v6m-9 1q5 4 9 -1q4 5 9 1', 0.8),
            wash('M36 -45h12l-6 7z'),
          ],
          0.1,
        ),
        [14, 52].map(x =>
          solid(`M${x} 2q-2 -15 14 -15h14q11 5 7 15z`, straw, line(`M${x + 22} 2v-6m6 6v-6`, 0.5)),
        ),
      ),
  ],
  'massive-crater': [
    'Massive crater',
    () => [
      [-104, -40, 36, 100].map(x => at(x, Math.abs(x) * 0.22 - 52, peak(110, between(44, 60)))),
      crater(270, stone, at(0, 34, peak(84, 44))),
      at(-130, 70, pine(), 0.4),
      at(-112, 76, pine(), 0.35),
    ],
  ],
  'megalodon-attack': [
    'Megalodon attack',
    () =>
      onWater(
        tints.slate,
        at(-30, 0, figure('shark-jaws', 140, accent)),
        at(70, -10, turn(22, sailingShip()), 0.48),
      ),
  ],
  'mermaid-2': [
    'Mermaid on a rock',
    () =>
      onWater(
        tints.teal,
        boulder(110, 50),
        at(0, -48, [
          solid('M-13 -70Q0 -88 13 -70Q12 -50 6 -34H-26Q-12 -50 -13 -70', gold),
          limb('M-8 -48L-22 -26L-24 0', 7, 5, paper),
          solid('M-10 -52H10Q6 -34 10 -16H-10Q-6 -34 -10 -52', paper),
          limb('M8 -49L24 -44L14 -66', 7, 5, paper),
          shape('M50 24L82 6L72 28L86 44z', accent),
          limb('M0 -22C-6 8 34 -22 38 8Q42 30 60 26', 24, 6, accent, 3),
          pair(5, -42, () => ball(0, 0, 4.5, accent)),
          shape(oval(1, -64, 8, 10), paper, [
            dot(-1, -65, 1),
            dot(5, -65, 1),
            line('M0 -59h4', 0.4),
          ]),
        ]),
      ),
  ],
  mermaid: [
    'Mermaid',
    () => [tints.teal, figure('mermaid', 140, paper, wash(rect(0, 0, 140, 72), accent))],
  ],
  minotaur: [
    'Minotaur',
    () =>
      onLand(
        tints.rust,
        post(46, 0, 128, 5, bark),
        at(46, -108, mirrored(solid('M2 -6Q14 -8 22 -20Q32 0 22 20Q14 8 2 6z', iron))),
        mirrored([
          limb('M10 -50L20 -28L14 -6', 19, 9, accent),
          shape('M6 0l2 -9h12l4 9z', soot),
          limb('M20 -92Q42 -84 44 -62', 18, 10, accent),
          ball(44, -61, 7, accent),
        ]),
        solid(
          symmetric('M-15 -52Q-18 -74 -29 -96L-10 -106'),
          accent,
          line('M-19 -82q10 8 19 0q10 8 19 0M0 -82v24', 0.6),
        ),
        shape('M-17 -56h34l-8 28h-18z', straw),
        at(0, -118, [tusks(9, 30), mirrored(shape('M10 0l15 4l-13 5z', accent))]),
        solid(symmetric('M0 -88Q-10 -88 -9 -100Q-19 -122 0 -125'), accent, [
          shape(
            oval(0, -93, 10, 7),
            straw,
            pair(3.5, -94, () => dot(0, 0, 1.4)),
            0.6,
          ),
          mirrored(wash('M3 -108l8 -5q0 6 -8 5')),
        ]),
        line(arc(0, -89, 4, 5, 0, 180), 1, gold),
      ),
  ],
  'nomadic-turtle': [
    'Nomads’ turtle',
    () => onLand(tortoise(190, [at(-22, 4, yurt(58)), at(30, 8, tipi(46))], wood)),
  ],
  'octopdown-dragon-shadow': ['Shadow of a dragon', () => castShadow(turn(24, dragonFromAbove()))],
  'octopdown-dragon': ['Dragon from above', () => [tints.crimson, turn(24, dragonFromAbove())]],
  'praying-mantis': [
    'Praying mantis',
    () =>
      onLand(
        [-46, -8, 22].map(x => limb(`M-4 -44L${x} -34L${x * 1.3} 0`, 5, 2, darker(leaf))),
        solid('M4 -50Q-50 -70 -92 -30Q-40 -22 4 -40z', leaf, line('M0 -47Q-46 -48 -88 -31', 0.6)),
        limb('M-2 -44L30 -102', 13, 8, leaf),
        [8, 0].map(dx =>
          at(dx, -dx, [
            limb('M22 -86L40 -64', 7, 6, leaf),
            limb('M40 -64L60 -90', 7, 11, leaf, 6),
            limb('M60 -92Q74 -84 72 -64', 7, 1, leaf),
          ]),
        ),
        line('M30 -120Q26 -142 12 -148M38 -120Q46 -142 60 -146', 0.6),
        solid('M20 -119H48L37 -97z', leaf),
        [21, 47].map(x => ball(x, -117, 6, gold, dot(x + 1, -117, 1.8))),
      ),
  ],
  'sacred-sand-titan': [
    'Sand titan',
    () => [
      at(0, -140, rays(34, 56, 20)),
      figure('rock-golem', 160, sand),
      at(50, 4, dune(170, 26)),
      at(-46, 10, dune(190, 30)),
    ],
  ],
  'sea-serpent': [
    'Sea serpent',
    () =>
      onWater(
        tints.teal,
        limb('M-126 0Q-130 -30 -150 -44', 15, 1, accent, 5),
        hump(-80, 24, 56),
        hump(-2, 28, 76),
        limb('M62 0C84 -50 34 -90 76 -112', 24, 17, accent, 4),
        shape('M68 -118l-24 -14l14 20l-22 0l20 12z', gold),
        line('M104 -102l18 4l6 -4m-6 4l5 5', 0.8),
        solid(
          'M62 -112Q72 -132 92 -122L116 -114l-3 6L92 -106l16 10l-4 5Q68 -92 62 -112',
          accent,
          dot(86, -115, 2.4),
        ),
      ),
  ],
  'sleeping-griffin': [
    'Sleeping griffin',
    () =>
      onLand(
        tints.rust,
        limb('M-70 -12Q-108 6 -104 -34', 7, 4, straw),
        crown(-104, -38, 7, 8, accent),
        solid('M-78 0C-90 -60 -10 -56 40 -50V0z', straw, line('M-62 -30Q-30 -36 -36 -6', 0.7), 0.1),
        [0, 1, 2, 3].map(i =>
          solid(
            `M28 -48Q${-10} ${-100 + i * 16} ${-84 + i * 12} ${-78 + i * 17}Q-20 ${-44 + i * 8} 28 -36z`,
            accent,
            [],
            0.08,
          ),
        ),
        solid('M30 2q0 -12 14 -12h34l10 12z', gold),
        shape('M46 -54l-10 -22l22 14z', snow),
        solid(
          'M18 -44Q44 -72 74 -50Q86 -36 74 -20L48 -10l-4 -8l-12 4l0 -10l-12 0l4 -10z',
          snow,
          line('M58 -42q6 6 12 0', 0.9),
          0.1,
        ),
        solid('M76 -42Q102 -38 94 -12Q88 -24 72 -22z', gold),
        line('M84 -82h10l-10 11h10M102 -102h13l-13 14h13', 0.9),
      ),
  ],
  'small-crater': ['Small crater', () => crater(70, rock, at(4, 12, boulder(18, 14, iron)))],
  sporem: [
    'Spore creature',
    () =>
      onLand(
        tints.violet,
        mirrored([limb('M12 -14l6 14h10', 12, 8, paper), limb('M20 -44q24 2 28 -16', 9, 5, paper)]),
        at(
          0,
          -12,
          mushroom(104, 56, [pair(9, -34, () => dot(0, 0, 3.5)), wash(oval(0, -20, 5, 6))]),
        ),
        scatter(12, 84, 20, 18).map(([x, y]) =>
          shape(oval(x, y - 138, between(2, 4.5)), gold, [], 0.5),
        ),
      ),
  ],
  'squirrel-guard': [
    'Squirrel guard 1',
    () =>
      onLand(
        at(58, 0, spear(126)),
        figure('squirrel', 116, accent),
        at(30, -88, dome(30, 18, iron)),
      ),
  ],
  'squirrel-guard2': [
    'Squirrel guard 2',
    () =>
      onLand(
        tints.slate,
        at(-58, -40, turn(-18, stretch(1, -1, at(0, 62, sword(70))))),
        flip(figure('squirrel', 116, rock)),
        at(-34, -8, shield(), 1.4),
      ),
  ],
  'tube-sponges-2': [
    'Tube sponges 2',
    () => [
      tints.violet,
      pond(72, 16),
      [
        [-40, 50, 22],
        [38, 62, 24],
        [-18, 92, 26],
        [14, 76, 22],
        [-2, 40, 22],
        [24, 30, 18],
      ].map(size => spongeTube(...size)),
    ],
  ],
  'tube-sponges': [
    'Tube sponges 1',
    () => [
      tints.ochre,
      pond(60, 14),
      [
        [-22, 84, 32],
        [24, 66, 30],
        [0, 124, 36],
      ].map(size => spongeTube(...size)),
      at(6, 8, boulder(30, 16)),
    ],
  ],
  'turtle-god-living-temple': [
    'Turtle god’s living temple',
    () =>
      onLand(
        tints.ochre,
        tortoise(230, at(0, 10, stepPyramid(130, 3, rotunda(44, 24), { topShare: 0.55 })), leaf),
      ),
  ],
  'turtle-island': [
    'Turtle island',
    () =>
      onWater(
        tints.jungle,
        sunken(
          at(
            0,
            22,
            tortoise(
              220,
              [
                at(10, 8, peak(110, 66)),
                at(-46, 14, palm()),
                at(52, 16, palm(50)),
                at(-14, 18, bush()),
              ],
              leaf,
            ),
          ),
        ),
      ),
  ],
  'turtle-mount': [
    'Turtle mount',
    () =>
      onLand(
        tortoise(
          160,
          [
            shape('M-24 -2h48l-4 30h-40z', accent, line('M-24 20h48', 1.4, gold)),
            line('M12 -22Q60 -6 100 14', 0.7),
            at(0, 2, rider()),
          ],
          leaf,
        ),
      ),
  ],
  'water-demon-creature': [
    'Water demon',
    () =>
      onWater(
        tints.teal,
        [-1, 1].map(side => at(side * 66, 0, tentacle(96, side))),
        solid('M-50 0Q-44 -44 0 -48Q44 -44 50 0z', accent),
        at(0, -22, figure('fish-monster', 100, accent)),
      ),
  ],
  ziggurat: [
    'Ziggurat',
    () =>
      onLand(
        tints.teal,
        stepPyramid(210, 3, house(48, 26, 'battlements', { wall: accent, d: 12 }), {
          fill: sand,
          step: 32,
          topShare: 0.42,
        }),
      ),
  ],
  kraken: [
    'Kraken',
    () =>
      onWater(
        tints.crimson,
        [
          [-96, 84],
          [-58, 136],
          [60, 128],
          [98, 78],
        ].map(([x, h]) => at(x, 0, tentacle(h, Math.sign(x)))),
        solid(
          'M-36 0C-30 -30 -56 -50 -40 -88C-20 -124 30 -120 42 -84C52 -50 30 -30 36 0z',
          accent,
          pair(18, -32, () => eye(26, gold)),
        ),
      ),
  ],
  stag: ['Stag', () => onLand(tints.rust, figure('deer', 130, accent))],
}
