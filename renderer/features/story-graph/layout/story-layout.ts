import type { GraphGroup, GraphSettings } from '@shared/planning/graph-preferences'
import { groupPairs } from '@shared/utils/group-pairs'
import {
  forceCollide,
  forceLink,
  forceManyBody,
  forceRadial,
  forceSimulation,
  forceX,
  forceY,
} from 'd3-force'
import type { Point, Size } from '../../graphs/box'
import { primaryGroupOf } from '../model/node-matching'
import type { ShownStory, StoryGraphLink, StoryGraphNode } from '../model/story-graph-model'
import { seedGroupCenters } from './group-centers'

/** A node in the simulation, which moves it. `fx` and `fy` pin it while it is dragged. */
export type PlacedNode = StoryGraphNode & {
  x: number
  y: number
  fx?: number | null
  fy?: number | null
  readonly radius: number
  readonly group?: GraphGroup
  readonly neighbours: ReadonlySet<string>
}

export type PlacedLink = Omit<StoryGraphLink, 'source' | 'target'> & {
  readonly source: PlacedNode
  readonly target: PlacedNode
}

export type StoryLayout = ReturnType<typeof createStoryLayout>

const GOLDEN_ANGLE = Math.PI * (3 - Math.sqrt(5))

/** A stopped simulation of the story. Nodes that `previous` knows start where they were. */
export function createStoryLayout(
  story: ShownStory,
  settings: GraphSettings,
  view: Size,
  previous: ReadonlyMap<string, Point>,
) {
  const neighboursOf = groupPairs(
    story.links.flatMap(({ source, target }) => [
      [source, target] as const,
      [target, source] as const,
    ]),
  )
  const nodes = story.nodes.map((node, index): PlacedNode => {
    const neighbours = new Set(neighboursOf.get(node.key))
    const { x, y } = previous.get(node.key) ?? onSpiral(index, view)
    const size = Math.min(6, 2.4 + Math.sqrt(neighbours.size) * 0.8)
    const radius = settings.nodeSize * size * (settings.showImages && node.imageUrl ? 1.6 : 1)
    return { ...node, x, y, radius, neighbours, group: primaryGroupOf(node, settings.groups) }
  })
  const byKey = new Map(nodes.map(node => [node.key, node]))
  const links = story.links.map(
    (link): PlacedLink => ({
      ...link,
      source: byKey.get(link.source)!,
      target: byKey.get(link.target)!,
    }),
  )
  const simulation = forceSimulation(nodes)
    .stop()
    .force('link', linkForceOf(links, settings))
    .force(
      'charge',
      forceManyBody()
        .strength(-240 * settings.repelForce)
        .distanceMax(400 * settings.chargeDistance),
    )
    .force(
      'collide',
      forceCollide<PlacedNode>(({ radius }) => radius + 12),
    )
  for (const [name, force] of Object.entries(placingForces(settings, view))) {
    simulation.force(name, force)
  }
  return { nodes, links, byKey, simulation }
}

/** The initial position. Deterministic, so that the same story always looks alike. */
function onSpiral(index: number, { width, height }: Size): Point {
  const distance = 30 * Math.sqrt(index + 0.5)
  return {
    x: width / 2 + distance * Math.cos(index * GOLDEN_ANGLE),
    y: height / 2 + distance * Math.sin(index * GOLDEN_ANGLE),
  }
}

/** Links of busy nodes pull less, or a hub would draw its neighbours into a knot. */
function linkForceOf(links: PlacedLink[], { linkDistance, linkForce }: GraphSettings) {
  return forceLink<PlacedNode, PlacedLink>(links)
    .distance(linkDistance * 0.4)
    .strength(({ source, target, kind }) => {
      const degree = Math.min(source.neighbours.size, target.neighbours.size)
      return Math.min(1, (linkForce * (kind === 'mention' ? 0.3 : 0.7)) / degree)
    })
}

/** Pull each node to its group's centre, to the orphans' orbit, or to the middle of the view. */
function placingForces(settings: GraphSettings, view: Size) {
  const middle = { x: view.width / 2, y: view.height / 2 }
  const side = Math.min(view.width, view.height)
  const centers = seedGroupCenters(settings.groups, view, settings.groupHostilities)
  const isOrphan = (node: PlacedNode) => node.neighbours.size === 0
  const orbits = (node: PlacedNode) => settings.orphanOrbitEnabled && isOrphan(node) && !node.group
  const goal = ({ group }: PlacedNode) => (group && centers.get(group.id)) || middle
  const pull = (node: PlacedNode) => {
    if (node.group) return 0.3 * Math.max(0, node.group.forces.clusterStrength)
    return orbits(node) ? 0 : 0.08 * settings.centerForce
  }
  const radialStrength = (node: PlacedNode) => {
    if (orbits(node)) return 0.2 * settings.orphanOrbitStrength
    return isOrphan(node) ? 0 : 0.2 * settings.radialForce
  }
  // The graph takes the shape of its view: a wide one pulls less from the sides.
  const flatness = Math.sqrt(Math.max(1, view.width) / Math.max(1, view.height))
  return {
    radial: forceRadial<PlacedNode>(
      node => side * (orbits(node) ? settings.orphanOrbitOuterRadius : 0.2),
      middle.x,
      middle.y,
    ).strength(radialStrength),
    'group-x': forceX<PlacedNode>(node => goal(node).x).strength(node => pull(node) / flatness),
    'group-y': forceY<PlacedNode>(node => goal(node).y).strength(node => pull(node) * flatness),
  }
}

/** The topmost node at a point; `reach` widens small ones. */
export const findNodeAt = ({ nodes }: StoryLayout, { x, y }: Point, reach: number) =>
  nodes.findLast(node => Math.hypot(node.x - x, node.y - y) <= node.radius + reach)
