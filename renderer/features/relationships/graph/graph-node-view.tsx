/*
 * Draws one node of the graph around its own origin, with its icon, an optional dot for a dialogue
 * or suggestion, and its name, and makes it work like a button. Pointer and keyboard events are
 * passed up as node ids or null. It is memoized, so a change of hover re-renders just the nodes
 * whose props change, as long as the callbacks keep their identity.
 */
import { colorForSurface } from '@pages/foundation/concepts/concept-style'
import { useTranslation } from '@pages/foundation/texts/translate'
import { resolveConceptColor } from '@shared/colors/hex-color'
import { shortenName } from '@shared/utils/cut-text'
import { type KeyboardEvent, memo } from 'react'
import { EntityIcon } from '../entity-look'
import type { GraphNode } from './build-graph'

/**
 * Applies to the drawn name; the accessible label keeps the full one.
 */
const LONGEST_LABEL = 14

type Props = {
  readonly node: GraphNode
  readonly surface: string
  readonly isFaded: boolean
  readonly isSelected: boolean
  readonly onHover: (id: string | null) => void
  readonly onSelect: (id: string | null) => void
}

/** A circle for a concept, a rounded square for a segment. */
export const GraphNodeView = memo(function GraphNodeView({
  node,
  surface,
  isFaded,
  isSelected,
  onHover,
  onSelect,
}: Props) {
  const { t } = useTranslation()
  const { id, entity, orbit } = node
  const { name } = entity
  const isCenter = orbit === 'center'
  // Also used as the corner radius for entities that aren't segments, which turns the square into
  // a circle.
  const half = isCenter ? 12 : 10
  const iconSize = isCenter ? 16 : 14
  // The centre can't be selected. It is left out of the tab order too, but still reports hovering.
  const select = () => !isCenter && onSelect(id)
  const onKeyDown = (event: KeyboardEvent) => {
    if (!['Enter', ' ', 'Escape'].includes(event.key)) return
    // Keeps the space bar from scrolling the page. Other keys have returned by now and keep their
    // usual effect.
    event.preventDefault()
    // Clears the selection whichever node has the focus, even if another one is selected.
    if (event.key === 'Escape') onSelect(null)
    else select()
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: a drawing has no button element
    <g
      role="button"
      tabIndex={isCenter ? -1 : 0}
      className="graph-node"
      aria-label={t('relationships.graph.showConnectionsFor', { name })}
      aria-pressed={isSelected}
      data-orbit={orbit}
      opacity={isFaded ? 0.2 : 1}
      color={colorForSurface(resolveConceptColor(entity.color, entity.typeColor), surface)}
      onPointerEnter={() => onHover(id)}
      onPointerLeave={() => onHover(null)}
      onClick={select}
      onKeyDown={onKeyDown}
    >
      <rect
        x={-half}
        y={-half}
        width={2 * half}
        height={2 * half}
        rx={entity.type === 'segment' ? 4 : half}
      />
      <g transform={`translate(${-iconSize / 2} ${-iconSize / 2})`} pointerEvents="none">
        <EntityIcon entity={entity} surface={surface} size={iconSize} />
      </g>
      {(node.mention?.isSuggested || node.mention?.dialogue) && (
        <circle cx={10} cy={-10} r={3} fill="var(--primary)">
          <title>
            {t(
              `relationships.graph.${node.mention.dialogue ? 'dialogueInteraction' : 'suggestedConnection'}`,
            )}
          </title>
        </circle>
      )}
      <text>{shortenName(name, LONGEST_LABEL)}</text>
    </g>
  )
})
