/*
 * Works out a starting centre for each group: a place on a circle plus the group's own bias, then
 * a few small pushes between hostile pairs, then a clamp into the view. The pushes change the
 * centres in place, so each pair and pass builds on the ones before.
 */
import type { GraphGroup, GraphGroupHostility } from '@shared/planning/graph-preferences'
import { clamp } from '@shared/utils/clamp'
import type { Point, Size } from '../../graphs/box'

const HOSTILITY_PASSES = 3
const EDGE_DISTANCE = 24

/** Spreads the groups' centres on a circle, and nudges hostile pairs apart. */
export function seedGroupCenters(
  groups: readonly GraphGroup[],
  { width, height }: Size,
  hostilities: readonly GraphGroupHostility[],
): ReadonlyMap<string, Point> {
  const side = Math.min(width, height)
  const radius = clamp(0.32 * side, 80, 260)
  const centers = new Map(
    groups.map(({ id, forces }, index) => {
      const angle = (2 * Math.PI * index) / groups.length
      const x = width / 2 + radius * Math.cos(angle) + forces.centerBiasX
      const y = height / 2 + radius * Math.sin(angle) + forces.centerBiasY
      return [id, { x, y }]
    }),
  )
  for (let pass = 0; pass < HOSTILITY_PASSES; pass += 1) {
    for (const { sourceGroupId, targetGroupId, strength, distance } of hostilities) {
      const [source, target] = [centers.get(sourceGroupId), centers.get(targetGroupId)]
      // On a side of 300, a distance of 500 becomes 240 and one of 10 becomes 40.
      const wanted = Math.min(Math.max(40, distance), 0.8 * side)
      // Skips pairs that name an unknown group; a negative strength counts as 0 and never
      // attracts.
      if (source && target) pushApart(source, target, wanted, Math.max(0, strength))
    }
  }
  const within = (value: number, length: number) => {
    // In a view narrower than 48 the margin is half its length, so both limits meet in the middle
    // instead of crossing.
    const margin = Math.min(EDGE_DISTANCE, length / 2)
    return clamp(value, margin, length - margin)
  }
  return new Map(
    [...centers].map(([id, { x, y }]) => [id, { x: within(x, width), y: within(y, height) }]),
  )
}

type Center = { x: number; y: number }

function pushApart(source: Center, target: Center, wanted: number, strength: number): void {
  const [across, down] = [target.x - source.x, target.y - source.y]
  const distance = Math.hypot(across, down) || 1
  if (distance >= wanted) return
  // Dividing by the distance makes `across` and `down` a direction. Centres 100 apart that want
  // 220 at strength 1 each move 120 / 220 * 0.5, about 0.27.
  const share = (((wanted - distance) / wanted) * strength * 0.5) / distance
  source.x -= across * share
  source.y -= down * share
  target.x += across * share
  target.y += down * share
}
