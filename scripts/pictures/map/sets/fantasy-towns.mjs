/*
 * Builds a lookup table of fantasy settlement pictures in the same title-and-function form as the
 * dungeon table. Many entries get their function from a recipe: plain takes a style, a number and
 * options, while around also takes a function that supplies the centrepiece. Entries that need
 * scenery around the houses write their own function and call town, and those that set houses on a
 * creature or a rock place a cluster on it. Styles are objects holding builders such as low, tall
 * and tree beside values such as tint and cap; variants spread a style into a new object, so the
 * imported one stays unchanged.
 */
import { pier } from '../parts/bridges.mjs'
import { sailingShip, tortoise } from '../parts/craft.mjs'
import { door } from '../parts/facades.mjs'
import { gravestone } from '../parts/furnishings.mjs'
import { house, hut, mushroomHouse, pod, porthole } from '../parts/houses.mjs'
import { gear } from '../parts/machines.mjs'
import { menhir, pyramid } from '../parts/monuments.mjs'
import { boulder, cave, crag, floatingRock, peak, pit } from '../parts/mountains.mjs'
import {
  cloud,
  crystal,
  crystals,
  dune,
  flame,
  onLand,
  pond,
  post,
  rays,
  sparkles,
} from '../parts/scenery.mjs'
import { eye, face, tentacle, tusks } from '../parts/statuary.mjs'
import {
  alien,
  arcane,
  cocoon,
  desert,
  elven,
  fairy,
  frozen,
  fungal,
  gothic,
  medieval,
  orcish,
  royal,
  rustic,
  slum,
  steam,
  stony,
  tribal,
} from '../parts/styles.mjs'
import { chimney, tiers, tower } from '../parts/towers.mjs'
import { castle, town } from '../parts/towns.mjs'
import { deadTree, fern, fruitTree, greatTree, palm } from '../parts/trees.mjs'
import { palisade } from '../parts/walls.mjs'
import { between, jitter, pick, spread } from '../pen/chance.mjs'
import { figure } from '../pen/figure.mjs'
import { at, ball, flip, limb, line, pair, shape, solid, turn, wash } from '../pen/marks.mjs'
import { arch, oval } from '../pen/outlines.mjs'
import {
  accent,
  gold,
  ink,
  iron,
  leaf,
  paper,
  rock,
  sand,
  snow,
  soot,
  stone,
  tints,
  wood,
} from '../pen/palette.mjs'
import { around, cluster, fenced, plain, retinted, village, walled } from './town-recipes.mjs'

/**
 * Draws a rope from (x, y) straight down by drop, then a hut anchored 44 units below the rope's
 * end. For hangingHut(-120, -170, 44) the rope runs from y -170 to -126 and the hut is placed at
 * -82. The 44 is fixed and goes with the hut size of 40, so change the two together, or the hut
 * will no longer meet its rope. Varying drop alone is fine, as rope and hut move by the same
 * amount.
 */
const hangingHut = (x, y, drop) => [line(`M${x} ${y}v${drop}`, 0.8), at(x, y + drop + 44, hut(40))]

/**
 * The word tall has two roles: in a style it is a function that builds something, in the options a
 * number such as 0.3. Hand-placed numbers depend on each other. In the second hanging town, drop -
 * 118 puts each pod 52 below its rope's end, since the ropes start at -170. A spike in the city of
 * traps has its base from dx - 4 to dx + 4 at y 18 and its tip at y -6. The wandering city's legs
 * scale with x: for x = 74 the hip is at 51.8, the knee at 96.2 and the foot at 81.4, so they bow
 * outwards.
 */
