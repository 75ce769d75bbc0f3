import { clamp } from '@shared/utils/clamp'
import { groupPairs } from '@shared/utils/group-pairs'
import { modulo } from '@shared/utils/modulo'
import type { GraphNode, Orbit } from './build-graph'

// The centre of the drawing is the origin. Angles run clockwise; -π/2 is straight up.

export type Point = { readonly x: number; readonly y: number }
export type Sector = { readonly center: number; readonly halfWidth: number }
export type OrbitPlace = { readonly angle: number; readonly sector: Sector | null }
export type OrbitRadii = Readonly<Record<Orbit, number>>

/** The room that one node takes on its orbit. */
export const NODE_SPACING = 50
/** Beyond the outermost orbit, for half a name of the usual text size. */
const GRAPH_MARGIN = 46
export const NODE_RADIUS = 12
const ORBIT_GAP = 56
const FULL_TURN = 2 * Math.PI
const THREAD_ORBIT_TURN = 0.3 * Math.PI

const typeKeyOf = ({ entity }: GraphNode) => `${entity.type}:${entity.typeId ?? 'untyped'}`
const rankOf = ({ threadRank }: GraphNode) => threadRank ?? Number.MAX_SAFE_INTEGER

/** Gives each node an equal slot on its orbit. The nodes of one type stand side by side, in a sector. */
export function assignOrbitAngles(nodes: readonly GraphNode[]): ReadonlyMap<string, OrbitPlace> {
  const places = new Map<string, OrbitPlace>()
  for (const orbit of ['relationship', 'mention']) {
    const sorted = nodes
      .filter(node => node.orbit === orbit)
      .sort(
        (a, b) =>
          typeKeyOf(a).localeCompare(typeKeyOf(b)) ||
          rankOf(a) - rankOf(b) ||
          a.id.localeCompare(b.id),
      )
    const groups = groupPairs(sorted.map(node => [typeKeyOf(node), node]))
    const slot = FULL_TURN / sorted.length
    // The orbits begin at different angles, or a few nodes would stand in one line with the centre.
    let start = orbit === 'relationship' ? -Math.PI / 2 : -Math.PI / 2 + THREAD_ORBIT_TURN
    for (const group of groups.values()) {
      const width = group.length * slot
      const sector =
        groups.size > 1 ? { center: start + width / 2, halfWidth: (width - slot / 2) / 2 } : null
      for (const [index, { id }] of group.entries())
        places.set(id, { angle: start + (index + 0.5) * slot, sector })
      start += width
    }
  }
  return places
}

/**
 * The orbits fill a drawing of this size, and grow beyond it when their nodes need the room. `reach` is
 * how far the drawing extends from its centre, names included.
 */
export function layOutOrbits(nodes: readonly GraphNode[], size: number, textScale: number) {
  const margin = GRAPH_MARGIN * textScale
  const needed = (orbit: Orbit) =>
    (nodes.filter(node => node.orbit === orbit).length * NODE_SPACING) / FULL_TURN
  const available = size / 2 - margin
  const hasThreads = needed('mention') > 0
  const relationship = Math.max(
    ORBIT_GAP,
    needed('relationship'),
    available * (hasThreads ? 0.55 : 0.8),
  )
  const mention = hasThreads ? Math.max(relationship + ORBIT_GAP, needed('mention'), available) : 0
  const radii: OrbitRadii = { center: 0, relationship, mention }
  return { radii, reach: Math.max(relationship, mention) + margin }
}

/** The point of an orbit at an angle, or at the nearest angle that lies in the sector. */
export function pointOnOrbit(angle: number, radius: number, sector?: Sector | null): Point {
  const offset = sector && modulo(angle - sector.center + Math.PI, FULL_TURN) - Math.PI
  const allowed = sector
    ? sector.center + clamp(offset!, -sector.halfWidth, sector.halfWidth)
    : angle
  return { x: radius * Math.cos(allowed), y: radius * Math.sin(allowed) }
}

const NAME_ABOVE = -NODE_RADIUS - 5
const NAME_BELOW = NODE_RADIUS + 13

/**
 * The centre of a node's name, relative to the node, so that names don't overlap. Near the top and bottom of
 * an orbit, names are moved outwards, away from their neighbours. At its sides, the inner orbit has its names
 * above the nodes, the outer one below.
 */
export function nameOffset({ x, y }: Point, orbit: Orbit, width: number): Point {
  if (orbit === 'center') return { x: 0, y: NAME_BELOW }
  const radius = Math.hypot(x, y)
  const [cosine, sine] = [x / radius, y / radius]
  const overhang = Math.max(0, width / 2 - NODE_RADIUS)
  return {
    x: clamp(4 * cosine, -1, 1) * clamp(2 * Math.abs(sine) - 1, 0, 1) * overhang,
    y: sine < (orbit === 'mention' ? -0.4 : 0.4) ? NAME_ABOVE : NAME_BELOW,
  }
}

/** A line from the edge of one node to that of the other, moved sideways by `shift`. */
export function linkEnds(from: Point, to: Point, inset: number, shift: number) {
  const length = Math.hypot(to.x - from.x, to.y - from.y)
  const [dx, dy] = length > 0 ? [(to.x - from.x) / length, (to.y - from.y) / length] : [0, 0]
  return {
    x1: from.x + dx * inset - dy * shift,
    y1: from.y + dy * inset + dx * shift,
    x2: to.x - dx * inset - dy * shift,
    y2: to.y - dy * inset + dx * shift,
  }
}
