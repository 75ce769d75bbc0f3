/*
 * Renders the orbits, links and nodes as SVG and leaves their placement to the simulation. The
 * layout first derives the radii from the nodes, the available size and the text scale; the
 * elements are then rendered without positions, and a layout effect hands their layer to the
 * simulation. Hover and selection come in as nodes and affect opacity and line width, so they
 * change the look without restarting the movement.
 */
import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { useReducedMotion } from '@pages/foundation/kit/watch/use-media-query'
import { selectedTextScaleAtom } from '@pages/foundation/preferences/interface-preferences'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useAtomValue } from 'jotai'
import { useLayoutEffect, useMemo, useRef, useState } from 'react'
import { type Graph, type GraphLink, type GraphNode, touches } from './build-graph'
import { GraphNodeView } from './graph-node-view'
import { layOutOrbits } from './orbit-layout'
import { OrbitRing } from './orbit-ring'
import { type RememberedAngles, startOrbitSimulation } from './orbit-simulation'
import { useGraphZoom } from './use-graph-zoom'

type Props = {
  readonly graph: Graph
  readonly width: number
  readonly height: number
  readonly surface: string
  readonly hovered: GraphNode | undefined
  readonly selected: GraphNode | undefined
  readonly onHover: (id: string | null) => void
  readonly onSelect: (id: string | null) => void
  readonly onAdd?: () => void
}

export function GraphDrawing({
  graph,
  width,
  height,
  surface,
  hovered,
  selected,
  onHover,
  onSelect,
  onAdd,
}: Props) {
  const { t } = useTranslation()
  const drawing = useRef<SVGSVGElement>(null)
  const layer = useRef<SVGGElement>(null)
  // One Map for as long as the component is mounted, passed to every simulation that starts, so
  // that angles can carry over from one graph to the next.
  const [remembered] = useState<RememberedAngles>(() => new Map())
  const isAnimated = !useReducedMotion()
  const size = Math.min(width, height)
  const textScale = useAtomValue(selectedTextScaleAtom)
  const { radii, reach } = useMemo(
    () => layOutOrbits(graph.nodes, size, textScale),
    [graph, size, textScale],
  )
  // The last argument is the scale at which everything fits, and it never enlarges. With a size of
  // 400, a text scale of 1 and 30 related nodes, the radius is about 239 and the reach about 285,
  // which gives 400 / 570, or about 0.7.
  useGraphZoom(drawing, layer, Math.min(1, size / (2 * reach)))
  // A layout effect runs once the elements exist but before the browser paints, so unplaced nodes
  // aren't seen. What the call returns becomes the effect's cleanup, run before the next start and
  // on unmounting.
  useLayoutEffect(
    () => startOrbitSimulation(layer.current!, graph, { radii, remembered, isAnimated }),
    [graph, radii, remembered, isAnimated],
  )
  // Holds the ids at both ends of the links that touch the hovered node. Nodes outside this set
  // fade, but just while something is hovered.
  const neighbours = new Set(
    graph.links
      .filter(link => touches(link, hovered?.id))
      .flatMap(link => [link.source, link.target]),
  )
  return (
    // biome-ignore lint/a11y: Escape on a node does the same as a click beside the nodes
    <svg
      ref={drawing}
      role="group"
      tabIndex={-1}
      aria-label={t('relationships.graph.label')}
      viewBox={`${-width / 2} ${-height / 2} ${width} ${height}`}
      onClick={event => event.target === event.currentTarget && onSelect(null)}
    >
      <g ref={layer}>
        <OrbitRing radius={radii.relationship} onAdd={onAdd} />
        {radii.mention > 0 && <OrbitRing radius={radii.mention} onAdd={onAdd} />}
        {graph.links.map(link => (
          <g
            key={link.id}
            className="graph-link"
            data-kind={link.kind}
            opacity={linkOpacity(link, hovered, selected)}
            strokeWidth={touches(link, hovered?.id) ? 2.25 : 1.5}
          >
            <LinkPaths link={link} surface={surface} />
          </g>
        ))}
        {graph.nodes.map(node => (
          <GraphNodeView
            key={node.id}
            {...{ node, surface, onHover, onSelect }}
            isFaded={hovered !== undefined && node !== hovered && !neighbours.has(node.id)}
            isSelected={node === selected}
          />
        ))}
      </g>
    </svg>
  )
}

/** The line of a thread shows only while that thread is hovered or selected. */
function linkOpacity(
  link: GraphLink,
  hovered: GraphNode | undefined,
  selected: GraphNode | undefined,
) {
  // Selection plays no part for relationships: they are at full strength unless another node is
  // hovered, which dims them to 0.1.
  if (link.kind === 'relationship') return !hovered || touches(link, hovered.id) ? 1 : 0.1
  // A thread's own node is the target of its link. Hovering the centre therefore reveals no
  // threads, although it touches them. Number turns the result into an opacity of 1 or 0.
  return Number(
    [hovered, selected].some(node => node?.orbit === 'mention' && node.id === link.target),
  )
}

/** A line that stands for several types is shared out among their colours. */
function LinkPaths({ link, surface }: { readonly link: GraphLink; readonly surface: string }) {
  // Types that share a colour on this surface count once, so they don't split the line.
  const colors = [...new Set(link.segments.map(({ type }) => colorForSurface(type.color, surface)))]
  if (colors.length < 2) return <path stroke={colors[0]} />
  // The path counts as being as long as there are colours, and each copy draws one unit, moved
  // along by its index. With three colours, the second covers the stretch from 1 to 2 of 3, and
  // the long gap keeps its dash from repeating.
  return colors.map((color, index) => (
    <path
      key={color ?? 'none'}
      stroke={color}
      pathLength={colors.length}
      strokeDasharray={`1 ${colors.length}`}
      strokeDashoffset={-index}
    />
  ))
}
