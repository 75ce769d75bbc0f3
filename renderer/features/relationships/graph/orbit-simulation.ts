import { drag } from 'd3-drag'
import {
  forceCollide,
  forceManyBody,
  forceRadial,
  forceSimulation,
  type SimulationNodeDatum,
} from 'd3-force'
import { select } from 'd3-selection'
import type { Graph, GraphNode, Orbit } from './build-graph'
import {
  assignOrbitAngles,
  linkEnds,
  NODE_RADIUS,
  NODE_SPACING,
  nameOffset,
  type OrbitRadii,
  pointOnOrbit,
  type Sector,
} from './orbit-layout'

/** Where each node last stood, so that one more connection does not scatter the others. */
export type RememberedAngles = Map<string, { readonly orbit: Orbit; readonly angle: number }>

type Body = SimulationNodeDatum & {
  x: number
  y: number
  readonly node: GraphNode
  readonly sector?: Sector | null
}

const DRAG_ALPHA = 0.3
const TICKS_TO_REST = 120

type Options = {
  readonly radii: OrbitRadii
  readonly remembered: RememberedAngles
  readonly isAnimated: boolean
}

/**
 * Lets the nodes slide apart on their orbits, and the writer drag them. React renders one `.graph-node`
 * and `.graph-link` for each, in the graph's order; positions are written here, outside its renders.
 * Returns a function that stops it.
 */
export function startOrbitSimulation(layer: SVGGElement, graph: Graph, options: Options) {
  const { radii, remembered } = options
  const bodies = placeBodies(graph, options)
  const byId = new Map(bodies.map(body => [body.node.id, body]))
  const nodes = select(layer).selectAll<SVGGElement, Body>('.graph-node').data(bodies)
  const names = select(layer).selectAll<SVGTextElement, Body>('.graph-node > text').data(bodies)
  const nameWidths = names.nodes().map(name => name.getComputedTextLength())
  const links = layer.querySelectorAll('.graph-link')

  const constrain = () => {
    for (const body of bodies) {
      const { id, orbit } = body.node
      const angle = keepOnOrbit(body, radii[orbit])
      remembered.set(id, { orbit, angle })
    }
  }
  const draw = () => {
    nodes.attr('transform', ({ x, y }) => `translate(${x} ${y})`)
    names.each(function (body, index) {
      const { x, y } = nameOffset(body, body.node.orbit, nameWidths[index]!)
      this.setAttribute('x', String(x))
      this.setAttribute('y', String(y))
    })
    for (const [index, { source, target, bidirectional }] of graph.links.entries()) {
      const { x1, y1, x2, y2 } = linkEnds(
        byId.get(source)!,
        byId.get(target)!,
        NODE_RADIUS,
        bidirectional ? 2.5 : 0,
      )
      for (const path of links[index]?.children ?? [])
        path.setAttribute('d', `M${x1} ${y1}L${x2} ${y2}`)
    }
  }
  const simulation = forceSimulation(bodies)
    .force('charge', forceManyBody().strength(-25))
    .force('collision', forceCollide(NODE_SPACING / 2))
    .force('orbit', forceRadial<Body>(({ node }) => radii[node.orbit]).strength(1))
    .on('tick', () => {
      constrain()
      draw()
    })
  if (!options.isAnimated) {
    simulation.stop()
    for (let tick = 0; tick < TICKS_TO_REST; tick += 1) {
      simulation.tick()
      constrain()
    }
  }
  draw()

  nodes.call(
    drag<SVGGElement, Body>()
      .clickDistance(4)
      .on('drag', (pointer: { x: number; y: number }, body) => {
        const { x, y } = pointOnOrbit(
          Math.atan2(pointer.y, pointer.x),
          radii[body.node.orbit],
          body.sector,
        )
        Object.assign(body, { fx: x, fy: y })
        simulation.alphaTarget(DRAG_ALPHA).restart()
      })
      .on('end', (_, body) => {
        Object.assign(body, { fx: null, fy: null })
        simulation.alphaTarget(0)
      }),
  )
  return () => void simulation.stop()
}

function placeBodies({ nodes }: Graph, { radii, remembered }: Options): Body[] {
  const places = assignOrbitAngles(nodes)
  return nodes.map(node => {
    const { angle = 0, sector } = places.get(node.id) ?? {}
    const last = remembered.get(node.id)
    const start = last?.orbit === node.orbit ? last.angle : angle
    return { node, sector, ...pointOnOrbit(start, radii[node.orbit], sector) }
  })
}

/** Puts a node back on its orbit, and takes the radial part out of its velocity. Returns its angle. */
function keepOnOrbit(body: Body, radius: number): number {
  Object.assign(body, pointOnOrbit(Math.atan2(body.y, body.x), radius, body.sector))
  const angle = Math.atan2(body.y, body.x)
  const { vx = 0, vy = 0 } = body
  const radial = vx * Math.cos(angle) + vy * Math.sin(angle)
  Object.assign(body, { vx: vx - radial * Math.cos(angle), vy: vy - radial * Math.sin(angle) })
  return angle
}
