/*
 * Builds the image and relationship cards around the segments and finds a place for each. Cards
 * are created at 0, 0 with their key and size, and then take their stored position or the nearest
 * free candidate. Each place found is added to the obstacles at once, so the order of the cards
 * decides who gets the closest spot.
 */
import { positionKey } from '@shared/planning/node-positions'
import { groupPairs } from '@shared/utils/group-pairs'
import { type Box, boxAround, centerOf, grow, type Point, type Size } from '../../graphs/box'
import { imageCardSize, relationshipCardSize } from './card-sizes'
import {
  boxOf,
  type ImageCard,
  type RelationshipCard,
  type StoredPositions,
  type TreeCard,
} from './graph-cards'
import type { Obstacles } from './obstacles'
import type { SegmentNode } from './outline-tree'

const RINGS = 32
const RING_DISTANCE = 72
const GAP = 24

export type SegmentCard = TreeCard & { readonly node: SegmentNode }

/** The images, then the related concepts of the segments, each at its stored place or a free one. */
export function layoutSideCards(
  segments: readonly SegmentCard[],
  stored: StoredPositions,
  obstacles: Obstacles,
): (ImageCard | RelationshipCard)[] {
  const cards = [...imageCards(segments), ...segments.flatMap(relationshipCards)]
  // All stored places are taken before any search starts; otherwise an earlier card could settle
  // where a later one is stored.
  for (const card of cards) {
    const place = stored.get(card.key)
    if (place) obstacles.add(boxAround(place, card))
  }
  return cards.map((card, index) => {
    const place = stored.get(card.key) ?? takeFreePlace(card, index, obstacles)
    return { ...card, x: place.x, y: place.y }
  })
}

function imageCards(segments: readonly SegmentCard[]): ImageCard[] {
  const uses = segments.flatMap(segment => segment.node.images.map(image => ({ segment, image })))
  const usesByImage = groupPairs(uses.map(use => [use.image.id, use]))
  return uses.map(({ segment, image }) => {
    const sharedUseCount = usesByImage.get(image.id)!.length
    // The segment is part of the key only when several cards show the image: "image:7:" for one
    // use, "image:7:segment:1" for a shared one. Folding a segment away can thus change the key,
    // since only segments in view are counted.
    const nodeKey = sharedUseCount > 1 ? `segment:${segment.nodeId}` : undefined
    const ref = { nodeType: 'image', nodeId: image.id, nodeKey } as const
    const place = { key: positionKey(ref), x: 0, y: 0, ...ref, ...imageCardSize(image) }
    return { kind: 'image', image, segment, sharedUseCount, ...place }
  })
}

function relationshipCards(segment: SegmentCard): RelationshipCard[] {
  const related = segment.node.relatedConcepts
  const byType = groupPairs(related.map(concept => [concept.relationship_type_id, concept]))
  return [...byType].map(([typeId, group]) => {
    // A group exists only because a concept was put into it, so it has a first element, as the
    // card type demands.
    const concepts = group as RelationshipCard['concepts']
    const nodeKey = `segment:${segment.nodeId}:relationship-type:${typeId}`
    // The first concept lends its id to the card, so the key depends on the order of the concepts.
    const ref = { nodeType: 'relationship', nodeId: concepts[0].relationship_id, nodeKey } as const
    const size = relationshipCardSize(concepts.length)
    return {
      kind: 'relationship',
      concepts,
      segment,
      key: positionKey(ref),
      x: 0,
      y: 0,
      ...ref,
      ...size,
    }
  })
}

function takeFreePlace(card: ImageCard | RelationshipCard, index: number, obstacles: Obstacles) {
  const home = boxOf(card.segment)
  // When all rings are taken, the card goes to the lower right of its segment, further down the
  // higher its index.
  const place = findFreePlace(home, card, obstacles) ?? {
    x: home.right + GAP + card.width / 2,
    y: home.bottom + (index + 1) * (card.height + GAP),
  }
  obstacles.add(boxAround(place, card))
  return place
}

/** Searches ring by ring around the segment: beside it, below it, then at its corners. */
function findFreePlace(home: Box, size: Size, obstacles: Obstacles): Point | undefined {
  const { x, y } = centerOf(home)
  for (let ring = 0; ring < RINGS; ring += 1) {
    // The first ring lies 24 from the segment and the last 24 + 31 * 72 = 2256.
    const around = grow(home, GAP + ring * RING_DISTANCE)
    const [left, right] = [around.left - size.width / 2, around.right + size.width / 2]
    const [top, bottom] = [around.top - size.height / 2, around.bottom + size.height / 2]
    const candidates = [
      { x: right, y },
      { x: left, y },
      { x, y: bottom },
      { x: right, y: bottom },
      { x: left, y: bottom },
      { x: right, y: top },
      { x: left, y: top },
    ]
    // The candidate is tested with 12 extra on each side, which keeps cards apart. Only the bare
    // box is stored as taken.
    const free = candidates.find(each => obstacles.isFree(grow(boxAround(each, size), GAP / 2)))
    if (free) return free
  }
  return undefined
}