export const fantasyTowns = {
  aliencity: ['Alien city', plain(alien, 17, { tall: 0.35 })],
  'angry-stone-village': [
    'Village of the angry stone',
    around(() => [menhir(96, 140), at(0, -92, face(66))], stony, 8, village),
  ],
  'another-shroom-town': ['Mushroom town', plain(retinted(fungal, tints.ochre), 10)],
  'arcane-village': ['Arcane village', around(() => at(0, -20, crystals(96)), arcane, 7, village)],
  'beetle-city': [
    'Beetle city',
    around(() => at(0, -30, figure('gold-scarab', 130, accent)), retinted(desert, tints.teal), 14, {
      tall: 0,
    }),
  ],
  'city-golem-01': [
    'City on a stone golem',
    () =>
      onLand(
        figure('rock-golem', 190, stone),
        at(0, -196, [solid(oval(0, 6, 96, 22), rock), cluster(medieval, 10, 0.66)]),
      ),
  ],
  'city-golem-02': [
    'City on an iron golem',
    () =>
      onLand(
        figure('robot-golem', 190, iron),
        at(0, -184, [solid(oval(0, 0, 84, 20), rock), cluster(steam, 6, 0.62)]),
      ),
  ],
  'city-of-traps': [
    'City of traps',
    () =>
      town({ ...stony, cap: 'spikes', tint: tints.crimson }, 12, {
        ...walled,
        landmark: [at(0, -96, gear(38, iron)), tower(50, 90, 'spikes', { wall: stone })],
        front: [-70, 70].map(x =>
          at(
            x,
            14,
            pit(
              76,
              ink,
              spread(6, -26, 26, dx => shape(`M${dx - 4} 18l4 -24l4 24z`)),
            ),
          ),
        ),
      }),
  ],
  cityofwizards: [
    'City of wizards',
    around(
      () =>
        tiers([
          [60, 80, 'battlements'],
          [42, 70, 'hat'],
        ]),
      arcane,
      19,
      { ...walled, tall: 0.3 },
    ),
  ],
  'cocoon-city': ['Cocoon city', around(() => pod(84, 170), cocoon, 20, { tall: 0.3 })],
  'cocoon-town': ['Cocoon town', plain(cocoon, 8)],
  'creature-back-city': [
    'City on a mammoth',
    () =>
      onLand(
        figure('mammoth', 220, wood),
        at(-14, -156, [solid(oval(0, 4, 78, 19), accent), cluster(medieval, 6, 0.6)]),
      ),
  ],
  'dark-mountain-castle-settlement': [
    'Dark mountain castle and town',
    () => [
      pair(84, -16, () => peak(190, 190, { sag: 1.5 })),
      town(gothic, 13, {
        tall: 0,
        landmark: crag(120, 80, at(0, 2, castle(gothic), 0.6), { fill: iron, turf: soot }),
      }),
    ],
  ],
  darkelvestown: [
    'Dark elves’ town',
    plain(
      {
        ...elven,
        // The overrides must follow the elven spread, because the later property wins; fields not
        // named here, if the style has them, stay elven. Being a function, low picks a new height
        // between 26 and 44 on each call, so neighbouring towers differ. Calling between once
        // outside the arrow would give them all the same height.
        low: () => tower(32, between(26, 44), 'bud', { wall: iron, hasDoor: true, isBlind: true }),
        // The range of 84 to 120 lies wholly above the 26 to 44 used for low, so a tall tower
        // outstrips a low one whatever heights are picked. It is also narrower, 24 against 32, and
        // has its own taper. The tall: 0.3 further down belongs to the options and does not
        // replace this builder.
        tall: () => tower(24, between(84, 120), 'spikes', { wall: iron, taper: 0.6 }),
        // Crystals take the place of the elven trees. The arrow fixes the size at 12 by 34 and
        // ignores whatever arguments a caller may pass, which handing over crystal itself would
        // not do.
        tree: () => crystal(12, 34),
        tint: tints.violet,
      },
      13,
      { tall: 0.3 },
    ),
  ],
  'dirty-orcish-city': [
    'Smoky orcish city',
    around(
      () => [at(34, 0, chimney(24, 120, soot)), tower(56, 96, 'horns', { wall: rock })],
      orcish,
      19,
      fenced,
    ),
  ],
  'elven-desert-port-docked-ship': [
    'Elven desert port, ship docked',
    () => [
      at(50, 60, pond(150, 40)),
      town({ ...elven, tree: palm }, 11),
      at(20, 84, pier(100)),
      at(124, 84, sailingShip(accent), 0.55),
    ],
  ],
  'elven-desert-port-ship': [
    'Elven desert port, ship under sail',
    () => [
      at(-60, 70, pond(160, 46)),
      at(70, 46, dune(190)),
      town({ ...elven, tree: palm }, 8, { tall: 0.3 }),
      at(-130, 96, flip(sailingShip()), 0.6),
    ],
  ],
  'elven-hamlet': ['Elven hamlet', plain(elven, 5, { tall: 0.1, trees: 0.5 })],
  'elven-treetop-city': [
    'Elven treetop city',
    () =>
      onLand(
        tints.teal,
        greatTree(),
        [
          [0, -252],
          [-92, -196],
          [92, -198],
          [-34, -168],
          [40, -160],
        ].map(([x, y]) => at(x, y, [solid(oval(0, 2, 32, 8), wood), elven.low()])),
        door(22, 36),
      ),
  ],
  'enchanted-leafy-village': [
    'Enchanted leafy village',
    () => [
      town(
        {
          ...rustic,
          // The style is put together inside the drawing function, so it is rebuilt for each
          // picture, and the hut's width argument is picked anew between 38 and 46 on each call.
          // With tall set to 0 in the options below, this builder largely sets the look of the
          // village.
          low: () => hut(between(38, 46), leaf, paper),
          // The offset is zero on purpose: at is used here only for its last argument, which
          // enlarges the tree to 1.2 times its size without shifting it. The arrow is needed
          // because tree must be a function that makes a new tree on each call, not one finished
          // drawing.
          tree: () => at(0, 0, fruitTree(), 1.2),
        },
        8,
        { tall: 0, trees: 0.35 },
      ),
      at(0, -44, sparkles(110, 60, 6)),
    ],
  ],
  'fairy-town': [
    'Fairy town',
    around(() => at(0, -110, figure('fairy', 60, accent)), { ...fairy, tall: fungal.tall }, 11, {
      tall: 0.3,
    }),
  ],
  'fangs-town': [
    'Town of fangs',
    () => [
      at(0, -24, [tusks(64, 150), tusks(108, 110)]),
      town(retinted(rustic, tints.crimson), 11, { tall: 0 }),
      at(0, 50, tusks(96, 64)),
    ],
  ],
  'goblin-daycare': [
    'Goblin nursery',
    () => [
      tints.thatch,
      palisade(
        96,
        42,
        [
          at(-10, -12, hut(66)),
          [
            [-58, 16],
            [12, 30],
            [56, 12],
          ].map(([x, y]) =>
            at(x, y, [solid('M-9 0L-6 -16H6L9 0z', wood), at(0, -12, figure('goblin', 36, leaf))]),
          ),
        ],
        12,
      ),
    ],
  ],
  goblinstown: [
    'Goblins’ town',
    around(
      () => [post(0, 0, 96, 8), at(0, -80, figure('goblin-head', 74, leaf))],
      { ...slum, low: () => pick(slum.low, tribal.low)() },
      13,
      { ...fenced, tall: 0.1 },
    ),
  ],
  'gothic-dark-city': [
    'Dark gothic city',
    around(
      () => [
        pair(26, 0, () => tower(28, 130, 'spire', { wall: iron })),
        house(44, 96, 'gable', { wall: iron, d: 2, pitch: 1, front: porthole(0, -78, 11) }),
      ],
      gothic,
      22,
      walled,
    ),
  ],
  'hanging-tree-town-2': [
    'Hanging tree town 2',
    () =>
      onLand(
        tints.ochre,
        [
          [-112, 30],
          [-62, 58],
          [64, 40],
          [114, 64],
        ].map(([x, drop]) => [line(`M${x} -170v${drop}`, 0.8), at(x, drop - 118, pod(38, 54))]),
        greatTree(),
      ),
  ],
  'hanging-tree-town': [
    'Hanging tree town 1',
    () =>
      onLand(
        tints.thatch,
        hangingHut(-120, -170, 44),
        hangingHut(-64, -170, 76),
        hangingHut(70, -170, 36),
        hangingHut(126, -170, 70),
        greatTree(),
        door(20, 32),
      ),
  ],
  'high-elves-capital-city': [
    'High elves’ capital',
    around(
      () =>
        tiers(
          [
            [70, 76, 'battlements'],
            [46, 64, 'battlements'],
            [30, 44, 'bud'],
          ],
          { wall: snow, skin: 'plain' },
        ),
      elven,
      27,
      { ...walled, tall: 0.3 },
    ),
  ],
  'ice-town': ['Ice town', around(() => crystals(130), frozen, 11)],
  'illuminati-town': [
    'Town of the all-seeing eye',
    around(
      () => [at(0, -124, rays(44, 70, 20)), pyramid(150, 160, sand), at(0, -100, eye(42))],
      royal,
      14,
      { tall: 0 },
    ),
  ],
  'imps-town': [
    'Imps’ town',
    around(
      () => [tower(40, 80, 'battlements', { wall: iron }), at(0, -86, figure('imp', 84, accent))],
      { ...orcish, tree: () => flame(34), tint: tints.fire },
      10,
      { tall: 0.1, trees: 0.3 },
    ),
  ],
  'kobold-castle-city': [
    'Kobold castle city',
    around(
      () => [
        at(0, -92, figure('dragon-head', 62, accent)),
        house(84, 92, 'battlements', { wall: rock, skin: 'masonry' }),
      ],
      { ...stony, cap: 'spikes', tint: tints.fire },
      16,
      walled,
    ),
  ],
  'kobold-town': [
    'Kobold town',
    around(
      () => [cave(180, 130), at(0, -76, figure('lizardman', 44, accent))],
      { ...tribal, tree: () => boulder(26), tint: tints.rust },
      8,
      village,
    ),
  ],
  'mushrooms-metropolis': [
    'Mushroom metropolis',
    around(() => mushroomHouse(130, 130), fungal, 25, { tall: 0.3 }),
  ],
  'new-fairytale-town': [
    'Fairy-tale town',
    around(() => at(0, -20, castle(fairy, { h: 160 }), 0.75), fairy, 15, { tall: 0 }),
  ],
  'organic-city': [
    'Organic city',
    around(
      () => [pair(44, 0, () => tentacle(150, pick(1, -1))), pod(70, 120)],
      { ...alien, tall: () => tentacle(100), tree: fern, tint: tints.rose },
      14,
    ),
  ],
  'spiked-city': [
    'Spiked city',
    around(
      () =>
        tiers(
          [
            [64, 80, 'spikes'],
            [40, 66, 'spikes'],
          ],
          { wall: iron },
        ),
      {
        ...gothic,
        cap: 'spikes',
        // Replaces the gothic tall builder, so it must stay after the spread. The 70 to 100 range
        // keeps these towers well below the centrepiece, whose two storeys of 80 and 66 are
        // stacked, and their width of 26 is less than that of either storey. The cap above is a
        // separate setting: this builder names its spikes itself and would not follow a change to
        // cap.
        tall: () => tower(26, between(70, 100), 'spikes', { wall: iron }),
      },
      16,
      { ...walled, tall: 0.3 },
    ),
  ],
  'turtle-city': [
    'Turtle city',
    () => onLand(tortoise(280, at(0, -4, cluster(medieval, 11, 0.78)), leaf)),
  ],
  'vampires-village': [
    'Vampires’ village',
    around(
      () => [
        tower(34, 90, 'spire', { wall: iron }),
        at(-52, -130, figure('bat', 52, soot)),
        at(50, -110, figure('bat', 38, soot)),
      ],
      { ...gothic, tree: () => pick(deadTree, gravestone)() },
      7,
      { tall: 0, trees: 0.5 },
    ),
  ],
  'verdant-city': [
    'Verdant city',
    around(() => at(0, -16, greatTree(), 0.62), retinted(elven, tints.moss), 19, {
      ...walled,
      trees: 0.5,
    }),
  ],
  'wandering-city': [
    'Wandering city',
    () =>
      onLand(
        [-74, -28, 28, 74].map(x => [
          limb(`M${x * 0.7} -84L${x * 1.3} -52L${x * 1.1} -4`, 17, 9, iron, 8),
          solid(arch(x * 1.1, 2, 26, 14), iron),
        ]),
        solid(
          'M-106 -104Q-80 -62 0 -62T106 -104z',
          rock,
          spread(7, -66, 66, x => porthole(x, -80)),
        ),
        shape(oval(0, -104, 106, 20), sand),
        at(0, -108, cluster({ ...medieval, tall: steam.tall }, 9, 0.75)),
      ),
  ],
  'weird-alien-city': [
    'Weird alien city',
    around(
      () => [
        limb('M0 0C40 -50 -36 -80 0 -130', 36, 12, stone, 4),
        at(0, -150, [ball(0, 0, 34, accent), eye(54, gold)]),
      ],
      { ...alien, tall: () => tentacle(96, pick(1, -1)), tint: tints.teal },
      12,
      { tall: 0.3 },
    ),
  ],
  weirdlivingvillage: [
    'Living village',
    plain(
      {
        ...rustic,
        // Makes a house with legs, eyes and a mouth, and turns the whole group by one jittered
        // angle so that the parts stay joined. Legs start at y -14 while the house is placed at
        // -12, an overlap of 2 that hides the joint; a gap would show if the house were raised
        // further. Eyes and mouth are given in the house's own coordinates, so the eyes at -22 end
        // up at -34 in the group. The mouth's curve dips only to -4.5, halfway to its control
        // point at 2, and so stays above the base of the wall.
        low: () =>
          turn(jitter(7), [
            pair(10, 0, () => limb('M0 -14V0h-7', 5, 4, wood)),
            at(
              0,
              -12,
              house(42, 32, 'gable', {
                d: 16,
                front: [pair(10, -22, () => eye(15)), wash('M-9 -11Q0 2 9 -11z')],
              }),
            ),
          ]),
        tint: null,
      },
      5,
      village,
    ),
  ],
  'sky-town': [
    'Sky town',
    () => [
      floatingRock(240, at(0, -6, cluster(royal, 11, 0.8))),
      at(-96, 70, cloud(110, 26)),
      at(90, 100, cloud(90, 22)),
    ],
  ],
}
