/*
 * Draws bridges and a pier as nested lists of marks, with later marks painted over earlier ones.
 * Heights are negative, since y grows downwards.
 */
import { spread, times } from '../pen/chance.mjs'
import { line, shaded, shape, solid } from '../pen/marks.mjs'
import { along } from '../pen/outlines.mjs'
import { bark, stone, wood } from '../pen/palette.mjs'
import { skins } from './facades.mjs'
import { post } from './scenery.mjs'

export function archBridge(w, h, count, fill = stone) {
  const span = w / count
  // The openings belong to the deck's own outline, which has just come down at the right end, so
  // they must run from right to left. For a width of 100 and two arches they span 42 to 8 and -8
  // to -42.
  const holes = times(
    count,
    i =>
      `H${w / 2 - i * span - span * 0.16}v${-h * 0.2}a${span * 0.34} ${h * 0.42} 0 0 0 ${-span * 0.68} 0V0`,
  )
  const deck = `M${-w / 2} 0V${-h * 0.75}Q0 ${-h * 1.3} ${w / 2} ${-h * 0.75}V0`
  return [
    shaded(
      `M${-w / 2} ${-h * 0.75}l9 -9Q9 ${-h * 1.3 - 11} ${w / 2 + 9} ${-h * 0.75 - 9}V-7L${w / 2} 0V${-h * 0.75}Q0 ${-h * 1.3} ${-w / 2} ${-h * 0.75}`,
      fill,
    ),
    solid(
      `${deck}${holes.join('')}z`,
      fill,
      [
        skins.masonry(w, h),
        line(`M${-w / 2} ${6 - h * 0.75}Q0 ${6 - h * 1.3} ${w / 2} ${6 - h * 0.75}`, 0.5),
      ],
      0.06,
    ),
  ]
}

export function ropeBridge([x1, y1], [x2, y2], sag = 22, missing = []) {
  // The middle of a quadratic curve lies halfway to its control point, so `sag` is doubled there
  // to make the rope hang by exactly `sag`.
  const curve = lift =>
    `M${x1} ${y1 - lift}Q${(x1 + x2) / 2} ${(y1 + y2) / 2 + sag * 2 - lift} ${x2} ${y2 - lift}`
  // About one plank for every 8 units of x, so the first end must be the left one. `missing` holds
  // plank indexes counted from 0.
  const planks = along(curve(0), Math.round((x2 - x1) / 8)).map(
    ([x, y], i) =>
      !missing.includes(i) && [
        shape(`M${x - 5} ${y + 4}l4 -9h6l-4 9z`, wood, [], 0.55),
        i % 2 && line(`M${x} ${y}v-18`, 0.45),
      ],
  )
  return [
    line(curve(0), 0.6),
    planks,
    line(curve(18), 0.8),
    post(x1, y1 + 3, 27),
    post(x2, y2 + 3, 27),
  ]
}

export const pier = w => [
  spread(Math.round(w / 22), -w / 2 + 5, w / 2, x => post(x, 6, 26, 5, bark)),
  shape(
    `M${-w / 2} -10l12 -12h${w}l-12 12z`,
    wood,
    spread(Math.round(w / 8), -w / 2, w / 2, x => line(`M${x} -10l12 -12`, 0.4)),
  ),
]
