/*
 * Joins the two layout stages and derives the links from their result. The tree is placed first
 * and the images and relationship cards after it, with one obstacle grid shared by both, so side
 * cards keep clear of the tree. Links hold only card keys, and the endpoints are looked up in the
 * card map.
 */
import { positionKey } from '@shared/planning/node-positions'
import { type Box, boundsOf, grow } from '../../graphs/box'
import { boxOf, type GraphCard, type TreeCard } from './graph-cards'
import { createObstacles } from './obstacles'
import { type FolderNode, isComplete } from './outline-tree'
import { layoutSideCards, type SegmentCard } from './side-cards'
import { layoutTree, type TreeView } from './tree-layout'

export type GraphLink = {
  /**
   * A link into a card reuses that card's key, as a card has at most one such link. Links between
   * segments start with "related:" to stay apart from them.
   */
  readonly key: string
  /** "complete" is a tree link to a complete child; "related" joins two segments. */
  readonly kind: 'tree' | 'complete' | 'image' | 'relationship' | 'related'
  readonly sourceKey: string
  readonly targetKey: string
  readonly color?: string | null
  readonly label?: string
}

export type SegmentGraphLayout = {
  readonly cards: ReadonlyMap<string, GraphCard>
  readonly links: readonly GraphLink[]
  /** Of everything drawn, with a margin. */
  readonly bounds: Box
}

/** Turns an outline into positioned cards and links. Stored positions win over computed ones. */
export function layoutSegmentGraph(root: FolderNode, view: TreeView): SegmentGraphLayout {
  const obstacles = createObstacles()
  const tree = layoutTree(root, view, obstacles)
  const segments = tree.filter(isSegmentCard)
  // The order matters: side cards look for free places among the boxes that `layoutTree` has added
  // to the obstacles.
  const all = [...tree, ...layoutSideCards(segments, view.stored, obstacles)]
  const cards = new Map(all.map(card => [card.key, card]))
  // The target may sit in a collapsed folder and then has no card to link to.
  const related = relatedSegmentLinks(segments).filter(
    ({ sourceKey, targetKey }) => cards.has(sourceKey) && cards.has(targetKey),
  )
  return {
    cards,
    links: [...all.flatMap(linkTo), ...related],
    bounds: grow(boundsOf(all.map(boxOf)), 40),
  }
}

const isSegmentCard = (card: TreeCard): card is SegmentCard => card.node.type === 'segment'

function linkTo(card: GraphCard): GraphLink[] {
  const ends = { key: card.key, targetKey: card.key }
  if (card.kind === 'tree') {
    const kind = isComplete(card.node) ? 'complete' : 'tree'
    // The root has no parent and so gets no link.
    return card.parentKey ? [{ ...ends, kind, sourceKey: card.parentKey, color: card.color }] : []
  }
  // The concepts of one card share a relationship type, so the first one supplies the colour.
  const color = card.kind === 'relationship' ? card.concepts[0].relationship_color : null
  return [{ ...ends, kind: card.kind, sourceKey: card.segment.key, color }]
}

/** A relationship is listed under both its segments; the source's entry draws it. */
function relatedSegmentLinks(segments: readonly SegmentCard[]): GraphLink[] {
  return segments.flatMap(({ key, node }) =>
    node.relatedSegments
      .filter(({ source_segment_id }) => source_segment_id === node.id)
      .map(related => ({
        key: `related:${related.relationship_id}`,
        kind: 'related',
        sourceKey: key,
        targetKey: positionKey({ nodeType: 'segment', nodeId: related.target_segment_id }),
        color: related.relationship_color,
        label: related.relationship_name,
      })),
  )
}
