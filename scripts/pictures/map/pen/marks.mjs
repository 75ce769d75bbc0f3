import { along, boundsOf, contoursOf, edgesOf, moved, oval, polar } from './outlines.mjs'
import { ink, paper } from './palette.mjs'

/**
 * A drawing is a mark or a nested list of drawings, painted in order; falsy entries are skipped.
 * Things stand on the origin, so up is negative. Light falls from the left.
 */
export const marksOf = drawing => [drawing].flat(Infinity).filter(Boolean)

export const pointsOf = drawing =>
  marksOf(drawing).flatMap(mark =>
    ['fade', 'silhouette'].includes(mark.kind) ? pointsOf(mark.inside) : mark.contours.flat(),
  )

const mark = (kind, outline, rest) => ({ kind, contours: contoursOf(outline), weight: 1, ...rest })

/** A filled shape with an ink outline. `inside` is clipped to it. */
export const shape = (outline, fill = paper, inside = [], weight = 1) =>
  mark('shape', outline, { fill, inside: marksOf(inside), weight })

/** Colour without an outline. */
export const wash = (outline, fill = ink, inside = []) => shape(outline, fill, inside, 0)

/** A pen stroke that swells in the middle. */
export const line = (outline, weight = 0.65, fill = ink) => mark('line', outline, { weight, fill })

/** A translucent, hatched shadow. It darkens key colours without changing their channel. */
export const shadow = outline => mark('shadow', outline)

export const dot = (x, y, radius, fill = ink) => wash(oval(x, y, radius), fill)
export const shaded = (outline, fill, inside = []) =>
  shape(outline, fill, [inside, shadow(outline)])

/** Everything but the outline moved towards the light: clipped to the shape, a crescent. */
export function crescent(outline, dx, dy) {
  const contours = contoursOf(outline)
  return shadow([...contours, ...contours.map(points => moved(points, -dx, -dy))])
}

/** A rounded body: a shape with a shadow along its right side. */
export function solid(outline, fill = paper, inside = [], depth = 0.24) {
  const { width, height } = boundsOf(contoursOf(outline).flat())
  const dx = Math.min(width, height * 1.6) * depth
  return shape(outline, fill, [inside, crescent(outline, dx, dx * 0.22)])
}

export const ball = (x, y, radius, fill, inside) => solid(oval(x, y, radius), fill, inside)

/** A tapering tube along a path: trunks, roots, horns, tentacles, posts. */
export function limb(path, from, to, fill, rings = 0) {
  const [left, right] = edgesOf(along(path, 49), t => from + (to - from) * t)
  const outline = [...left, ...right.toReversed()]
  const bands = rings ? left.map((point, i) => i % rings === 1 && line([point, right[i]], 0.5)) : []
  const depth = Math.max(from, to) * 0.26
  return shape(outline, fill, [bands, crescent(outline, depth, depth * 0.5)], 0.85)
}

/** Fades a drawing out between two heights, so that it stands in whatever land is below it. */
export const fadeOut = (from, to, drawing) =>
  mark('fade', `M0 ${from}V${to}`, { inside: marksOf(drawing) })

function transformed(drawing, move, scale = 1) {
  return marksOf(drawing).map(each => ({
    ...each,
    contours: each.contours.map(points => points.map(move)),
    inside: each.inside && transformed(each.inside, move, scale),
    // small things get thinner lines, but not in proportion: they would vanish
    weight: each.weight * Math.min(1, scale) ** 0.4,
    gap: each.gap * scale,
  }))
}

export const at = (x, y, drawing, scale = 1) =>
  transformed(drawing, ([px, py]) => [x + px * scale, y + py * scale], scale)

export const stretch = (sx, sy, drawing) => transformed(drawing, ([x, y]) => [x * sx, y * sy])
export const flip = drawing => stretch(-1, 1, drawing)
export const mirrored = drawing => [flip(drawing), drawing]
export const warp = (move, drawing) => transformed(drawing, ([x, y]) => move(x, y))

export function turn(degrees, drawing) {
  const [cos, sin] = polar(degrees, 1)
  return transformed(drawing, ([x, y]) => [x * cos - y * sin, x * sin + y * cos])
}

/** The same part left and right of the middle, both lit from the left. */
export const pair = (x, y, draw, scale = 1) => [at(-x, y, draw(), scale), at(x, y, draw(), scale)]

/** Cuts off whatever is below the ground. */
export function sunken(drawing) {
  const { left, right, top } = boundsOf(pointsOf(drawing))
  return wash(`M${left - 9} 0V${top - 9}H${right + 9}V0z`, 'none', drawing)
}

/** The shadow that a flying thing casts on the land. */
export const castShadow = drawing => mark('silhouette', [], { inside: marksOf(drawing) })
