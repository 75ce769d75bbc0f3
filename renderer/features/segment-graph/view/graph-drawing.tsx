/*
 * Renders the part of the layout that touches the visible box, with the shift of a running drag
 * applied to the cards and to the ends of their links. Each card stands in a placed element that
 * carries its key, by which the gestures recognise it. Hover and focus are kept here, since they
 * decide which cards are highlighted and which stay rendered out of view.
 */
import { useSurface } from '@pages/foundation/concepts/concept-style'
import { useState } from 'react'
import { type Box, boxBetween, sizeOf, touches } from '../../graphs/box'
import { SegmentGraphNode } from '../cards/segment-graph-node'
import { boxOf, type GraphCard } from '../layout/graph-cards'
import type { SegmentGraphLayout } from '../layout/layout-segment-graph'
import { matchesSearch, treeKey } from '../layout/outline-tree'
import { SegmentGraphLink } from './graph-link'
import { type CardShift, shifted } from './use-card-gestures'

type GraphDrawingProps = {
  readonly layout: SegmentGraphLayout
  readonly visible: Box
  readonly shift: CardShift | null
  readonly marquee: Box | null
  readonly selection: ReadonlySet<string>
  readonly collapsed: ReadonlySet<string>
  readonly searchQuery: string
  /** The note whose card takes the caret. */
  readonly newNoteId: number | null
  readonly onReveal: (box: Box) => void
}

/** The links and cards in view. Gestures work on the layout, so the others need no element. */
export function GraphDrawing({ layout, visible, shift, marquee, ...props }: GraphDrawingProps) {
  const surface = useSurface('background')
  const [focusedKey, setFocusedKey] = useState<string>()
  const [hoveredImageId, setHoveredImageId] = useState<number | null>(null)
  // The key must be in the layout, for the ends of links too: a missing card would fail in
  // `shifted`.
  const cardAt = (key: string) => shifted(layout.cards.get(key)!, shift)

  const isNew = (card: GraphCard) => card.nodeType === 'task' && card.nodeId === props.newNoteId
  // A focused card keeps its element out of view, since removing it would lose the focus. The card
  // of a new note needs one to take the caret.
  const isShown = (card: GraphCard) =>
    touches(boxOf(card), visible) || card.key === focusedKey || isNew(card)
  const isHighlighted = (card: GraphCard) =>
    card.kind === 'tree' &&
    (matchesSearch(card.node, props.searchQuery) ||
      (card.node.type === 'segment' && card.node.images.some(({ id }) => id === hoveredImageId)))

  // The test uses the box between both cards, not the cards. A link from x 0 to x 5000 is thus
  // drawn in a view from 2000 to 3000 if the heights meet as well, though neither card is
  // rendered.
  const links = layout.links
    .map(link => ({ link, source: cardAt(link.sourceKey), target: cardAt(link.targetKey) }))
    .filter(({ source, target }) => touches(boxBetween(source, target), visible))
  const cards = [...layout.cards.keys()].map(cardAt).filter(isShown)
  // Links of kind `related` go in the layer after the cards, the others in the layer before them.
  const drawLinks = (areAbove: boolean) => (
    <svg className="graph-links" aria-hidden="true">
      {links
        .filter(({ link }) => (link.kind === 'related') === areAbove)
        .map(each => (
          <SegmentGraphLink key={each.link.key} {...each} surface={surface} />
        ))}
    </svg>
  )
  // The order of the elements is the stacking order. `card.height` replaces the height of the box,
  // which also counts the room below the card.
  return (
    <>
      {drawLinks(false)}
      {cards.map(card => (
        // biome-ignore lint/a11y/noStaticElementInteractions: it only notices the focus of its card
        <div
          key={card.key}
          className="graph-place"
          data-layout-node={card.key}
          data-selected={props.selection.has(card.key) || undefined}
          style={{ ...placeOf(boxOf(card)), height: card.height }}
          onFocus={({ target, currentTarget }) => {
            setFocusedKey(card.key)
            // React passes on focus from portals as well, so `contains` rules out what is rendered
            // elsewhere. With the pointer over the card, revealing it would move it away under the
            // pointer.
            const isByKeyboard = currentTarget.contains(target) && !currentTarget.matches(':hover')
            if (isByKeyboard) props.onReveal(boxOf(card))
          }}
        >
          <SegmentGraphNode
            // Not the shifted card: a drag moves this element and renders nothing in it.
            card={layout.cards.get(card.key)!}
            isCollapsed={card.kind === 'tree' && props.collapsed.has(treeKey(card.node))}
            isHighlighted={isHighlighted(card)}
            autoFocus={isNew(card)}
            onImageHover={setHoveredImageId}
          />
        </div>
      ))}
      {drawLinks(true)}
      {marquee && <div className="graph-marquee" style={placeOf(marquee)} />}
    </>
  )
}

const placeOf = (box: Box) => ({ left: box.left, top: box.top, ...sizeOf(box) })
