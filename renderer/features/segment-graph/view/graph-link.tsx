import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { type CSSProperties, memo } from 'react'
import { boxOf, type GraphCard } from '../layout/graph-cards'
import type { GraphLink } from '../layout/layout-segment-graph'

type LinkProps = {
  readonly link: GraphLink
  readonly source: GraphCard
  readonly target: GraphCard
  readonly surface: string
}

export const SegmentGraphLink = memo(function SegmentGraphLink(props: LinkProps) {
  const { link, source, target, surface } = props
  const style = { color: colorForSurface(link.color, surface) }
  if (link.kind === 'related') return <RelatedLink {...props} style={style} />
  const middle = (source.y + target.y) / 2
  const path =
    link.kind === 'image'
      ? curveBetweenSides(source, target)
      : `M${source.x},${source.y}C${source.x},${middle} ${target.x},${middle} ${target.x},${target.y}`
  return (
    <g data-link-kind={link.kind} style={style}>
      <path d={path} />
    </g>
  )
})

/** How far a link between cards of one row hangs down. */
const SAG = 64

/** The lower edge of a card, without the room for the buttons below it. */
const footOf = (card: GraphCard) => boxOf(card).top + card.height

/** Joins the edges of two cards, not their centres: it is drawn above the cards, and must not cross their text. */
function RelatedLink({ link, source, target, style }: LinkProps & { style: CSSProperties }) {
  const [upper, lower] = source.y <= target.y ? [source, target] : [target, source]
  const top = footOf(upper)
  const isOneRow = boxOf(lower).top < top
  const end = isOneRow ? footOf(lower) : boxOf(lower).top
  const [down, up] = isOneRow ? [top + SAG, end + SAG] : [(top + end) / 2, (top + end) / 2]
  return (
    <g data-link-kind={link.kind} style={style}>
      <path d={`M${upper.x},${top}C${upper.x},${down} ${lower.x},${up} ${lower.x},${end}`} />
      <text x={(upper.x + lower.x) / 2} y={(top + end + 3 * (down + up)) / 8 - 6}>
        {link.label}
      </text>
    </g>
  )
}

function curveBetweenSides(source: GraphCard, target: GraphCard): string {
  const direction = target.x >= source.x ? 1 : -1
  const from = source.x + (direction * source.width) / 2
  const to = target.x - (direction * target.width) / 2
  const middle = (from + to) / 2
  return `M${from},${source.y}C${middle},${source.y} ${middle},${target.y} ${to},${target.y}`
}
