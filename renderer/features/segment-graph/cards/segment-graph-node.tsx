/*
 * Picks the component that draws a graph card and hands it the state it needs. Image and
 * relationship cards are told apart by the card's kind, the others by the type of the node they
 * hold.
 */
import { memo } from 'react'
import { Note } from '../../notes/note'
import { useGraph } from '../graph-context'
import type { GraphCard } from '../layout/graph-cards'
import { SegmentGraphFolderCard } from './folder-card'
import { SegmentGraphImageCard } from './image-card'
import { SegmentGraphRelationshipCard } from './relationship-card'
import { SegmentGraphSegmentCard } from './segment-card'

/**
 * The component is memoised, so it skips a render only if the card and the hover callback keep
 * their identity between renders of the parent.
 */
type NodeProps = {
  readonly card: GraphCard
  readonly isCollapsed: boolean
  readonly isHighlighted: boolean
  readonly autoFocus: boolean
  readonly onImageHover: (imageId: number | null) => void
}

/** The content of a card, by its kind. */
export const SegmentGraphNode = memo(function SegmentGraphNode({
  card,
  autoFocus,
  onImageHover,
  ...state
}: NodeProps) {
  const { projectId, focusNote } = useGraph()
  if (card.kind === 'image') return <SegmentGraphImageCard card={card} onHover={onImageHover} />
  if (card.kind === 'relationship') return <SegmentGraphRelationshipCard card={card} />
  // With images and relationships dealt with, the remaining cards carry a node and a colour.
  const { node, color } = card
  if (node.type === 'folder') return <SegmentGraphFolderCard node={node} color={color} {...state} />
  if (node.type === 'segment')
    return <SegmentGraphSegmentCard node={node} color={color} {...state} />
  // What is left is a note. Once it has taken the focus, the request is cleared in the context, so
  // that it is not repeated later.
  return (
    <Note
      note={node}
      projectId={projectId}
      loadsOwnCopy
      fallbackColor={color}
      footer={null}
      className="min-h-full"
      autoFocus={autoFocus}
      onAutoFocused={() => focusNote(null)}
    />
  )
})
