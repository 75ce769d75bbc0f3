import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { memo } from 'react'
import type { GraphCard } from '../layout/graph-cards'
import type { GraphLink } from '../layout/layout-segment-graph'

type LinkProps = {
  readonly link: GraphLink
  readonly source: GraphCard
  readonly target: GraphCard
  readonly surface: string
}

export const SegmentGraphLink = memo(function SegmentGraphLink(props: LinkProps) {
  const { link, source, target, surface } = props
  const middle = { x: (source.x + target.x) / 2, y: (source.y + target.y) / 2 }
  const path =
    link.kind === 'image'
      ? curveBetweenSides(source, target)
      : `M${source.x},${source.y}C${source.x},${middle.y} ${target.x},${middle.y} ${target.x},${target.y}`
  return (
    <g data-link-kind={link.kind} style={{ color: colorForSurface(link.color, surface) }}>
      <path d={path} />
      {link.label && (
        <text x={middle.x} y={middle.y - 6}>
          {link.label}
        </text>
      )}
    </g>
  )
})

function curveBetweenSides(source: GraphCard, target: GraphCard): string {
  const direction = target.x >= source.x ? 1 : -1
  const from = source.x + (direction * source.width) / 2
  const to = target.x - (direction * target.width) / 2
  const middle = (from + to) / 2
  return `M${from},${source.y}C${middle},${source.y} ${middle},${target.y} ${to},${target.y}`
}
