/*
 * Supplies the surface of buildings: wall patterns, doors, windows, gates, stairs and battlements.
 * A pattern takes the size of a wall that stands on the origin and is centred on it, and returns
 * marks for the caller to place inside the wall's outline. `merlons` differs in that it returns a
 * piece of path text to be built into an outline.
 */
import { between, chance, spread, times } from '../pen/chance.mjs'
import { line, shape, wash } from '../pen/marks.mjs'
import { arch, rect } from '../pen/outlines.mjs'
import { bark, ink, stone } from '../pen/palette.mjs'

/** Patterns for a wall `w` wide and `h` high. They overshoot: clip them to the wall. */
export const skins = {
  plain: () => [],
  // One brick mark for about every 330 square units, so a wall of 60 by 33 gets 6. They fall at
  // random and may overlap.
  masonry: (w, h) =>
    times(Math.round((w * h) / 330), () => {
      // Heights are rounded to steps of 5, so that the scattered bricks still lie in courses.
      const [x, y] = [between(-w / 2, w / 2 - 6), -Math.round(between(0, h) / 5) * 5]
      return line(`M${x} ${y}h9${chance(0.5) ? 'm-5 0v-4.5m-5 0h9' : ''}`, 0.4)
    }),
  logs: (w, h) => times(Math.ceil(h / 3.5), i => line(`M${-w} ${-6 * i}H${w}`, 0.45)),
  planks: (w, h) => spread(Math.round(w / 3.5), -w, w, x => line(`M${x} 6V${-h * 1.8}`, 0.4)),
  timber: (w, h) => [
    line(`M${-w} ${-h}H${w}M${-w} ${-h * 0.55}H${w}M0 ${-h}v${-w}`, 0.7),
    spread(4, -w / 2, w / 4, (x, i) =>
      line(
        `M${x} ${-h}v${h * 0.45}m0 ${i % 2 ? -h * 0.45 : 0}l${w / 4} ${h * (i % 2 ? 0.45 : -0.45)}`,
        0.6,
      ),
    ),
  ],
  bands: (w, h) =>
    times(Math.ceil(h / 26), i =>
      line(`M${-w / 2} ${-26 * i - 24}q${w / 2} ${w * 0.2} ${w} 0`, 0.55),
    ),
  glass: (w, h) =>
    times(Math.floor(h / 10), i => line(`M${-w * 0.38} ${-10 * i - 7}H${w * 0.38}`, 1.2)),
  grid: (w, h) =>
    times(Math.floor(h / 12), i =>
      spread(Math.round(w / 10), -w / 2 + 7, w / 2 - 7, x => wash(rect(x, -12 * i - 4, 4, 5.5))),
    ),
  // Keeps at least one row on a low wall, unlike `glass` and `grid`, which draw nothing below a
  // height of 10 or 12.
  arcade: (w, h) => times(Math.max(1, Math.floor(h / 26)), i => arches(w, -26 * i - 3, 12, 18)),
}

export const door = (w = 11, h = 18, x = 0, y = 1) => wash(arch(x, y, w, h))
export const slit = (x, y, h = 9) => wash(arch(x, y, h * 0.48, h))

export const arches = (w, y, size, h) =>
  spread(Math.max(1, Math.floor(w / (size * 1.55))), -w / 2 + size, w / 2 - size, x =>
    wash(arch(x, y, size, h)),
  )

/**
 * A wall of 66 by 50 gets 3 columns and 2 rows, with the slits at -10 and -34. In the lowest row
 * those within 9 of the middle are left out to make room for a door.
 */
export function windows(w, h) {
  const columns = Math.max(2, Math.round(w / 22))
  const rows = Math.max(1, Math.floor(h / 24))
  return times(rows, row =>
    spread(
      columns,
      -w / 2 + w / 5,
      w / 2 - w / 5,
      x => (row > 0 || Math.abs(x) > 9) && slit(x, -row * 24 - 10, 8.5),
    ),
  )
}

/** A gate with a stone surround and a portcullis. */
export const gate = (w = 24, h = 32, fill = stone) => [
  shape(arch(0, 1, w * 1.35, h + w * 0.18), fill, [], 0.7),
  wash(arch(0, 1, w, h), ink, [
    spread(4, -w * 0.3, w * 0.3, x => line(`M${x} ${-h}v${h * 0.55}`, 0.5, bark)),
    line(`M${-w} ${-h * 0.62}H${w}`, 0.5, bark),
  ]),
]

/** Steps that rise from the origin, narrowing from `w` to `topW`. */
export const stairs = (w, h, topW = w * 0.7, fill = stone) =>
  shape(
    `M${-w / 2} 0L${-topW / 2} ${-h}h${topW}L${w / 2} 0z`,
    fill,
    times(Math.ceil(h / 5), i => line(`M${-w} ${-5 * i}H${w}`, 0.45)),
    0.8,
  )

/** The top edge of a battlement, from left to right. */
export function merlons(w, y, size = 7) {
  // Teeth and gaps are equally wide, and there is one gap fewer than teeth so that both ends are
  // teeth. A width of 63 with size 7 gives 5 teeth and 4 gaps of 7 each.
  const count = Math.max(2, Math.round((w / size + 1) / 2))
  const step = w / (count * 2 - 1)
  const tooth = `v${-size * 0.85}h${step}v${size * 0.85}`
  // Starts with a line command, so the caller's path must already have a starting point, and it
  // ends at the right corner on height `y`.
  return `L${-w / 2} ${y}${times(count, () => tooth).join(`h${step}`)}`
}
