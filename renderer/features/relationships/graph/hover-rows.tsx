/*
 * Lists the connections of the hovered node beside the drawing, one row for each relationship,
 * mention direction or analysis result. The sources are turned into rows of one shape and joined
 * in a fixed order, relationships first, so the markup needs no cases. Nothing is stored; the rows
 * follow from the props on each render.
 */
import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { nameWithHint, useNamesakeHints } from '@pages/foundation/data/mentions/namesakes'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { EntityLook } from '../entity-look'
import { type Graph, type GraphNode, relationshipsOf } from './build-graph'

type Props = {
  readonly graph: Graph
  readonly node: GraphNode
  readonly center: EntityLook | null
  readonly surface: string
}

type Row = {
  readonly label: string
  readonly name: string
  readonly color?: string | null
  readonly note?: string | null
}

/** How the node under the pointer is connected, in a line for each way. */
export function HoverRows({ graph, node, center, surface }: Props) {
  const { t } = useTranslation()
  const hintOf = useNamesakeHints()
  const { type, id, name } = node.entity
  // A node without a mention gets zeros, so it has no mention rows.
  const { incoming = 0, outgoing = 0 } = node.mention ?? {}
  // Returns a list of one row or none, ready to be spread. A missing centre gives none, because
  // the row ends in the centre's name.
  const towardsCenter = (count: number, text: 'outgoingMentions' | 'incomingMentions') =>
    count > 0 && center
      ? [{ label: t(`relationships.graph.${text}`, { count }), name: center.name }]
      : []
  const analysis = (found: unknown, text: 'dialogueInteraction' | 'suggestedConnection') =>
    found && center ? [{ label: t(`relationships.graph.${text}`), name: center.name }] : []
  // Relationship rows end in the hovered node's name, the others in the centre's. With 2 incoming
  // mentions and no outgoing ones, there is one mention row, labelled as outgoing with a count of
  // 2.
  const rows: Row[] = [
    ...relationshipsOf(graph, node.id).map(row => ({ ...row, name })),
    // These read from the hovered node: what comes in at the centre goes out there.
    ...towardsCenter(incoming, 'outgoingMentions'),
    ...towardsCenter(outgoing, 'incomingMentions'),
    ...analysis(node.mention?.dialogue, 'dialogueInteraction'),
    ...analysis(node.mention?.isSuggested, 'suggestedConnection'),
  ]
  return (
    <ul className="graph-hover-rows">
      <li className="truncate font-semibold">{nameWithHint(name, hintOf(type, id))}</li>
      {rows.map(({ label, name, color, note }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two rows may read the same
        <li key={index}>
          <p className="truncate">
            <span
              className="me-1.5 inline-block size-1.5 rounded-full bg-current align-middle text-muted-foreground"
              style={{ color: colorForSurface(color, surface) }}
            />
            {label} → {name}
          </p>
          {note && <p className="truncate ps-3 text-muted-foreground italic">{note}</p>}
        </li>
      ))}
    </ul>
  )
}
